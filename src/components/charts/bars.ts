import { isNumber, type Values } from './scale';

export type Slots = {
  count: number;
  /** Room of one category. */
  width: number;
  center: (index: number) => number;
};

export function getSlots(count: number, plotWidth: number): Slots {
  const width = plotWidth / Math.max(1, count);
  return { count, width, center: (index) => (count === 1 ? plotWidth / 2 : index * width + 2 + width / 2) };
}

export type Bar = { x: number; width: number; top: number; bottom: number; value: number };

function getBarWidth({ count, width }: Slots): number {
  return count === 1 ? Math.min(24, Math.max(8, Math.floor(width * 0.08))) : Math.min(18, Math.max(2, width - 6));
}

/** The narrowest column that still reads as a bar. */
const COLUMN = 2;

/** A bar stands alone in its slot, or left or right in a pair; "none" is not drawn. */
export type BarPlace = 'center' | 'left' | 'right' | 'none';

/**
 * The bars of one series.
 * Where several bars would share one column, the largest stands for them.
 */
export function getBars(values: Values, slots: Slots, y: (value: number) => number, place: BarPlace): Bar[] {
  if (place === 'none') return [];
  const full = getBarWidth(slots);
  const left = Math.max(2, Math.floor((full - 2) / 2));
  const right = Math.max(2, full - 2 - left);
  const width = { center: full, left, right }[place];
  const offset = { center: -full / 2, left: -(left + 2 + right) / 2, right: (left + 2 + right) / 2 - right }[place];
  const zero = y(0);
  const bars: Bar[] = [];
  let column = NaN;
  values.forEach((value, index) => {
    if (!isNumber(value) || value === 0) return;
    const x = slots.center(index) + offset;
    const own = slots.width < COLUMN ? Math.floor(x / COLUMN) : index;
    const bar = { x, width, top: Math.min(zero, y(value)), bottom: Math.max(zero, y(value)), value };
    if (own !== column) bars.push(bar);
    else if (Math.abs(value) > Math.abs(bars.at(-1)!.value)) bars[bars.length - 1] = bar;
    column = own;
  });
  return bars;
}

const write = (value: number) => Number(value.toFixed(2));

/** Round where the bar ends, square on the zero line. */
export function toBarPath({ x, width, top, bottom, value }: Bar): string {
  const radius = Math.min(6, width / 2, (bottom - top) / 2);
  const [base, end, inward] = value > 0 ? [bottom, top, radius] : [top, bottom, -radius];
  const sweep = value > 0 ? 1 : 0;
  const arc = `A${write(radius)} ${write(radius)} 0 0 ${sweep}`;
  return (
    `M${write(x)} ${write(base)}V${write(end + inward)}${arc} ${write(x + radius)} ${write(end)}` +
    `H${write(x + width - radius)}${arc} ${write(x + width)} ${write(end + inward)}V${write(base)}Z`
  );
}
