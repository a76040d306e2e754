import { createContext, useContext, useEffect, type ReactNode } from 'react';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withRepeat, withTiming, type SharedValue } from 'react-native-reanimated';
import { FlowDisc } from './FlowDisc';
import { pointAtPolyline, type Point } from './flowGeometry';

/** The clock counts to 100, so that dots whose speeds are whole hundredths end a lap when it starts anew. */
const CLOCK = { end: 100, duration: 220_000 };

const Clock = createContext<SharedValue<number> | null>(null);

/** One clock moves all dots. */
export function FlowDotClock({ running, children }: { running: boolean; children: ReactNode }) {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.value = 0;
    if (running) progress.value = withRepeat(withTiming(CLOCK.end, { duration: CLOCK.duration, easing: Easing.linear }), -1);
    return () => cancelAnimation(progress);
  }, [running, progress]);
  return <Clock.Provider value={progress}>{children}</Clock.Provider>;
}

export type FlowDotProps = {
  points: readonly Point[];
  speed: number;
  /** Where on the route the dot starts, from 0 to 1. */
  phase: number;
};

/** Runs along a route, over and over. A new speed goes on from where the dot is. */
export function FlowDot({ points, speed, phase }: FlowDotProps) {
  const progress = useContext(Clock);
  const motion = useSharedValue({ speed, phase });
  useEffect(() => {
    const last = motion.value;
    if (last.speed !== speed) motion.value = { speed, phase: last.phase + (progress?.value ?? 0) * (last.speed - speed) };
  }, [motion, progress, speed]);
  const place = useAnimatedStyle(() => {
    const laps = (progress?.value ?? 0) * motion.value.speed + motion.value.phase;
    const { x, y } = pointAtPolyline(points, laps - Math.floor(laps));
    return { transform: [{ translateX: x }, { translateY: y }] };
  });
  return (
    <Animated.View style={[{ position: 'absolute', top: 0, left: 0 }, place]}>
      <FlowDisc />
    </Animated.View>
  );
}
