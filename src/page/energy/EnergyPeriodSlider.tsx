/*
 * Draws the options as equally wide pills that act as one radio group. The choice lives with the
 * caller: a press reports the option's key, and the highlight moves once that key comes back as
 * `value`.
 */
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';

/**
 * `Key` ties the three together, so `onChange` gives back the caller's own union of keys instead
 * of a plain string.
 */
type Props<Key extends string> = { value: Key; options: { key: Key; label: string }[]; onChange: (key: Key) => void };

/** A row of pills to choose what time the figures cover. */
export function EnergyPeriodSlider<Key extends string>({ value, options, onChange }: Props<Key>) {
  return (
    <View role="radiogroup" style={{ height: 30, flexDirection: 'row', gap: 7 }}>
      {options.map(({ key, label }) => {
        const isSelected = key === value;
        // An unselected pill keeps a transparent border of the same width, so its content doesn't
        // shift when it is chosen.
        return (
          <Touchable
            key={key}
            role="radio"
            aria-checked={isSelected}
            label={label}
            size={{ width: 44, height: 30 }}
            onPress={() => onChange(key)}
            style={{
              flex: 1,
              height: 30,
              alignItems: 'center',
              justifyContent: 'center',
              borderRadius: 999,
              borderWidth: 1,
              borderColor: isSelected ? colors.chosenLine : 'transparent',
              backgroundColor: isSelected ? 'rgba(18,151,255,0.16)' : colors.card,
            }}
          >
            <Text strong={isSelected} fontSize={12} lineHeight={16} numberOfLines={1} color={isSelected ? colors.chosenLine : '#AEB5BF'}>
              {label}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
