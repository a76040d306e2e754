import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, G, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';

/** The evening scene behind the upper part of the sign-in screen: a lit home with panels under a low sun. */
export function LoginBackdrop() {
  const id = useId();
  return (
    <View pointerEvents="none" aria-hidden style={[StyleSheet.absoluteFill, { height: 340 }]}>
      <Svg width="100%" height="100%" viewBox="0 0 390 340" preserveAspectRatio="xMidYMin slice">
        <Defs>
          <LinearGradient id={`${id}sky`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#173250" />
            <Stop offset="0.6" stopColor="#1E2C3E" />
            <Stop offset="1" stopColor="#1B1E26" />
          </LinearGradient>
          <RadialGradient id={`${id}sun`} cx="0.5" cy="0.5" r="0.5">
            <Stop offset="0" stopColor="#FFD9A0" stopOpacity={0.55} />
            <Stop offset="1" stopColor="#FFD9A0" stopOpacity={0} />
          </RadialGradient>
          <LinearGradient id={`${id}fade`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#1B1E26" stopOpacity={0} />
            <Stop offset="1" stopColor="#1B1E26" />
          </LinearGradient>
        </Defs>
        <Rect width="390" height="340" fill={`url(#${id}sky)`} />
        <Circle cx="300" cy="72" r="120" fill={`url(#${id}sun)`} />
        <Path d="M0 146 C60 114 120 128 180 120 C250 110 320 128 390 104 V340 H0 Z" fill="#16222F" />
        <G opacity={0.9} transform="translate(76 -42) scale(0.78)">
          <Path d="M214 214 L214 168 L282 134 L350 168 L350 214 Z" fill="#22384D" />
          <Path d="M204 172 L282 132 L360 172 L352 176 L282 141 L212 176 Z" fill="#35536E" />
          <Path d="M232 160 L272 140 L284 146 L244 166 Z M290 149 L302 155 L262 175 L250 169 Z" fill="#3F7FB5" />
          <Rect x="232" y="184" width="22" height="18" rx="2" fill="#FFD27A" />
          <Rect x="264" y="184" width="18" height="30" rx="2" fill="#17293A" />
          <Rect x="302" y="184" width="30" height="18" rx="2" fill="#FFD27A" opacity={0.85} />
        </G>
        <Rect y="110" width="390" height="230" fill={`url(#${id}fade)`} />
      </Svg>
    </View>
  );
}
