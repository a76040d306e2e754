/*
 * Checks the colours, legend positions, interval names and touch lookup of the heatmap against
 * domains with only gains, only losses, neither and both.
 */
import { expect, it } from 'vitest';
import { findCell, formatInterval, getCellColor, getCells, getDomain, getLegendShare, getLegendStops, getZeroShare } from './heatmapCells';

const gains = getDomain([[null, 10, 0.1]]);
const losses = getDomain([[-10, -5, null]]);
const none = getDomain([[null], [null]]);

it.each([
  [10, gains, 'rgb(34,197,94)'],
  [5, gains, 'rgb(127,225,163)'],
  [0.1, gains, 'rgb(218,251,230)'],
  [0, gains, '#6e6e78'],
  [null, gains, '#2b2b2b'],
  [-10, losses, 'rgb(245,158,11)'],
  [-5, losses, 'rgb(250,205,123)'],
])('colours %s', (value, domain, expected) => {
  // Half of the strongest value lies halfway between the pale and the full colour: for 5 of 10,
  // red goes from 220 towards 34 and stops at 127.
  expect(getCellColor(value, domain)).toBe(expected);
});

it('puts zero where the signs meet, and each value on its side', () => {
  const both = getDomain([[-4, 2]]);
  expect([gains, losses, none, both].map(getZeroShare)).toEqual([0, 1, 1, 0.5]);
  expect([-4, -2, 0, 1, 2, null].map((value) => getLegendShare(value, both))).toEqual([0, 0.25, 0.5, 0.75, 1, 0.5]);
  expect(getLegendStops(none).every(({ color }) => color === '#6e6e78')).toBe(true);
  // The stops are -10, -0.1 and three zeros, so the last three coincide at the right end.
  expect(getLegendStops(losses).map(({ offset }) => offset)).toEqual([0, 0.99, 1, 1, 1]);
});

it.each([
  [['20', '22', '24'], 1, '22:00~24:00'],
  [['night'], 0, 'night'],
  [[], 0, ''],
])('names the time between %j', (hours, column, expected) => {
  expect(formatInterval(hours, column)).toBe(expected);
});

it('finds the cell under a finger', () => {
  const cells = getCells(290, 230, 7, 12);
  // Cells of 20 by 25 from (15, 20) on.
  expect(findCell(15, 20, cells)).toEqual({ row: 0, column: 0 });
  // 239 / 20 and 174 / 25 round down to 11 and 6, the last column and row.
  expect(findCell(254, 194, cells)).toEqual({ row: 6, column: 11 });
  expect([findCell(14, 50, cells), findCell(256, 50, cells), findCell(50, 196, cells)]).toEqual([null, null, null]);
});
