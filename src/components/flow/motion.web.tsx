import { useEffect, useMemo, useRef, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import type { Frame } from './geometry';

/** The browser keeps the time itself. */
export type FlowClock = { isRunning: boolean };

export function useFlowAnimationClock(active: boolean): FlowClock {
  const isStill = useReducedMotion();
  const isRunning = active && !isStill;
  return useMemo(() => ({ isRunning }), [isRunning]);
}

/** One lap at the rate of 1. */
const LAP_MS = 1000;

type MoverProps = { frames: readonly Frame[]; clock: FlowClock; period: number; phase: number; style?: StyleProp<ViewStyle>; children?: ReactNode };

const onLayerOfItsOwn = { willChange: 'transform' } as ViewStyle;

/**
 * The browser's compositor moves it, without any work of script, style or paint.
 * An animation of the style sheet would wake the page at the end of each lap.
 */
export function Mover({ frames, clock: { isRunning }, period, phase, style, children }: MoverProps) {
  const mover = useRef<View>(null);
  const lap = useRef<Animation>(undefined);
  useEffect(() => {
    const way = frames.map(({ at, x, y, opacity }) => ({ offset: at, opacity, transform: `translate(${x}px, ${y}px)` }));
    const own = (mover.current as unknown as HTMLElement).animate(way, { duration: LAP_MS, iterations: Infinity, iterationStart: phase });
    lap.current = own;
    return () => own.cancel();
  }, [frames, phase]);
  // A new speed goes on from where it is.
  useEffect(() => lap.current?.updatePlaybackRate(LAP_MS / period), [frames, phase, period]);
  useEffect(() => (isRunning ? lap.current?.play() : lap.current?.pause()), [frames, phase, isRunning]);
  return (
    <View ref={mover} style={[style, onLayerOfItsOwn]}>
      {children}
    </View>
  );
}

type StripProps = { count: number; step: number; length: number; width: number; color: string };

export function LightStrip({ count, step, length, width, color }: StripProps) {
  const head = length - width / 2;
  const lights = [
    `radial-gradient(circle ${width / 2}px at ${head}px 50%, ${color} 90%, transparent)`,
    `linear-gradient(90deg, transparent, ${color} ${head}px, transparent ${head}px)`,
  ];
  return <div style={{ width: (count - 1) * step + length, height: width, backgroundImage: lights.join(), backgroundSize: `${step}px 100%` }} />;
}
