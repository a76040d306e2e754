/*
 * Draws a robot's head in three layers: a still ground with a shadow, the head, and the eyes. The
 * eyes lie inside the head's moving layer, so they follow it up and down while they blink at their
 * own pace. Both movements are declared as Reanimated keyframes, so no state or timer is kept
 * here.
 */
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import Svg, { Circle, Defs, Ellipse, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';

/**
 * One run goes from 1.5 above the resting place to 1.5 below it. Because the runs alternate, the
 * way back is a run too: a full cycle takes 3600 ms, without a jump.
 */
const floating = {
  animationName: { from: { transform: [{ translateY: -1.5 }] }, to: { transform: [{ translateY: 1.5 }] } },
  animationDuration: 1800,
  animationIterationCount: 'infinite',
  animationDirection: 'alternate',
  animationTimingFunction: 'ease-in-out',
} as const;

/**
 * The eyes stay open for 92% of 4200 ms, about 3.9 s, and the blink fills the last 0.34 s. The
 * layer shrinks towards its middle, which is y 44 in the drawing. The eyes are centred there as
 * well, so they close in place.
 */
const blinking = {
  animationName: {
    '0%': { transform: [{ scaleY: 1 }] },
    '92%': { transform: [{ scaleY: 1 }] },
    '96%': { transform: [{ scaleY: 0.1 }] },
    '100%': { transform: [{ scaleY: 1 }] },
  },
  animationDuration: 4200,
  animationIterationCount: 'infinite',
} as const;

/** The assistant's face: it floats a little and blinks now and then, by itself. */
export function RobotPicture({ size }: { size: number }) {
  // The drawings share one view box, so their shapes fit together at any size.
  const layer = { width: size, height: size, viewBox: '0 0 88 88' };
  return (
    <View style={{ width: size, height: size }} aria-hidden>
      <Svg {...layer} style={StyleSheet.absoluteFill}>
        <Defs>
          <RadialGradient id="robotGround" cx="0.5" cy="0.35" r="0.7">
            <Stop offset="0" stopColor="#2F6FD0" />
            <Stop offset="1" stopColor="#0E2A5C" />
          </RadialGradient>
        </Defs>
        <Circle cx="44" cy="44" r="42" fill="url(#robotGround)" stroke="#5AA2FF" strokeOpacity={0.6} strokeWidth={1.5} />
        <Ellipse cx="44" cy="71" rx="18" ry="3.5" fill="#061737" opacity={0.5} />
      </Svg>
      <Animated.View style={[StyleSheet.absoluteFill, floating]}>
        <Svg {...layer} style={StyleSheet.absoluteFill}>
          <Defs>
            <LinearGradient id="robotHead" x1="0" y1="0" x2="0" y2="1">
              <Stop offset="0" stopColor="#FFFFFF" />
              <Stop offset="1" stopColor="#C4D6F0" />
            </LinearGradient>
          </Defs>
          <Path d="M44 27V19" stroke="#C4D6F0" strokeWidth={3} strokeLinecap="round" />
          <Circle cx="44" cy="16" r="4" fill="#6CE0FF" />
          <Rect x="14" y="39" width="8" height="15" rx="4" fill="#A9C2E6" />
          <Rect x="66" y="39" width="8" height="15" rx="4" fill="#A9C2E6" />
          <Rect x="19" y="26" width="50" height="41" rx="17" fill="url(#robotHead)" />
          <Rect x="25" y="34" width="38" height="24" rx="11" fill="#0B1F45" />
          <Path d="M39 52.5q5 3.4 10 0" stroke="#6CE0FF" strokeWidth={2} strokeLinecap="round" fill="none" />
        </Svg>
        <Animated.View style={[StyleSheet.absoluteFill, blinking]}>
          <Svg {...layer}>
            <Ellipse cx="35.5" cy="44" rx="3.6" ry="4.4" fill="#6CE0FF" />
            <Ellipse cx="52.5" cy="44" rx="3.6" ry="4.4" fill="#6CE0FF" />
          </Svg>
        </Animated.View>
      </Animated.View>
    </View>
  );
}
