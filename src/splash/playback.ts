import { duration } from './design/timeline';

/** Design time of the picture that shows before the first frame; playback goes on from it. */
export const INITIAL_TIME = 0.25;

/** A stalled app slows the animation down; it never makes it jump. */
const LARGEST_STEP = 50;

/** Returns what a frame shows, given its time stamp in milliseconds. */
export function startPlayback(durationMs: number) {
  let clock = durationMs * Math.min(INITIAL_TIME / duration, 0.5);
  let previous: number | undefined;
  return (timestamp: number) => {
    clock += Math.min(timestamp - (previous ?? timestamp), LARGEST_STEP);
    previous = timestamp;
    const progress = Math.min(clock / durationMs, 1);
    return { time: progress * duration, isOver: progress === 1 };
  };
}
