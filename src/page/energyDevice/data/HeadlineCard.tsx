import { useId, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { CardSvg } from '@/components/ui/CardSvg';
import { Text } from '@/components/ui/Text';

export const HEADLINE_HEIGHT = 195;

/** The ground of a device's headline value: a tint that fades towards the lower right. */
export function HeadlineCard({ tint, opacity, children }: { tint: string; opacity: number; children: ReactNode }) {
  const id = useId();
  return (
    <View style={{ height: HEADLINE_HEIGHT, padding: 14, borderRadius: 22, overflow: 'hidden' }}>
      <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
        <Svg width="100%" height="100%">
          <Defs>
            <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
              <Stop offset="0" stopColor={tint} stopOpacity={opacity} />
              <Stop offset="1" stopColor="#141414" stopOpacity={0.45} />
            </LinearGradient>
          </Defs>
          <Rect width="100%" height="100%" fill={`url(#${id})`} />
        </Svg>
      </View>
      <CardSvg rx={22} fillOpacity={0} />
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
