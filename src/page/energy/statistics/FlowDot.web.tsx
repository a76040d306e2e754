import { useEffect, useRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { useStable } from '@/components/charts/useStable';
import { FlowDisc } from './FlowDisc';
import { getShares, type Point } from './flowGeometry';

/** One lap at speed 1. */
const LAP_MS = 2200;

/** The browser moves each dot by itself; no script works while they run. */
export const FlowDotClock = ({ children }: { running: boolean; children: ReactNode }) => children;

export function FlowDot({ points, speed, phase }: { points: readonly Point[]; speed: number; phase: number }) {
  const dot = useRef<View>(null);
  const lap = useRef<Animation>(undefined);
  const route = useStable(points);

  useEffect(() => {
    const shares = getShares(route);
    const frames = route.map(({ x, y }, index) => ({ offset: shares[index], transform: `translate(${x}px, ${y}px)` }));
    const own = (dot.current as unknown as HTMLElement).animate(frames, { duration: LAP_MS, iterations: Infinity, iterationStart: phase });
    lap.current = own;
    return () => own.cancel();
  }, [route, phase]);
  // A new speed goes on from where the dot is.
  useEffect(() => lap.current?.updatePlaybackRate(speed), [route, phase, speed]);

  return (
    <View ref={dot} style={{ position: 'absolute', top: 0, left: 0 }}>
      <FlowDisc />
    </View>
  );
}
