/*
 * Draws a setting's options as a wrapping row of radio tiles, with the problem text beneath. It
 * keeps no state of its own: the choice comes in as `text`, and a press hands the option's value
 * to `onChange` as a string. A tile is marked only once the owner passes that string back. While
 * the device is offline the tiles are disabled, yet the chosen one keeps its mark.
 */
import { View } from 'react-native';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import type { FieldProps } from './FieldCard';

const CHOSEN = '#4d8dff';
const AWAY = '#8c8c8c';

/** The switch of the whole system: every state is a tile of its own. */
export function SystemSwitchField({ field, text, onChange, problem, isOnline }: FieldProps) {
  // Colours the border and the icon of the chosen tile. The other tiles keep a transparent border
  // of the same width, so the frame takes no extra room when it appears.
  const frame = isOnline ? CHOSEN : AWAY;
  return (
    <View style={{ gap: 8 }}>
      <View role="radiogroup" aria-label={field.label} style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
        {field.options?.map(({ label, value }, index) => {
          // Option values can be numbers while the form holds text, so strings are compared: the
          // value 1 matches '1', but not '01'. If nothing matches, no tile is marked.
          const isChosen = String(value) === text;
          return (
            <Touchable
              key={index}
              role="radio"
              label={label}
              aria-checked={isChosen}
              disabled={!isOnline}
              onPress={() => onChange(String(value))}
              style={{
                flexGrow: 1,
                flexBasis: '40%',
                minHeight: 72,
                flexDirection: 'row',
                alignItems: 'center',
                justifyContent: 'center',
                gap: 8,
                padding: 12,
                borderRadius: 16,
                borderWidth: 1,
                borderColor: isChosen ? frame : 'transparent',
                backgroundColor: DEVICE_V2_SURFACE_BG,
              }}
            >
              {isChosen && <Icon name="check-circle" size={20} color={frame} />}
              <Text strong flexShrink={1} textAlign="center">
                {label}
              </Text>
            </Touchable>
          );
        })}
      </View>
      {problem !== '' && (
        <Text role="alert" kind="caption" tone="danger">
          {problem}
        </Text>
      )}
    </View>
  );
}
