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

const KEYFRAMES = '@keyframes flow-light { from { transform: translateX(0) } to { transform: translateX(var(--flow-step)) } }';

/**
 * Each straight piece of the line is a window, and behind it the lights pass on a strip. All strips move by one spacing, over and over,
 * so that a light leaves one window as it enters the next. Moving them costs no script, no style and no paint.
 */
export const FlowLights = memo(function FlowLights({ line, clock, color, width, length, spacing, period, phase = 0 }: FlowLightsProps) {
  const step = Math.max(1, spacing ?? line.total + length);
  const ahead = phase + (useReducedMotion() ? 0.5 : 0);
  const head = length - width / 2;
  const strip: CSSProperties = {
    height: '100%',
    backgroundImage: [
      `radial-gradient(circle ${width / 2}px at ${head}px 50%, ${color} 90%, transparent)`,
      `linear-gradient(90deg, transparent, ${color} ${head}px, transparent ${head}px)`,
    ].join(),
    backgroundSize: `${step}px 100%`,
    animation: `flow-light ${period}ms linear infinite`,
    animationDelay: `${-ahead * period}ms`,
    animationPlayState: clock.isRunning ? 'running' : 'paused',
    ['--flow-step' as string]: `${step}px`,
  };
  return (
    <>
      <style>{KEYFRAMES}</style>
      {line.segments.map((segment) => {
        const first = -(segment.start % step);
        const lights = Math.ceil((segment.len + length - first) / step - 0.001);
        return (
          // A new speed begins a new pass, so that no light jumps.
          <div key={`${segment.start} ${period}`} style={getWindow(segment, width)}>
            <div style={{ ...strip, marginLeft: first - length, width: (lights - 1) * step + length }} />
          </div>
        );
      })}
    </>
  );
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

/** One lap at the rate of 1. */
const LAP_MS = 1000;

type FlowDotProps = { line: FlowLine; clock: FlowClock; period: number; phase: number; fade?: number; children: ReactNode };

/** The way along a line in one lap; the browser fills in what lies between. */
function getFrames({ segments, total }: FlowLine, fade: number) {
  const place = (x: number, y: number, passed: number) => ({ offset: passed / total, transform: `translate(${x}px, ${y}px)` });
  const way = [...segments.map(({ sx, sy, start }) => place(sx, sy, start)), ...segments.slice(-1).map(({ ex, ey }) => place(ex, ey, total))];
  const look = (passed: number, opacity: number) => ({ offset: passed / total, opacity });
  const looks = fade ? [look(0, 0), look(fade, 1), look(total - fade, 1), look(total, 0)] : [];
  return [...way, ...looks].sort((a, b) => a.offset - b.offset);
}

export function FlowDot({ line, clock: { isRunning }, period, phase, fade = 0, children }: FlowDotProps) {
  const dot = useRef<HTMLDivElement>(null);
  const lap = useRef<Animation>(undefined);

  useEffect(() => {
    const own = dot.current!.animate(getFrames(line, fade), { duration: LAP_MS, iterations: Infinity, iterationStart: phase });
    lap.current = own;
    return () => own.cancel();
  }, [line, phase, fade]);
  // A new speed goes on from where the dot is.
  useEffect(() => lap.current?.updatePlaybackRate(LAP_MS / period), [line, phase, fade, period]);
  useEffect(() => (isRunning ? lap.current?.play() : lap.current?.pause()), [line, phase, fade, isRunning]);

  return (
    <div ref={dot} style={{ position: 'absolute', top: 0, left: 0 }}>
      {children}
    </div>
  );
}
