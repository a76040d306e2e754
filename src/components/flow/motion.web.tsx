import { memo, useEffect, useMemo, useRef, type CSSProperties, type ReactNode } from 'react';
import { useReducedMotion } from 'react-native-reanimated';
import type { FlowLine, Segment } from './geometry';

/** The browser keeps the time itself. */
export type FlowClock = { isRunning: boolean };

export function useFlowAnimationClock(active: boolean): FlowClock {
  const isStill = useReducedMotion();
  const isRunning = active && !isStill;
  return useMemo(() => ({ isRunning }), [isRunning]);
}

/** One lap at the rate of 1. */
const LAP_MS = 1000;

type MoverProps = {
  /** The way of one lap, the same record for as long as it stays the same. */
  frames: Keyframe[];
  clock: FlowClock;
  period: number;
  phase: number;
  style?: CSSProperties;
  children?: ReactNode;
};

/**
 * Moves lap after lap without any work of script, style or paint: the browser's compositor does it on a layer of its own.
 * An animation of the style sheet would wake the page at the end of each lap.
 */
function Mover({ frames, clock: { isRunning }, period, phase, style, children }: MoverProps) {
  const mover = useRef<HTMLDivElement>(null);
  const lap = useRef<Animation>(undefined);
  useEffect(() => {
    const own = mover.current!.animate(frames, { duration: LAP_MS, iterations: Infinity, iterationStart: phase });
    lap.current = own;
    return () => own.cancel();
  }, [frames, phase]);
  // A new speed goes on from where it is.
  useEffect(() => lap.current?.updatePlaybackRate(LAP_MS / period), [frames, phase, period]);
  useEffect(() => (isRunning ? lap.current?.play() : lap.current?.pause()), [frames, phase, isRunning]);
  return (
    <div ref={mover} style={{ willChange: 'transform', ...style }}>
      {children}
    </div>
  );
}

export type FlowLightsProps = {
  line: FlowLine;
  clock: FlowClock;
  color: string;
  width: number;
  length: number;
  spacing?: number;
  period: number;
  phase?: number;
};

/**
 * Each straight piece of the line is a window, and behind it the lights pass on a strip. All strips move by one spacing, over and over,
 * so that a light leaves one window as it enters the next.
 */
export const FlowLights = memo(function FlowLights({ line, clock, color, width, length, spacing, period, phase = 0 }: FlowLightsProps) {
  const step = Math.max(1, spacing ?? line.total + length);
  const ahead = phase + (useReducedMotion() ? 0.5 : 0);
  const frames = useMemo(() => [0, step].map((x) => ({ transform: `translateX(${x}px)` })), [step]);
  const head = length - width / 2;
  const lights: CSSProperties = {
    height: '100%',
    backgroundImage: [
      `radial-gradient(circle ${width / 2}px at ${head}px 50%, ${color} 90%, transparent)`,
      `linear-gradient(90deg, transparent, ${color} ${head}px, transparent ${head}px)`,
    ].join(),
    backgroundSize: `${step}px 100%`,
  };
  return line.segments.map((segment) => {
    const first = -(segment.start % step);
    const count = Math.ceil((segment.len + length - first) / step - 0.001);
    const strip = { ...lights, marginLeft: first - length, width: (count - 1) * step + length };
    return (
      // A new speed begins a new pass, so that no light jumps.
      <div key={`${segment.start} ${period}`} style={getWindow(segment, width)}>
        <Mover frames={frames} clock={clock} period={period} phase={ahead} style={strip} />
      </div>
    );
  });
});

function getWindow({ sx, sy, ex, ey, len }: Segment, width: number): CSSProperties {
  return {
    position: 'absolute',
    left: sx,
    top: sy - width / 2,
    width: len,
    height: width,
    overflow: 'hidden',
    transformOrigin: '0 50%',
    transform: `rotate(${Math.atan2(ey - sy, ex - sx)}rad)`,
  };
}

type FlowDotProps = { line: FlowLine; clock: FlowClock; period: number; phase: number; fade?: number; children: ReactNode };

export function FlowDot({ line, fade = 0, ...props }: FlowDotProps) {
  const frames = useMemo(() => getFrames(line, fade), [line, fade]);
  return <Mover {...props} frames={frames} style={{ position: 'absolute', top: 0, left: 0 }} />;
}

/** The way along a line; the browser fills in what lies between. */
function getFrames({ segments, total }: FlowLine, fade: number): Keyframe[] {
  const place = (x: number, y: number, passed: number) => ({ offset: passed / total, transform: `translate(${x}px, ${y}px)` });
  const way = [...segments.map(({ sx, sy, start }) => place(sx, sy, start)), ...segments.slice(-1).map(({ ex, ey }) => place(ex, ey, total))];
  const look = (passed: number, opacity: number) => ({ offset: passed / total, opacity });
  const looks = fade ? [look(0, 0), look(fade, 1), look(total - fade, 1), look(total, 0)] : [];
  return [...way, ...looks].sort((a, b) => a.offset - b.offset);
}
