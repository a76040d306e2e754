/*
 * Draws a row of tabs with one of them chosen, in either of two looks. The caller holds the value,
 * and a press only reports the key of its tab. The look supplies sizes and colours, while the
 * layout and the roles are the same for both.
 */
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';

/**
 * Both looks have the same four parts, so the component picks one by name and needs no branches.
 * Another look must supply all four.
 */
const looks = {
  /** Pills of their own. */
  pills: {
    frame: { gap: 8 },
    pill: { height: 30, borderWidth: 1 },
    chosen: { text: colors.chosen, ground: colors.chosenGround, border: colors.chosenLine },
    other: { text: '#A8ABB2', ground: 'rgba(18,151,255,0.08)', border: 'transparent' },
  },
  /** Two sides of a switch, on one track. */
  track: {
    frame: { padding: 2, borderRadius: 999, backgroundColor: '#111214' },
    pill: { height: 34 },
    chosen: { text: colors.text, ground: colors.highlight, border: 'transparent' },
    other: { text: '#9ca3af', ground: 'transparent', border: 'transparent' },
  },
} as const;

/**
 * The key type ties value, options and onChange together, so a caller with a fixed set of keys
 * gets one of them back instead of any string.
 */
type Props<Key extends string> = {
  look: keyof typeof looks;
  value: Key;
  options: readonly { key: Key; label: string }[];
  onChange: (key: Key) => void;
};

/** Which of a few series the chart shows. */
export function PillChoice<Key extends string>({ look, value, options, onChange }: Props<Key>) {
  const { frame, pill, chosen, other } = looks[look];
  return (
    <View role="tablist" style={{ flexDirection: 'row', ...frame }}>
      {options.map(({ key, label }) => {
        // If the value matches no option, no tab is marked as selected.
        const isSelected = key === value;
        const { text, ground, border } = isSelected ? chosen : other;
        // The look's pill is spread last, so its entries win over the shared style. Only the
        // separate pills set a border width. The height goes to size as well, so both agree: 30
        // for pills, 34 for the track.
        return (
          <Touchable
            key={key}
            role="tab"
            aria-selected={isSelected}
            label={label}
            size={{ width: 64, height: pill.height }}
            onPress={() => onChange(key)}
            style={{
              minWidth: 64,
              paddingHorizontal: 8,
              alignItems: 'center',
              justifyContent: 'center',
              borderRadius: 999,
              borderColor: border,
              backgroundColor: ground,
              ...pill,
            }}
          >
            <Text kind="label" numberOfLines={1} color={text}>
              {label}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
