/*
 * Turns heatmap values into colours, legend positions, texts and cell geometry. The domain comes
 * first: it tells how far the values reach on each side of zero, and both the cell colours and the
 * legend scale a value by its own side. A small loss beside large gains can therefore still show
 * in full amber. The cell geometry is independent of the values, and the touch lookup works from
 * the same measurements as the grid.
 */
import { twoDigits } from '@/lib/text';
import { formatTwoDecimals, getExtent, isNumber, type Range, type Values } from './scale';

const EMPTY = '#2b2b2b';
const ZERO = '#6e6e78';

type Channels = readonly [number, number, number];
const PALE_GREEN: Channels = [220, 252, 231];
const GREEN: Channels = [34, 197, 94];
const PALE_AMBER: Channels = [255, 251, 235];
const AMBER: Channels = [245, 158, 11];

/**
 * Extents below this count as zero, and it is also the smallest divisor, so an empty side never
 * divides by 0.
 */
const TINY = 0.000001;
const clamp = (share: number) => Math.min(1, Math.max(0, share));

/** The values that the colours span; a side without values ends at 0. */
export function getDomain(rows: readonly Values[]): Range {
  // Each side is cut off at 0: values from 3 to 10 give a domain of 0 to 10, so strength is
  // measured from zero and not from the smallest value.
  const { min, max } = getExtent(rows);
  return { min: min < -TINY ? min : 0, max: max > TINY ? max : 0 };
}

/** How strong a value is on its own side of zero, from 0 to 1. */
const getStrength = (value: number, { min, max }: Range) => clamp(Math.abs(value) / Math.max(TINY, Math.abs(value > 0 ? max : min)));

export function getCellColor(value: number | null | undefined, domain: Range): string {
  // Missing values must be told apart before zero is, since each has its own grey and neither has
  // a strength.
  if (!isNumber(value)) return EMPTY;
  if (value === 0) return ZERO;
  const [pale, full] = value > 0 ? [PALE_GREEN, GREEN] : [PALE_AMBER, AMBER];
  const strength = getStrength(value, domain);
  return `rgb(${pale.map((channel, index) => Math.round(channel + (full[index]! - channel) * strength)).join(',')})`;
}

/** Where zero lies on the legend, from 0 to 1. */
export const getZeroShare = ({ min, max }: Range) => (min < 0 && max > 0 ? 0.5 : max > 0 ? 0 : 1);

export function getLegendShare(value: number | null | undefined, domain: Range): number {
  const zero = getZeroShare(domain);
  // Zero, null, undefined and NaN all point at the zero mark.
  if (!value) return zero;
  const strength = getStrength(value, domain);
  // Each side fills its own part of the legend. In a domain of -4 to 2 zero sits at 0.5, so -2
  // lands at 0.25 and 1 at 0.75.
  return value < 0 ? zero * (1 - strength) : zero + (1 - zero) * strength;
}

export function getLegendStops(domain: Range) {
  // The stops at 1% hold the pale colours right up to zero. Without them the gradient would fade
  // from full colour to grey across the whole side and show shades that no cell has.
  const values = [domain.min, domain.min * 0.01, 0, domain.max * 0.01, domain.max];
  return values.map((value) => ({ offset: getLegendShare(value, domain), color: getCellColor(value, domain) }));
}

const MINUTES = /^(\d{1,2}):(\d{2})$/;

function readMinutes(label: string): number | null {
  const match = MINUTES.exec(label);
  // A label that is not a time passes on the null of the failed match.
  return match && Number(match[1]) * 60 + Number(match[2]);
}

/** The time that a column covers, from the labels of its boundaries. */
export function formatInterval(hours: readonly string[], column: number): string {
  const [start = '', end = ''] = [hours[column], hours[column + 1]];
  // With a following boundary, both labels are taken as full hours: "22" and "24" give
  // "22:00~24:00".
  if (end) return `${start}:00~${end}:00`;
  const from = readMinutes(start);
  if (from === null) return start;
  const previous = column > 0 ? readMinutes(hours[column - 1]!) : null;
  // The last label has no end, so the step from the previous one is repeated, or an hour is
  // assumed in the first column: "12:15" before "12:30" ends at 12:45. The minimum of 1 keeps the
  // end after the start when the labels do not ascend.
  const until = from + (previous === null ? 60 : Math.max(1, from - previous));
  // The hour wraps at midnight, so 23:45 plus 15 minutes ends at 00:00.
  return `${start}:00~${twoDigits(Math.floor(until / 60) % 24)}:${twoDigits(until % 60)}:00`;
}

export type Cells = { left: number; top: number; width: number; height: number; cellWidth: number; cellHeight: number; rows: number; columns: number };

export function getCells(width: number, height: number, rows: number, columns: number): Cells {
  // Margins of 15 on the left, 20 at the top and 35 on the two other sides; a smaller space gives
  // cells of size 0.
  const [gridWidth, gridHeight] = [Math.max(0, width - 50), Math.max(0, height - 55)];
  return {
    left: 15,
    top: 20,
    width: gridWidth,
    height: gridHeight,
    cellWidth: gridWidth / Math.max(1, columns),
    cellHeight: gridHeight / Math.max(1, rows),
    rows,
    columns,
  };
}

export type Cell = { row: number; column: number };

export function findCell(x: number, y: number, { left, top, cellWidth, cellHeight, rows, columns }: Cells): Cell | null {
  // The right and bottom edges belong to no cell. Cells of size 0 lead to NaN or Infinity here,
  // which fail the range checks, so the result is null.
  const [column, row] = [Math.floor((x - left) / cellWidth), Math.floor((y - top) / cellHeight)];
  return column >= 0 && column < columns && row >= 0 && row < rows ? { row, column } : null;
}

export const formatCell = (value: number | null | undefined, unit: string, empty: string) => (isNumber(value) ? `${formatTwoDecimals(value)} ${unit}` : empty);
