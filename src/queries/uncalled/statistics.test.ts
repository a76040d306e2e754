/*
 * Checks that the chart reads give an empty chart of the right shape when the service fails, and
 * that they ask for nothing when the answer couldn't be shown. `fetch` is replaced and the clock
 * stands still, while the code between them is real. The heat map test also checks the requested
 * week across a change of the clocks.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import {
  getChargingHeatmap,
  getEleStatistics,
  getEnergyDualStats,
  getEnergyFlowSankey,
  getEnergyStats,
  getMeterPowerStats,
  getRevenueStats,
  getStorageSocPowerStats,
} from './statistics';

const at = (iso: string) => Date.parse(iso);
const fetched = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.stubGlobal('fetch', fetched);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Only `Date` is faked, so timers and promises run on. The moment is chosen for its zones: it is
  // November 4 in UTC but still 23:30 on November 3 in New York.
  vi.useFakeTimers({ now: at('2024-11-04T04:30:00Z'), toFake: ['Date'] });
});
afterEach(() => {
  fetched.mockReset();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * Start, end, range type, site, device and zone, in the order in which the charts take them after
 * the period. `as const` makes it a tuple, which the spread into fixed parameters needs.
 */
const range = [1, 2, 1, 7, 'd', 'UTC'] as const;
const noBars = { times: [], unit: 'kWh' };

// The first column is also the name that the warning must carry. The first row passes no period,
// which then counts as 'day'.
it.each<[string, () => Promise<unknown>, object | null]>([
  ['getEnergyStats', () => getEnergyStats('pv', undefined, ...range), { ...noBars, energy: [], daily: [] }],
  ['getEnergyDualStats', () => getEnergyDualStats('grid', 'day', ...range), { ...noBars, a: [], b: [], dailyA: [], dailyB: [] }],
  ['getRevenueStats', () => getRevenueStats('day', ...range), { times: [], revenue: [], cumulative: [], currency: 'CNY' }],
  ['getStorageSocPowerStats', () => getStorageSocPowerStats(1, 2, 7), { times: [], soc: [], power: [], unitLeft: '%', unitRight: 'kW' }],
  ['getMeterPowerStats', () => getMeterPowerStats('hour', ...range, ['p1']), { times: [], values: [], unit: 'kW' }],
  ['getEnergyFlowSankey', () => getEnergyFlowSankey('day', 1, 2, 1, 7), { code: '500', success: false, msg: expect.stringContaining('502'), data: [] }],
  ['getEleStatistics', () => getEleStatistics(7), null],
])('%s survives a failing service', async (name, call, expected) => {
  fetched.mockImplementation(async () => new Response('{}', { status: 502 }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await call()).toEqual(expected);
  expect(console.warn).toHaveBeenCalledWith(`${name} error`, expect.any(Error));
});

// Grid has two sides and no single series, and none of the three meter ids holds any text.
it('asks for nothing that it could not show', async () => {
  expect(await getEnergyStats('grid', 'day', ...range)).toEqual({ ...noBars, energy: [], daily: [] });
  expect(await getMeterPowerStats('hour', ...range, ['', '  ', null])).toEqual({ times: [], values: [], unit: 'kW' });
  expect(fetched).not.toHaveBeenCalled();
});

// '2024-1-4' lacks the padding of a day key, so it is treated like a missing day.
it.each(['2024-1-4', '', undefined])('ends the heat map today for the day "%s", also when it cannot be loaded', async (day) => {
  fetched.mockRejectedValue(new TypeError('offline'));
  const { days, hours, values } = await getChargingHeatmap(day, 7, 1, undefined, 'America/New_York');
  // A week of 169 hours: the clocks went back on its last day.
  const body = JSON.parse(String(fetched.mock.calls[0]![1]!.body));
  // The week starts at midnight in summer time, 04:00 UTC, and ends a millisecond before midnight
  // in winter time, 05:00 UTC. The rejected request was recorded all the same.
  expect(body).toEqual({ startTime: at('2024-10-28T04:00:00Z'), endTime: at('2024-11-04T05:00:00Z') - 1, homeId: 7, hourMergeCount: 1 });
  // Days run from the newest to the oldest, with one row of values each. The day of 25 hours sets
  // the number of columns.
  expect([days[0], days[6], hours.length, values.length]).toEqual(['2024-11-03', '2024-10-28', 25, 7]);
  expect(values.flat().every((value) => value === null)).toBe(true);
});
