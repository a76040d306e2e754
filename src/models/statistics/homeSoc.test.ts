/*
 * Checks how battery readings become one curve split by state. The rows are placed in minutes
 * before a fixed now, noon UTC or 22:00 in Sydney, so the 24-hour window doesn't depend on the
 * clock.
 */
import { expect, it } from 'vitest';
import { transformHomeSocRows, type HomeSocRow } from './homeSoc';

const now = Date.UTC(2026, 6, 5, 12);
const MINUTE = 60_000;
const row = (minutesAgo: number, status: number, value: unknown = 50): HomeSocRow => ({
  timeStamp: now - minutesAgo * MINUTE,
  status,
  value: value as number,
  unit: '%',
});
const read = (...rows: HomeSocRow[]) => transformHomeSocRows(rows, 'Australia/Sydney', now);

it('joins the pieces of the curve where the state changes, unless a reading is missing', () => {
  // The rows come unsorted. The 43 at 21:50 stands in both series because charging ends where
  // discharging begins; the last state, standby, has no next point and so draws nothing.
  expect(read(row(10, 2, 43), row(30, 1, 41), row(20, 1, 42), row(0, 0, 44))).toEqual({
    times: ['21:30', '21:40', '21:50', '22:00'],
    charging: [41, 42, 43, null],
    discharging: [null, null, 43, 44],
    standby: [null, null, null, null],
    states: [1, 1, 2, 0],
    unit: '%',
  });
  expect(read(row(15, 1, 41), row(10, 1, null), row(5, 1, ''), row(0, 1, 44)).charging).toEqual([41, null, null, 44]);
  // A lone reading has no next point to reach, so it is drawn by itself.
  expect(read(row(5, 2))).toMatchObject({ charging: [null], discharging: [50], standby: [null] });
});

it('reads seconds as well as milliseconds, and leaves out what is no reading of the last day', () => {
  const seconds: HomeSocRow = { timeStamp: (now - 5 * MINUTE) / 1000, status: 1, value: '104' };
  // Both rows fall on one time and keep their order; 104 and -2 are held to 0 to 100.
  expect(read(seconds, row(5, 1, -2)).charging).toEqual([100, 0]);
  // Only the row exactly 24 hours old stays; an older one, a future one, state 3 and a value that
  // is no number go.
  expect(read(row(24 * 60, 1), row(25 * 60, 1), row(-1, 1), row(3, 3), row(3, 1, 'none')).times).toEqual(['22:00']);
});
