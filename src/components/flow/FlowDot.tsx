import { useMemo, type ReactNode } from 'react';
import { getFrames, type FlowLine } from './geometry';
import { Mover, type FlowClock } from './motion';

type Props = {
  line: FlowLine;
  clock: FlowClock;
  /** Milliseconds of one lap. */
  period: number;
  /** Where on the line it starts, from 0 to 1. */
  phase: number;
  /** Length at both ends of the line in which it comes and goes softly. */
  fade?: number;
  /** What runs there, drawn around the place where it stands. */
  children: ReactNode;
};

/** Something that runs along a line, lap after lap. */
export function FlowDot({ line, fade = 0, ...props }: Props) {
  const frames = useMemo(() => getFrames(line, fade), [line, fade]);
  return <Mover {...props} frames={frames} style={{ position: 'absolute', top: 0, left: 0 }} />;
}
