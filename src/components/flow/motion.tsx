import { useEffect, useId, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  useAnimatedProps,
  useAnimatedStyle,
  useDerivedValue,
  useFrameCallback,
  useReducedMotion,
  useSharedValue,
  type SharedValue,
} from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { scheduleOnUI } from 'react-native-worklets';
import { getSlice, pointAlong, type FlowLine } from './geometry';

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedGradient = Animated.createAnimatedComponent(LinearGradient);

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

export type FlowLightsProps = {
  line: FlowLine;
  clock: FlowClock;
  color: string;
  width: number;
  /** From the tail of a light to its head. */
  length: number;
  /** From one light to the next; without it one runs at a time. */
  spacing?: number;
  /** Milliseconds in which a light moves on by one spacing. */
  period: number;
  /** How far the first light is ahead, as a share of the spacing. */
  phase?: number;
};

/** Lights that run along a line in the order of its points. */
export function FlowLights({ spacing, ...props }: FlowLightsProps) {
  const { line, length, clock, period } = props;
  const travel = line.total + length;
  const origin = useSharedValue(-1);
  // A new speed begins a new pass, so that no light jumps.
  useEffect(() => {
    scheduleOnUI(() => {
      'worklet';
      origin.value = clock.value;
    });
  }, [clock, origin, period]);
  const step = Math.max(1, spacing ?? travel);
  const lights = Array.from({ length: Math.ceil(travel / step) }, (_, index) => index);
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      {lights.map((index) => (
        <Light key={index} {...props} index={index} spacing={step} origin={origin} />
      ))}
    </Svg>
  );
}

type LightProps = FlowLightsProps & { index: number; spacing: number; origin: SharedValue<number> };

function Light({ line, clock, color, width, length, spacing, period, phase = 0, index, origin }: LightProps) {
  const id = useId();
  // Without motion the light rests half-way, where it still shows that energy flows.
  const ahead = phase + (useReducedMotion() ? 0.5 : 0);
  const slice = useDerivedValue(() => {
    if (origin.value < 0) return getSlice(line, 0, 0);
    const passes = Math.max(0, clock.value - origin.value) / period + ahead;
    const head = (passes - Math.floor(passes) + index) * spacing;
    return getSlice(line, head - length, head);
  });
  const path = useAnimatedProps(() => ({ d: slice.value.d, strokeOpacity: slice.value.strokeOpacity }));
  const ends = useAnimatedProps(() => {
    const { x1, y1, x2, y2 } = slice.value;
    return { x1, y1, x2, y2 };
  });
  return (
    <>
      <Defs>
        <AnimatedGradient id={id} gradientUnits="userSpaceOnUse" animatedProps={ends}>
          <Stop offset="0" stopColor={color} stopOpacity={0} />
          <Stop offset="1" stopColor={color} />
        </AnimatedGradient>
      </Defs>
      <AnimatedPath animatedProps={path} fill="none" stroke={`url(#${id})`} strokeWidth={width} strokeLinecap="round" strokeLinejoin="round" />
    </>
  );
}

export type FlowDotProps = {
  line: FlowLine;
  clock: FlowClock;
  /** Milliseconds of one lap. */
  period: number;
  /** Where on the line the dot starts, from 0 to 1. */
  phase: number;
  /** Length at both ends of the line in which it comes and goes softly. */
  fade?: number;
  /** What runs there, drawn around the place where it stands. */
  children: ReactNode;
};

/** Something that runs along a line, lap after lap. A new speed goes on from where it is. */
export function FlowDot({ line, clock, period, phase, fade = 0, children }: FlowDotProps) {
  const motion = useSharedValue({ period, phase });
  useEffect(() => {
    scheduleOnUI(() => {
      'worklet';
      const last = motion.value;
      if (last.period !== period) motion.value = { period, phase: last.phase + clock.value / last.period - clock.value / period };
    });
  }, [clock, motion, period]);
  const place = useAnimatedStyle(() => {
    const laps = clock.value / motion.value.period + motion.value.phase;
    const passed = (laps - Math.floor(laps)) * line.total;
    const { x, y } = pointAlong(line, passed);
    return { opacity: fade ? Math.min(1, passed / fade, (line.total - passed) / fade) : 1, transform: [{ translateX: x }, { translateY: y }] };
  });
  return <Animated.View style={[{ position: 'absolute', top: 0, left: 0 }, place]}>{children}</Animated.View>;
}
