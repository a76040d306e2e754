export type SliderRange = { min: number; max: number; step: number };

/** The nearest step within the range; steps count from its lower end. */
export function snapValue(value: number, { min, max, step }: SliderRange): number {
  if (!(max > min)) return min;
  const steps = Math.round((Math.min(max, Math.max(min, value)) - min) / step);
  // Sums of tenths would leave a tail such as 0.30000000000000004.
  return Math.min(max, Number((min + steps * step).toFixed(6)));
}

/** The value under a finger that is `x` away from the track's left end. */
export function getValueAt(x: number, trackWidth: number, range: SliderRange): number {
  return trackWidth > 0 ? snapValue(range.min + (x / trackWidth) * (range.max - range.min), range) : range.min;
}
