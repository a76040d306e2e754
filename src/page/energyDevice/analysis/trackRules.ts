/** A row of equal segments, each `width` wide. */
type Track = { count: number; width: number };

/** Halfway between two segments belongs to the later one. */
export function getNearestIndex(offset: number, { count, width }: Track): number {
  'worklet';
  return width > 0 ? Math.min(count - 1, Math.max(0, Math.round(offset / width))) : 0;
}

export function clampOffset(offset: number, { count, width }: Track): number {
  'worklet';
  return Math.min(Math.max(0, (count - 1) * width), Math.max(0, offset));
}

/** Where a thumb comes to rest that is let go: a flick of one point per millisecond carries it a fifth of a segment further. */
export function getReleaseIndex(offset: number, velocity: number, track: Track): number {
  'worklet';
  return getNearestIndex(clampOffset(offset + velocity * track.width * 0.2, track), track);
}
