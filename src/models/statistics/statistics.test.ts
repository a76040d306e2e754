/*
 * Checks how answers of the service become series for charts: energy and revenue bars, power
 * curves and the charging heat map. Most cases pass raw points straight to a builder and compare
 * times with values, since the two must match by position. Many turn on time: days when the clocks
 * change, repeated stamps, and points in an order that isn't that of time. Zones are named
 * wherever a stamp has to be turned into a local hour or day.
 */
import { expect, it } from 'vitest';
import type { Period } from '@/lib/siteTime';
import { toChargingHeatmap } from './chargingHeatmap';
import { toEnergyBars, toEnergyDualSeries, toEnergySeries, toRevenueSeries } from './energyBars';
import { toMeterPowerSeries, toStorageSocPowerSeries } from './powerCurves';
import { inOrderOfTime } from './timeIndex';

const at = (iso: string) => Date.parse(iso);

// In New York 06:00Z is 01:00 and 07:00Z is already 03:00 on the spring day, so no bar for 02:00
// appears. In autumn 05:00Z and 06:00Z are both 01:00, and their 1 and 2 add up to 3. The stamp
// given as text is midnight on the first of June there, and it is used because the time text
// beside it is empty.
it.each<[string, Period, unknown, string[], number[]]>([
  [
    'the 23 hours of a spring day',
    'hour',
    [
      { timeStamp: at('2024-03-10T06:00:00Z'), value: 1 },
      { timeStamp: at('2024-03-10T07:00:00Z'), value: 2 },
    ],
    ['01:00', '03:00'],
    [1, 2],
  ],
  [
    'the repeated hour of an autumn day',
    'hour',
    [
      { timeStamp: at('2024-11-03T05:00:00Z'), value: 1 },
      { timeStamp: at('2024-11-03T06:00:00Z'), value: 2 },
      { timeStamp: at('2024-11-03T07:00:00Z'), value: 4 },
    ],
    ['01:00', '02:00'],
    [3, 4],
  ],
  [
    'days in the order of the answer',
    'day',
    [
      { timeStampStr: '2024-05-07 00:00:00', value: '2.5' },
      { timeStampStr: '2024-05-06', value: null },
    ],
    ['2024-05-07', '2024-05-06'],
    [2.5, 0],
  ],
  ['a time as text', 'month', [{ timeStampStr: '', timeStamp: '1717214400000', value: ' 3 ' }], ['2024-06'], [3]],
  ['points without time or sense', 'year', [{ value: 9 }, null, { timeStampStr: '2024', value: 'abc' }], ['2024'], [0]],
  ['no list', 'day', { timeStampStr: '2024-05-07' }, [], []],
])('adds up %s', (_name, period, data, times, energy) => {
  // The running sums in daily aren't compared here.
  expect(toEnergySeries(data, period, 'America/New_York')).toMatchObject({ times, energy, unit: 'kWh' });
});

it('splits the two series and keeps the later value of each', () => {
  const points = [
    { timeStampStr: '2024-05-06', type: 1, value: 5 },
    { timeStampStr: '2024-05-06', type: 1, value: 2 },
    { timeStampStr: '2024-05-06', type: '2', value: 7 },
    { timeStampStr: '2024-05-07', type: 2, value: 4 },
    { timeStampStr: '2024-05-08', type: 1, value: 1.5 },
  ];
  // The later 2 replaces the 5 instead of adding to it. The type '2' is text and fails the strict
  // comparison, so its 7 is left out, though its day is on the axis anyway. The sums of a run 2, 2
  // + 0, 2 + 1.5.
  expect(toEnergyDualSeries(points, 'day')).toEqual({
    times: ['2024-05-06', '2024-05-07', '2024-05-08'],
    a: [2, 0, 1.5],
    b: [0, 4, 0],
    dailyA: [2, 2, 3.5],
    dailyB: [0, 4, 4],
    unit: 'kWh',
  });
});

it('adds up the hour that comes twice when clocks go back', () => {
  const hour = (iso: string, value: number) => ({ timeStamp: at(iso), timeStampStr: '2026-10-25 02:00:00', type: 1, value });
  // All three carry the same time text, so only the stamps tell the two hours apart. The last two
  // share a stamp, so the 2 replaces the 3.
  const points = [hour('2026-10-25T00:00:00Z', 1), hour('2026-10-25T01:00:00Z', 3), hour('2026-10-25T01:00:00Z', 2)];
  // What remains is 1 from the first 02:00 and 2 from the second, together 3 under one label.
  expect(toEnergyDualSeries(points, 'hour', 'Europe/Berlin')).toMatchObject({ times: ['02:00'], a: [3], dailyA: [3] });
  expect(toRevenueSeries(points, 'hour', 'Europe/Berlin')).toMatchObject({ times: ['02:00'], revenue: [3], cumulative: [3] });
});

it('draws an hour that only the second series has in its place', () => {
  const point = (hour: string, type: number) => ({ timeStampStr: `2024-05-06 ${hour}:00:00`, type, value: type });
  // Only the second series has 05:00, and it comes after the whole first series, as in an answer
  // that lists one type after the other.
  const [first, second] = [['04', '06'].map((hour) => point(hour, 1)), ['04', '05', '06'].map((hour) => point(hour, 2))];
  const times = ['04:00', '05:00', '06:00'];
  // toEnergyBars sorts the points before the axis is built; otherwise 05:00 would stand behind
  // 06:00.
  expect(toEnergyBars('grid', [...first, ...second], 'hour').series).toMatchObject({ times, a: [1, 0, 1], dailyB: [2, 4, 6] });
  const curves = { socCurve: first, powerCurve: second };
  // The same hole is null in a curve but 0 in the bars: nothing measured isn't the same as no
  // energy. The sorting must be passed in here, as the default keeps the order given.
  expect(toStorageSocPowerSeries(curves, null, inOrderOfTime)).toMatchObject({ times, soc: [1, null, 1], power: [2, 2, 2] });
});

it('keeps a bar of revenue for each time, also under one label', () => {
  const points = [
    { timeStampStr: '2024-05-06 08:00:00', value: 1, unit: 'EUR' },
    { timeStampStr: '2024-05-06 09:00:00', value: 2 },
    { timeStampStr: '2024-05-06 08:00:00', value: -3 },
  ];
  // The two bars are 08:00 and 09:00 of one day. The later -3 takes the place of the 1 and stays
  // first, so the running sum is -3, then -3 + 2 = -1.
  expect(toRevenueSeries(points, 'day')).toEqual({ times: ['2024-05-06', '2024-05-06'], revenue: [-3, 2], cumulative: [-3, -1], currency: 'EUR' });
});

it('lays charge and power on one axis', () => {
  const point = (time: string, value: unknown) => ({ timeStampStr: `2024-05-06 ${time}:00`, value, unit: 'W' });
  const data = {
    socCurve: [point('00:05', 120), point('00:00', '-5'), point('00:10', 'abc'), point('00:15', null)],
    powerCurve: [point('00:15', '1.5'), point('00:05', 'abc'), point('00:10', '')],
  };
  // Without arrange the times keep the order of the charge points, 00:05 before 00:00. The power
  // points come in another order and still land on their own times, so 1.5 stands last.
  expect(toStorageSocPowerSeries(data)).toEqual({
    times: ['00:05', '00:00', '00:10', '00:15'],
    soc: [100, 0, null, null],
    power: [null, null, null, 1.5],
    unitLeft: '%',
    unitRight: 'W',
  });
  // A curve that is no list counts as empty, and the unit falls back to kW.
  expect(toStorageSocPowerSeries({ socCurve: '-' })).toMatchObject({ times: [], unitRight: 'kW' });
});

it('keeps the later reading of a meter', () => {
  const points = [
    { timeStampStr: '2024-05-06 08:00:00', value: 1 },
    { timeStampStr: '2024-05-06 08:00:59', value: 2, unit: 'W' },
    { timeStampStr: '2024-05-06 08:05:00', value: null },
  ];
  // 08:00:00 and 08:00:59 share the label 08:00, and the later reading wins. The unit stays kW
  // although that reading says W, because the first point names none.
  expect(toMeterPowerSeries(points, 'hour')).toEqual({ times: ['08:00', '08:05'], values: [2, null], unit: 'kW' });
});

const noon = (day: string) => at(`${day}T12:00:00Z`);
/**
 * Pairs of column and value for the filled cells. Only null is skipped, so a cell that holds 0
 * still shows.
 */
const filled = (row: (number | null)[]) => row.flatMap((value, column) => (value === null ? [] : [[column, value]]));

// With two hours to a column there are 12 columns. Hour 23 can't be a column number, so 0, 13 and
// 23 are halved to 0, 6 and 11. 1, 3 and 5 are all below 12 and odd, so they stay as they are. 0,
// 2 and 4 have no odd number among them and are read as hours. 24 would be column 12, one past the
// last.
it.each<[string, 1 | 2, unknown[], number[][]]>([
  [
    'hours of the day',
    2,
    [0, 13, 23],
    [
      [0, 1],
      [6, 1],
      [11, 1],
    ],
  ],
  [
    'numbered columns',
    2,
    [1, 3, 5],
    [
      [1, 1],
      [3, 1],
      [5, 1],
    ],
  ],
  [
    'even hours, which could be either',
    2,
    [0, 2, 4],
    [
      [0, 1],
      [1, 1],
      [2, 1],
    ],
  ],
  [
    'single hours',
    1,
    ['0', 1, 13.9, 23],
    [
      [0, 1],
      [1, 1],
      [13, 1],
      [23, 1],
    ],
  ],
  ['hours that no day has', 2, [24, -1, null, '', 'noon', 12], [[6, 1]]],
])('reads %s of a heat map', (_name, hoursPerColumn, hours, expected) => {
  // All cells lie at noon of the last day, so they fall into the first row, the only one compared.
  const rows = hours.map((hour) => ({ hour, timStamp: noon('2024-05-07'), electricity: 1 }));
  expect(filled(toChargingHeatmap(rows, '2024-05-07', hoursPerColumn, 'UTC').values[0]!)).toEqual(expected);
});

it('files a heat map by the days of the site', () => {
  const rows = [
    // Before and after midnight in New York, on both sides of the change to daylight saving.
    { hour: 23, timStamp: at('2024-03-10T04:59:00Z'), electricity: '2', unit: 'MWh' },
    { hour: 0, timestamp: String(at('2024-03-10T05:00:00Z')), electricity: 3 },
    { hour: 22, timStamp: at('2024-03-11T03:00:00Z'), electricity: 'abc' },
    { hour: 0, timStamp: at('2024-03-11T04:00:00Z'), electricity: 5 },
    { hour: 0, timStamp: at('2024-03-11T04:00:00Z'), electricity: -1 },
    { hour: 0, timStamp: 0, electricity: 9 },
    { hour: 0, timStamp: at('2024-03-03T12:00:00Z'), electricity: 9 },
  ];
  // The offset is five hours before the change and four after it. So 04:59Z is still 23:59 on the
  // ninth, 05:00Z begins the tenth, and on the eleventh the day begins at 04:00Z.
  const { days, hours, values, unit } = toChargingHeatmap(rows, '2024-03-11', 2, 'America/New_York');
  expect(days).toEqual(['2024-03-11', '2024-03-10', '2024-03-09', '2024-03-08', '2024-03-07', '2024-03-06', '2024-03-05']);
  // Twelve columns need thirteen labels, as the last one marks the end of the day.
  expect(hours.join()).toBe('00,02,04,06,08,10,12,14,16,18,20,22,24');
  // 5 and -1 meet in one cell and make 4. The unreadable 'abc' counts as 0 but still fills its
  // cell, unlike null. The cell without a time and the one from the third of March, before the
  // week, are left out.
  expect(values.map(filled)).toEqual([
    [[0, 4]],
    [
      [0, 3],
      [11, 0],
    ],
    [[11, 2]],
    [],
    [],
    [],
    [],
  ]);
  // The first cell's unit is taken for the whole week; the values aren't converted.
  expect(unit).toBe('MWh');
});
