/*
 * Checks the axis grids through their visible texts, then the plot area that those texts leave
 * over and the choice of category labels. The grid cases cover computed ticks, fixed ticks on
 * either side and fixed input that cannot be used.
 */
import { expect, it } from 'vitest';
import { getBarLineGrid, getGrid, getPlot, type Grid } from './grid';
import { pickLabels } from './labels';

/**
 * Puts a grid into one string, line by line from the bottom value up, with the right text beside
 * the left one where there is a right axis.
 */
const texts = ({ lines }: Grid) => lines.map(({ left, right }) => (right === undefined ? left : `${left} ${right}`)).join(' | ');
const quarters = { values: [0, 25, 50, 75, 100], labels: ['0%', '25%', '50%', '75%', '100%'] };

it.each([
  ['bars from zero up', [[0, 12.4, 30]], [], true, '0.00 | 9.38 | 18.76 | 28.14 | 37.52'],
  ['nothing but zeros', [[0, 0]], [], true, '0.00 | 1.00'],
  ['no series shown', [], [], true, '0.00 | 1.00'],
  [
    'lines on an axis of their own share the gridlines and the zero',
    [[-2, 5]],
    [[-2, null, 3]],
    true,
    '-4.68 -2.82 | -3.12 -1.88 | -1.56 -0.94 | 0.00 0.00 | 1.56 0.94 | 3.12 1.88 | 4.68 2.82 | 6.24 3.76',
  ],
  ['lines on the axis of the bars widen it', [[1]], [[8]], false, '0.00 | 2.50 | 5.00 | 7.50 | 10.00'],
])('%s', (_case, bars, lines, isDual, expected) => {
  // In the dual case both axes read 0.00 on the same line, although the bars span -2 to 5 and the
  // lines -2 to 3.
  expect(texts(getBarLineGrid(bars, lines, isDual))).toBe(expected);
});

it.each([
  ['fixed values and labels', getGrid({ min: 3, max: 96 }, null, quarters), '0% | 25% | 50% | 75% | 100%'],
  ['labels that do not match the values', getGrid({ min: 0, max: 1 }, null, { ...quarters, labels: ['0%'] }), '0.00 | 25.00 | 50.00 | 75.00 | 100.00'],
  ['a single fixed value', getGrid({ min: 0, max: 0 }, null, { values: [5] }), '0.00 | 1.00'],
  ['equal fixed values', getGrid({ min: 0, max: 0 }, null, { values: [5, 5] }), '5.00 | 5.00'],
  [
    'fixed values on the right carry the left along',
    getGrid({ min: 0, max: 24 }, { min: 40, max: 80 }, {}, quarters),
    '0.00 0% | 7.50 25% | 15.00 50% | 22.50 75% | 30.00 100%',
  ],
])('%s', (_case, grid, expected) => {
  // Fixed quarters on the right set the shares, and the left axis of 0 to 30 is read off at them:
  // a quarter of the way up is 7.50.
  expect(texts(grid)).toBe(expected);
});

it('makes room for the axis texts', () => {
  const percent = getGrid({ min: 0, max: 90 }, null, quarters);
  // The longest text, "100%", takes 4 * 6 + 14 = 38 on the left. Without right texts 16 stay free
  // there, and the height loses 24 and 28.
  expect(getPlot(300, 200, percent, 14, 28)).toEqual({ left: 38, top: 24, width: 300 - 38 - 16, height: 148 });
  // The margins alone, at least 24 and 34, exceed 40, so the width stops at 0.
  expect(getPlot(40, 200, getBarLineGrid([[1]], [[123456]], true), 6, 24).width).toBe(0);
});

it('labels as many categories as fit, always the first and the last', () => {
  const days = Array.from({ length: 31 }, (_, index) => `2026-07-${String(index + 1).padStart(2, '0')}`);
  // "07-01" is 30 wide; with a gap of 6 every fourth of 10-point slots fits.
  const picked = pickLabels(days, (index) => index * 10).map(({ text }) => text);
  // "07-29" at 280 was picked first but lies too close to "07-31" at 300, and the last label
  // displaces it.
  expect(picked).toEqual(['07-01', '07-05', '07-09', '07-13', '07-17', '07-21', '07-25', '07-31']);
  // Both labels overlap fully, yet the first is not displaced when it is the only one picked.
  expect(pickLabels(['2025', '2026'], () => 5)).toHaveLength(2);
  expect(pickLabels(['12:00'], () => 5)).toEqual([{ index: 0, text: '12:00', x: 5 }]);
  expect(pickLabels([], () => 5)).toEqual([]);
});
