/*
 * Draws the buttons that open the period picker, as a full row or as a pill with a reset button
 * beside it. Both get a finished label and keep no state. The label is split after its tilde into
 * texts within a wrapping row, so a narrow place breaks a range between its dates.
 */
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';

/** A range that is too long for one line breaks between its dates. */
const inParts = (label: string) => label.split(/(?<=~) /);

type PanelProps = { label: string; onPress: () => void; borderRadius: number; backgroundColor: string };

/** The choice as a row of its own. */
export function PanelTrigger({ label, onPress, borderRadius, backgroundColor }: PanelProps) {
  // "2026-07 ~ 2026-08" becomes "2026-07 ~" and "2026-08". The tilde stays with the first part, so
  // the two differ and can serve as keys; a label without a tilde stays whole.
  return (
    <Touchable
      label={label}
      onPress={onPress}
      style={{ alignSelf: 'stretch', height: 58, paddingHorizontal: 16, flexDirection: 'row', alignItems: 'center', gap: 13, borderRadius, backgroundColor }}
    >
      <Icon name="calendar" size={18} />
      <View style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 }}>
        {inParts(label).map((part) => (
          <Text key={part} strong numberOfLines={1} figures>
            {part}
          </Text>
        ))}
      </View>
      <Icon name="chevron-down" size={18} color={colors.quiet} />
    </Touchable>
  );
}

/**
 * Repeats the least width and height of `pill`, so change them together.
 */
const PILL_SIZE = { width: 44, height: 36 };
/**
 * `as const` keeps values such as 'row' as literals, which the style types ask for. A radius of 18
 * is half the least height and rounds the ends fully.
 */
const pill = {
  minWidth: 44,
  minHeight: 36,
  paddingHorizontal: 10,
  paddingVertical: 2,
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 6,
  borderRadius: 18,
  borderWidth: 1,
} as const;

type PillProps = { label: string; onPress: () => void; resetText: string; onReset: () => void };

/** The choice as a pill, and beside it the way back to now. */
export function PillTrigger({ label, onPress, resetText, onReset }: PillProps) {
  // The row and the first pill may shrink, the reset pill may not: a long range wraps before the
  // way back loses any width.
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 7, flexShrink: 1 }}>
      <Touchable label={label} size={PILL_SIZE} onPress={onPress} style={[pill, { flexShrink: 1, borderColor: colors.line, backgroundColor: colors.card }]}>
        <Icon name="calendar" size={16} />
        <View style={{ flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 }}>
          {inParts(label).map((part) => (
            <Text key={part} fontSize={13} lineHeight={16} numberOfLines={1}>
              {part}
            </Text>
          ))}
        </View>
      </Touchable>
      <Touchable label={resetText} size={PILL_SIZE} onPress={onReset} style={[pill, { borderColor: colors.chosenLine, backgroundColor: colors.chosenGround }]}>
        <Text fontSize={13} lineHeight={16} color={colors.chosen} numberOfLines={1}>
          {resetText}
        </Text>
      </Touchable>
    </View>
  );
}
