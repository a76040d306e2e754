/*
 * Checks that transformGenerationStats lines up series by position, fills holes with zero and
 * brings all figures to one unit.
 */
import { expect, it } from 'vitest';
import { transformGenerationStats } from './generation';

it('lays series of different lengths on one time axis', () => {
  const stats = transformGenerationStats({
    axisLabels: ['01', ''],
    pvSeries: [
      { value: '1.5', unit: 'MWh' },
      { value: null, timeStampStr: '02' },
      { value: 'x', timeStampStr: '03' },
    ],
    pvTotal: null,
    pvTotalStr: '12',
    gridPurchaseTotal: '',
  });
  // The empty second label gives way to the point's own time. A null total falls back to
  // pvTotalStr, but an empty text doesn't and ends as undefined.
  expect(stats).toEqual({
    times: ['01', '02', '03'],
    pv: [1.5, 0, 0],
    gridPurchase: [0, 0, 0],
    pvTotal: 12,
    gridPurchaseTotal: undefined,
    unit: 'MWh',
  });
});

it('keeps the hours behind a hole in their places', () => {
  const stats = transformGenerationStats({ axisLabels: ['00:00', '01:00', '02:00'], pvSeries: [null, { value: 5 }, { value: 7 }] });
  // Dropping the null point would move 5 to 00:00 and 7 to 01:00.
  expect(stats.pv).toEqual([0, 5, 7]);
});

it('brings figures of different units into one', () => {
  const stats = transformGenerationStats({
    pvTotal: 12.5,
    pvTotalUnit: 'MWh',
    gridPurchaseTotal: 820,
    gridPurchaseTotalUnit: 'kWh',
    pvSeries: [{ value: 1200, unit: 'kWh' }],
  });
  // The first point's kWh sets the unit, so 12.5 MWh becomes 12.5 × 1000 = 12 500.
  expect(stats).toMatchObject({ pvTotal: 12_500, gridPurchaseTotal: 820, pv: [1200], unit: 'kWh' });
});
