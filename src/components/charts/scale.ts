/** Value axes: both sides share their gridlines, and zero always lies on one of them. */

export type Range = { min: number; max: number };
export type Values = readonly (number | null | undefined)[];

export const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** Halves round away from zero. */
const round2 = (value: number) => (Math.sign(value) * Math.round(Math.abs(value) * 100)) / 100;

export function formatTwoDecimals(value: unknown): string {
  return isNumber(value) ? (Math.round(value * 100) / 100).toFixed(2) : '0.00';
}

/** The smallest and largest value; 0 to 0 when there is none. */
export function getExtent(lists: readonly Values[]): Range {
  let min = Infinity;
  let max = -Infinity;
  for (const values of lists) {
    for (const value of values) {
      if (!isNumber(value)) continue;
      if (value < min) min = value;
      if (value > max) max = value;
    }
  }
  return min <= max ? { min, max } : { min: 0, max: 0 };
}

const MOST_STEPS = 4;

/** The distance of the gridlines: the largest value fills about four of them, with some air above. */
function getStep({ min, max }: Range): number {
  const magnitude = Math.max(Math.abs(min), Math.abs(max));
  return magnitude === 0 ? 1 : Math.max(0.01, round2((magnitude * 1.25) / MOST_STEPS));
}

const countSteps = (value: number, step: number) => (value <= step ? 1 : value <= 2 * step ? 2 : value <= 3 * step ? 3 : MOST_STEPS);

export type Axes = { left: Range; right: Range | null; /** Values of the gridlines from the bottom up. */ ticks: number[] };

export function getAxes(left: Range, right: Range | null = null): Axes {
  const sides = right ? [left, right] : [left];
  const count = (pick: (side: Range) => number) => Math.max(...sides.map((side) => countSteps(Math.abs(pick(side)), getStep(side))));
  const below = sides.some(({ min }) => min < 0) ? count(({ min }) => min) : 0;
  const above = count(({ max }) => max);
  const span = (side: Range): Range => ({ min: round2(-getStep(side) * below), max: round2(getStep(side) * above) });
  const range = span(left);
  return {
    left: range,
    right: right && span(right),
    ticks: Array.from({ length: below + above + 1 }, (_, index) => round2(range.min + getStep(left) * index)),
  };
}

/** How far up a value lies in its range, from 0 to 1. */
export const getShare = (value: number, { min, max }: Range) => (value - min) / Math.max(1e-9, max - min);
export const getValueAt = (share: number, { min, max }: Range) => min + share * (max - min);
