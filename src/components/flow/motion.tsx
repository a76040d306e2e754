import { useEffect, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useFrameCallback, useReducedMotion, useSharedValue, type SharedValue } from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { scheduleOnUI } from 'react-native-worklets';
import type { Frame } from './geometry';

/** Milliseconds that the clock has run. */
export type FlowClock = SharedValue<number>;

/** One clock moves all lights of a drawing, on the thread that draws. It rests with the app, and for people who want no motion. */
export function useFlowAnimationClock(active: boolean): FlowClock {
  const elapsed = useSharedValue(0);
  const isStill = useReducedMotion();
  const isRunning = active && !isStill;
  const callback = useFrameCallback(({ timeSincePreviousFrame }) => {
    elapsed.value += timeSincePreviousFrame ?? 0;
  }, false);
  useEffect(() => {
    callback.setActive(isRunning);
    return () => callback.setActive(false);
  }, [callback, isRunning]);
  return elapsed;
}

type MoverProps = {
  /** The way of one lap, the same record for as long as it stays the same. */
  frames: readonly Frame[];
  clock: FlowClock;
  /** Milliseconds of one lap. */
  period: number;
  /** Where in the lap it starts, from 0 to 1. */
  phase: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Moves lap after lap. A new speed goes on from where it is. */
export function Mover({ frames, clock, period, phase, style, children }: MoverProps) {
  const lap = useSharedValue({ start: -1, phase, period });
  useEffect(() => {
    scheduleOnUI(() => {
      'worklet';
      const { start, ...last } = lap.value;
      const now = clock.value;
      lap.value = { start: now, phase: start < 0 ? phase : last.phase + (now - start) / last.period, period };
    });
  }, [clock, lap, phase, period]);
  const place = useAnimatedStyle(() => {
    const { start, ...own } = lap.value;
    const laps = own.phase + (start < 0 ? 0 : (clock.value - start) / own.period);
    const at = laps - Math.floor(laps);
    let index = 1;
    while (index < frames.length - 1 && frames[index]!.at < at) index += 1;
    const [from, to] = [frames[index - 1]!, frames[index]!];
    const share = (at - from.at) / (to.at - from.at || 1);
    return {
      opacity: from.opacity + (to.opacity - from.opacity) * share,
      transform: [{ translateX: from.x + (to.x - from.x) * share }, { translateY: from.y + (to.y - from.y) * share }],
    };
  });
  return <Animated.View style={[style, place]}>{children}</Animated.View>;
}

type StripProps = { count: number; step: number; length: number; width: number; color: string };

/** Lights in a row, each with a bright head and a tail that fades. */
export function LightStrip({ count, step, length, width, color }: StripProps) {
  return (
    <Svg width={(count - 1) * step + length} height={width}>
      <Defs>
        <LinearGradient id="light" x1="0" y1="0" x2="1" y2="0">
          <Stop offset="0" stopColor={color} stopOpacity={0} />
          <Stop offset="1" stopColor={color} />
        </LinearGradient>
      </Defs>
      {Array.from({ length: count }, (_, index) => (
        <Rect key={index} x={index * step} y={0} width={length} height={width} rx={width / 2} fill="url(#light)" />
      ))}
    </Svg>
  );
}
