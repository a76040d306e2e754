import type { ReactNode } from 'react';
import { View } from 'react-native';
import { CARD_RADIUS, CardSvg } from '@/components/ui/CardSvg';
import { GradientFill } from '@/components/ui/GradientFill';
import { Text } from '@/components/ui/Text';

export const HEADLINE_HEIGHT = 195;

/** The ground of a device's headline value: a tint that fades towards the lower right. */
export function HeadlineCard({ tint, opacity, children }: { tint: string; opacity: number; children: ReactNode }) {
  return (
    <View style={{ height: HEADLINE_HEIGHT, padding: 14, borderRadius: CARD_RADIUS, overflow: 'hidden' }}>
      <GradientFill from={tint} fromOpacity={opacity} to="#141414" toOpacity={0.45} direction="corner" />
      <CardSvg fillOpacity={0} />
      {children}
    </View>
  );
}

type ValueProps = { value: string; unit: string; color: string; unitColor: string; size?: number };

/** A figure and its unit on one line; a long unit goes below rather than cutting the figure. */
export const Figure = ({ value, unit, color, unitColor, size = 28 }: ValueProps) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 }}>
    <Text strong figures fontSize={value.length > 9 ? size * 0.75 : size} lineHeight={size * 1.2} color={color}>
      {value}
    </Text>
    {unit !== '' && (
      <Text kind="label" color={unitColor}>
        {unit}
      </Text>
    )}
  </View>
);
