import { useId, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, RadialGradient, Rect, Stop } from 'react-native-svg';

/** The lit ground on which charger and car stand. */
export function ChargingPileVisualBackground({ children }: { children: ReactNode }) {
  const id = useId();
  return (
    <View style={{ borderRadius: 16, overflow: 'hidden', backgroundColor: '#05090F' }}>
      <Svg style={StyleSheet.absoluteFill} width="100%" height="100%" aria-hidden>
        <Defs>
          <RadialGradient id={id} cx="50%" cy="70%" rx="75%" ry="60%">
            <Stop offset="0" stopColor="#1C3A55" />
            <Stop offset="1" stopColor="#05090F" />
          </RadialGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
      {children}
    </View>
  );
}
