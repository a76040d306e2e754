/*
 * Draws one route as a line and, while it is active and animated, moves a dot along it. The dots
 * are driven by one shared `progress` value, from which each works out its own place by its speed
 * and phase. The place is computed in an animated style, so the movement needs no React render.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, type SharedValue } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import { pointAtPolyline, type Point } from './flowGeometry';

const ACTIVE = '#2CE091';
const STILL = '#59616B';

type Props = {
  /** The clock that all dots share. */
  progress: SharedValue<number>;
  /** Where on the route the dot starts, from 0 to 1. */
  phase: number;
  /**
   * Laps of the route for each 1 that `progress` grows.
   */
  speed: number;
  points: readonly Point[];
  active: boolean;
  animate: boolean;
};

/** One connection of the site, with a dot that runs where energy flows. */
export const FlowPath = memo(function FlowPath({ progress, phase, speed, points, active, animate }: Props) {
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%">
        <Path d={`M${points.map(({ x, y }) => `${x} ${y}`).join('L')}`} fill="none" stroke={active ? ACTIVE : STILL} strokeWidth={2} />
      </Svg>
      {active && animate && <Dot progress={progress} phase={phase} speed={speed} points={points} />}
    </View>
  );
});

function Dot({ progress, phase, speed, points }: Pick<Props, 'progress' | 'phase' | 'speed' | 'points'>) {
  const motion = useSharedValue({ speed, phase });
  /** A new speed goes on from where the dot is. */
  useEffect(() => {
    // Shifts the phase so that the laps stay equal at this moment. With progress 0.5 and phase
    // 0.2, going from speed 1 to 2 gives phase -0.3: before, 0.5 + 0.2 = 0.7 laps, after, 1 - 0.3
    // = 0.7.
    const last = motion.value;
    if (last.speed !== speed) motion.value = { speed, phase: last.phase + progress.value * (last.speed - speed) };
  }, [motion, progress, speed]);
  const place = useAnimatedStyle(() => {
    const laps = progress.value * motion.value.speed + motion.value.phase;
    // Only the part of a lap counts: 2.7 laps and -0.3 laps both give 0.7, so a negative phase
    // does no harm.
    const { x, y } = pointAtPolyline(points, laps - Math.floor(laps));
    return { transform: [{ translateX: x }, { translateY: y }] };
  });
  return (
    <Animated.View style={[{ position: 'absolute', top: 0, left: 0 }, place]}>
      <Disc radius={7.5} color="rgba(44,224,145,0.18)" />
      <Disc radius={3} color={ACTIVE} />
      <Disc radius={1.25} color="rgba(255,255,255,0.9)" />
    </Animated.View>
  );
}

/**
 * The negative offsets put the centre, not the corner, on the parent's origin, so the translation
 * sets the dot's middle on the line.
 */
const Disc = ({ radius, color }: { radius: number; color: string }) => (
  <View style={{ position: 'absolute', top: -radius, left: -radius, width: 2 * radius, height: 2 * radius, borderRadius: radius, backgroundColor: color }} />
);
