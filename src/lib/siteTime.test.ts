/*
 * Pins down how site times are turned into instants, ranges and labels, mostly where a zone's
 * clock changes. Expected instants are written in UTC, and nearly all cases name their zone, so
 * the results don't hang on the machine that runs them. The later cases cover day keys, labels of
 * chart points, the filling of empty fields and running totals.
 */
import { describe, expect, it } from 'vitest';
import { accumulate, formatPeriodKey, formatYmdHmsFromTs, normalizeData, shiftDayKey, toStartEnd, zonedTimeToUtcMs, type Period } from './siteTime';

const iso = (instant: number) => new Date(instant).toISOString();

describe('zonedTimeToUtcMs', () => {
  // The zones settle a changed hour differently. New York's skipped 02:30 becomes 03:30 and its
  // repeated 01:30 is the earlier one; Berlin's skipped 02:30 becomes 01:30 and its repeated 02:30
  // is the later one.
  it.each([
    ['New York, skipped', 'America/New_York', [2024, 3, 10, 2, 30], '2024-03-10T07:30:00.000Z'],
    ['New York, repeated', 'America/New_York', [2024, 11, 3, 1, 30], '2024-11-03T05:30:00.000Z'],
    ['Berlin, skipped', 'Europe/Berlin', [2024, 3, 31, 2, 30], '2024-03-31T00:30:00.000Z'],
    ['Berlin, repeated', 'Europe/Berlin', [2024, 10, 27, 2, 30], '2024-10-27T01:30:00.000Z'],
    ['Kathmandu, a quarter hour off', 'Asia/Kathmandu', [2024, 1, 1, 0, 0], '2023-12-31T18:15:00.000Z'],
    ['Lord Howe, half an hour of daylight saving', 'Australia/Lord_Howe', [2024, 12, 1, 12, 0], '2024-12-01T01:00:00.000Z'],
  ] as const)('%s', (_name, zone, [year, month, day, hour, minute], expected) => {
    expect(iso(zonedTimeToUtcMs({ year, month, day, hour, minute }, zone))).toBe(expected);
  });
});

describe('toStartEnd', () => {
  // A range runs to the last millisecond of its local period, and an empty end key means the
  // start's own period. The period 'hour' covers a whole day too. Where midnight is skipped, the
  // day starts at 01:00: Santiago's 04:00Z is 01:00 at UTC-3. Where the first or last hour comes
  // twice, both belong to the day, which then has 25 hours.
  it.each<[string, Period, string, string, string, string, string]>([
    ['a 23-hour day', 'day', '2024-03-10', '', 'America/New_York', '2024-03-10T05:00:00.000Z', '2024-03-11T03:59:59.999Z'],
    ['a 25-hour day', 'hour', '2024-11-03', '', 'America/New_York', '2024-11-03T04:00:00.000Z', '2024-11-04T04:59:59.999Z'],
    ['a day in Berlin', 'day', '2024-03-31', '', 'Europe/Berlin', '2024-03-30T23:00:00.000Z', '2024-03-31T21:59:59.999Z'],
    ['a day without midnight, west', 'day', '2024-09-08', '', 'America/Santiago', '2024-09-08T04:00:00.000Z', '2024-09-09T02:59:59.999Z'],
    ['a day without midnight, east', 'day', '2024-04-26', '', 'Africa/Cairo', '2024-04-25T22:00:00.000Z', '2024-04-26T20:59:59.999Z'],
    ['a day with two last hours', 'day', '2026-04-04', '', 'America/Santiago', '2026-04-04T03:00:00.000Z', '2026-04-05T03:59:59.999Z'],
    ['a day with two first hours', 'day', '2024-11-03', '', 'America/Havana', '2024-11-03T04:00:00.000Z', '2024-11-04T04:59:59.999Z'],
    ['February of a leap year', 'month', '2024-02', '', 'Australia/Sydney', '2024-01-31T13:00:00.000Z', '2024-02-29T12:59:59.999Z'],
    ['December', 'month', '2023-12', '', 'UTC', '2023-12-01T00:00:00.000Z', '2023-12-31T23:59:59.999Z'],
    ['three years', 'year', '2022', '2024', 'UTC', '2022-01-01T00:00:00.000Z', '2024-12-31T23:59:59.999Z'],
  ])('%s', (_name, period, start, end, zone, from, to) => {
    const range = toStartEnd(period, start, end, zone);
    expect([iso(range.startTime), iso(range.endTime)]).toEqual([from, to]);
  });

  // Compared with a second call instead of a fixed date, because the results depend on the current
  // day and on the zone of the machine.
  it('takes today for an unreadable key and the phone’s zone for an unknown one', () => {
    expect(toStartEnd('day', 'soon', '', 'Asia/Shanghai')).toEqual(toStartEnd('day', '', '', 'Asia/Shanghai'));
    expect(toStartEnd('day', '2024-05-06', '', 'Nowhere/Land')).toEqual(toStartEnd('day', '2024-05-06', ''));
  });
});

// 13:00Z is midnight at UTC+11. Three hours later the clock goes from 03:00 back to 02:00, so
// 16:00Z already reads at UTC+10.
it('formats midnight as 00, also at the end of daylight saving', () => {
  expect(formatYmdHmsFromTs(Date.parse('2024-04-06T13:00:00Z'), 'Australia/Sydney')).toBe('2024-04-07 00:00:00');
  expect(formatYmdHmsFromTs(Date.parse('2024-04-06T16:00:00Z'), 'Australia/Sydney')).toBe('2024-04-07 02:00:00');
});

// Blanks around a key are dropped, a day past the month's end rolls over even with a shift of 0,
// and a key without leading zeros comes back unchanged.
it.each([
  ['2024-03-01', -1, '2024-02-29'],
  [' 2023-12-31 ', 1, '2024-01-01'],
  ['2024-02-30', 0, '2024-03-01'],
  ['2024-2-3', 1, '2024-2-3'],
])('shifts the day %s by %i', (key, days, expected) => {
  expect(shiftDayKey(key, days)).toBe(expected);
});

// Texts are only cut, never moved to the zone, and one that doesn't fit the period stays as it is.
// Numbers are instants read in the zone: 16:00Z on 31 May is midnight of 1 June in Shanghai, hence
// 2024-06.
it.each<[Period, number | string, string]>([
  ['hour', '2024-05-06 13:45:00', '13:45'],
  ['hour', '13:45:10', '13:45'],
  ['hour', 'noon', 'noon'],
  ['day', '2024-05-06 13:45:00', '2024-05-06'],
  ['day', '05-06', '05-06'],
  ['month', '2024-05-06', '2024-05'],
  ['hour', Date.parse('2024-05-06T15:59:00Z'), '23:59'],
  ['month', Date.parse('2024-05-31T16:00:00Z'), '2024-06'],
  ['year', Date.parse('2024-12-31T16:00:00Z'), '2025'],
])('files a point of a %s at %s under %s', (period, value, expected) => {
  expect(formatPeriodKey(period, value, 'Asia/Shanghai')).toBe(expected);
});

// The same null becomes an empty text, an empty list or stays null, depending on the field. A 0 is
// a value, not a gap, and a null entry keeps its place.
it('fills empty fields by their names', () => {
  const empty = { powerUnit: null, powerCurve: '', deviceList: null, runStatus: null, unitStatus: '', name: '', power: 0 };
  expect(normalizeData([empty, null])).toEqual([{ powerUnit: '', powerCurve: [], deviceList: [], runStatus: null, unitStatus: '', name: '-', power: 0 }, null]);
});

// A gap repeats the total so far, so the result stays as long as the input.
it('adds up what is there', () => {
  expect(accumulate([1, undefined, 2, 0])).toEqual([1, 1, 3, 3]);
});
