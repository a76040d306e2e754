/*
 * Holds the shared pieces that show one value: the reading type, the figure with its unit, and a
 * labelled card to put figures in. A caller turns the reading's state into `isAwaited`, and
 * `Figure` then chooses between placeholder, value and empty text.
 */
import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { Card } from '@/components/ui/Card';
import { FittingText } from '@/components/ui/FittingText';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toText } from '@/lib/text';
import { AwaitedText } from '../AwaitedText';

/** What was asked of the service, as its figures are shown. */
export type Reading<T> = { data: T | undefined; state: 'loading' | 'failed' | 'ready' };

type FigureProps = { value: unknown; unit?: unknown; size?: number; isAwaited?: boolean };

/** A figure with its unit; two dashes when it is unknown. */
export function Figure({ value, unit, size = 20, isAwaited = false }: FigureProps) {
  // Waiting comes first, even when a value is given. The placeholder takes its height from the
  // font size.
  if (isAwaited) return <AwaitedText width={64} height={size} />;
  const text = toText(value);
  const unitText = toText(unit);
  // A unit is shown only beside a value, never after the empty text. A percent sign follows the
  // number directly, as in 45%, and other units after a space.
  return (
    <FittingText strong figures fontSize={size} minimumFontSize={9} lineHeight={size + 6}>
      {text || DEVICE_EMPTY_TEXT}
      {text && unitText ? (
        <Text kind="caption" tone="secondary">
          {unitText === '%' ? unitText : ` ${unitText}`}
        </Text>
      ) : null}
    </FittingText>
  );
}

export function FigureCard({ label, children, style }: { label: string; children: ReactNode; style?: StyleProp<ViewStyle> }) {
  // The caller's style comes last, so it can replace the padding and gap.
  return (
    <Card style={[{ padding: 14, gap: 6 }, style]}>
      <Text kind="caption" tone="secondary">
        {label}
      </Text>
      <View>{children}</View>
    </Card>
  );
}
