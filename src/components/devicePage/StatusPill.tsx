/*
 * Shows a state in one colour, used for border and text and, thinned out, for the background.
 * Plain strings get the pill's own text style; other nodes are rendered as they come and must
 * bring their own.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Text } from '../ui/Text';

/**
 * Turns a hex colour into the same colour at 14 percent: #22c55e becomes rgba(34,197,94,0.14).
 */
export function getPillBackgroundColor(color: string): string {
  const digits = color.replace('#', '');
  // Accepts six digits, or eight when the alpha is ff. Short forms such as #fff, named colours and
  // rgba() come back unchanged, so they fill the pill at their own strength.
  if (!/^[0-9a-f]{6}(ff)?$/i.test(digits)) return color;
  const channels = [0, 2, 4].map((start) => parseInt(digits.slice(start, start + 2), 16));
  return `rgba(${channels.join(',')},0.14)`;
}

type Props = { text: ReactNode; color: string; startAdornment?: ReactNode; endAdornment?: ReactNode; dimmed?: boolean; compact?: boolean };

/** A state as a small coloured label. */
export function StatusPill({ text, color, startAdornment, endAdornment, dimmed = false, compact = false }: Props) {
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: 3,
        flexShrink: 1,
        maxWidth: '100%',
        minHeight: compact ? 20 : 24,
        paddingVertical: compact ? 2 : 3,
        paddingHorizontal: compact ? 7 : 10,
        borderRadius: 999,
        borderWidth: 1,
        borderColor: color,
        backgroundColor: getPillBackgroundColor(color),
        opacity: dimmed ? 0.58 : 1,
      }}
    >
      {startAdornment}
      {typeof text === 'string' ? (
        <Text strong textAlign="center" color={color} fontSize={compact ? 10 : 12} lineHeight={compact ? 13 : 16} flexShrink={1}>
          {text}
        </Text>
      ) : (
        text
      )}
      {endAdornment}
    </View>
  );
}
