type Drag = 'undecided' | 'chart' | 'page';

/** The first few points of travel decide: mostly sideways belongs to the chart, anything else scrolls the page. */
export function decideDrag(dx: number, dy: number): Drag {
  'worklet';
  const across = Math.abs(dx);
  const along = Math.abs(dy);
  if (across < 8 && along < 8) return 'undecided';
  return across > along ? 'chart' : 'page';
}

/** The category nearest to a touch. */
export function getNearestIndex(x: number, first: number, step: number, count: number): number | null {
  return count > 0 && step > 0 ? Math.min(count - 1, Math.max(0, Math.round((x - first) / step))) : null;
}
