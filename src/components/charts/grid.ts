/*
 * Builds the horizontal gridlines of a chart with their axis texts, and the plot area left between
 * those texts. Each line is stored as a share of the plot height, so one set of lines serves both
 * axes and each side writes its own value at that share. Fixed ticks can replace the computed
 * range of either axis. `getPlot` needs the finished grid, because the length of its texts decides
 * the margins.
 */
import { formatTwoDecimals, getAxes, getExtent, getShare, getValueAt, isNumber, type Range, type Values } from './scale';

/** A horizontal line across the plot with its text on either side. */
type GridLine = { share: number; left: string; right?: string };
export type Grid = { left: Range; right: Range | null; lines: GridLine[] };

/** Set values for an axis, such as the quarters of a percentage. */
export type FixedTicks = { values?: readonly number[]; labels?: readonly string[] };

const getUsable = ({ values = [] }: FixedTicks) => {
  // One value alone spans no axis, so fewer than two usable numbers fall back to the computed
  // axis.
  const usable = values.filter(isNumber);
  return usable.length > 1 ? usable : null;
};

function getFixedRange(values: readonly number[]): Range {
  const { min, max } = getExtent([values]);
  // Equal values would give a range without extent; [5, 5] becomes 5 to 6, and both lines then
  // read 5.00.
  return { min, max: max > min ? max : min + 1 };
}

/** `right` is null without a shown series on the right axis. */
export function getGrid(left: Range, right: Range | null, fixedLeft: FixedTicks = {}, fixedRight: FixedTicks = {}): Grid {
  const axes = getAxes(left, right);
  const leftValues = getUsable(fixedLeft);
  const rightValues = right && getUsable(fixedRight);
  const leftRange = leftValues ? getFixedRange(leftValues) : axes.left;
  const rightRange = rightValues ? getFixedRange(rightValues) : axes.right;

  // Fixed values on the left place the lines first, then fixed values on the right, and only
  // without either the computed ticks. The other axis follows: with quarters on the right, a left
  // axis of 0 to 30 reads 7.50 at 25%.
  const shares =
    !leftValues && rightValues && rightRange
      ? rightValues.map((value) => getShare(value, rightRange))
      : (leftValues ?? axes.ticks).map((value) => getShare(value, leftRange));
  // Given labels are used only when there is one for each fixed value and for each line. Otherwise
  // the number is read back from the share, so a label list of the wrong length cannot shift texts
  // onto the wrong lines.
  const write =
    (range: Range, values: readonly number[] | null, { labels = [] }: FixedTicks) =>
    (share: number, index: number) =>
      values && labels.length === values.length && labels.length === shares.length ? labels[index]! : formatTwoDecimals(getValueAt(share, range));
  const writeLeft = write(leftRange, leftValues, fixedLeft);
  const writeRight = rightRange && write(rightRange, rightValues, fixedRight);
  return {
    left: leftRange,
    right: rightRange,
    lines: shares.map((share, index) => ({ share, left: writeLeft(share, index), right: writeRight?.(share, index) })),
  };
}

/** Lines on an axis of their own keep zero in view, like the bars beside them. */
export function getBarLineGrid(bars: readonly Values[], lines: readonly Values[], isDual: boolean): Grid {
  // On a shared axis both kinds of series count towards one range: bars up to 1 and lines up to 8
  // are measured together.
  if (!isDual) return getGrid(getExtent([...bars, ...lines]), null);
  const { min, max } = getExtent(lines);
  // Lines from 3 to 8 get an axis from 0 to 8. Without any lines the right axis is null, and its
  // texts and wider margin go away.
  return getGrid(getExtent(bars), lines.length > 0 ? { min: Math.min(0, min), max: Math.max(0, max) } : null);
}

export type Plot = { left: number; top: number; width: number; height: number };

const TOP = 24;
const BOTTOM = 28;
const CHARACTER = 6;

/** The drawing area between the axis texts. */
export function getPlot(width: number, height: number, { lines }: Grid, leftAir: number, leastLeft: number): Plot {
  // The leading 0 covers an empty list, and a missing right text counts as empty.
  const longest = (texts: (string | undefined)[]) => Math.max(0, ...texts.map((text = '') => text.length));
  const rightLength = longest(lines.map((line) => line.right));
  const left = Math.max(leastLeft, CHARACTER * longest(lines.map((line) => line.left)) + leftAir);
  // Four characters just fill the minimum of 34, and five need 40; without right texts 16 remain.
  const right = rightLength > 0 ? Math.max(34, CHARACTER * rightLength + 10) : 16;
  return { left, top: TOP, width: Math.max(0, width - left - right), height: Math.max(0, height - TOP - BOTTOM) };
}
