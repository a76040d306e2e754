/*
 * Checks the default chart ranges and their move to a new day against a fixed clock, in a zone
 * whose date differs from the UTC date.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { toStartEnd } from '@/lib/siteTime';
import { createDefaultDeviceFilters, createDefaultRange, createDefaultStatsFilters, followToday } from './chartFilters';

// 20:00 UTC on 8 March is already 04:00 on 9 March in Shanghai, so a range built from the UTC date
// would fail.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-03-08T20:00:00Z') }));
afterEach(() => void vi.useRealTimers());

// Months and years count in full, although today is 9 March: 31 + 28 + 31 = 90 days, and 366 + 365
// + 365 = 1096.
it.each([
  ['hour', '2026-03-09', undefined, 1],
  ['day', '2026-03-03', '2026-03-09', 7],
  ['month', '2026-01', '2026-03', 90],
  ['year', '2024', '2026', 1096],
] as const)('a chart by %s begins with %s to %s', (period, start, end, days) => {
  const range = createDefaultRange(period, 'Asia/Shanghai');
  expect(range).toMatchObject({ start, ...(end && { end }) });
  // endTime is the last millisecond inside the range, so one is added before dividing into days.
  expect((range.endTime + 1 - range.startTime) / 86_400_000).toBe(days);
});

it('past midnight the charts of today go on, and a chosen time stays', () => {
  const zone = 'Asia/Shanghai';
  const chosen = { start: '2026-03-08', ...toStartEnd('hour', '2026-03-08', null, zone) };
  const [stats, devices] = [createDefaultStatsFilters(zone), createDefaultDeviceFilters(zone)];
  const evening = { ...stats, efPeriod: 'day' as const, efParams: createDefaultRange('day', zone), revParams: chosen };
  // This is midnight at the start of 10 March in Shanghai, one day after the lastDay passed below.
  vi.setSystemTime(Date.parse('2026-03-09T16:00:00Z'));
  const { statsFilters, deviceFilters } = followToday(evening, { ...devices, pv: { ...devices.pv, date: chosen.start } }, '2026-03-09', zone);
  expect(statsFilters.energyParams).toEqual(createDefaultRange('hour', zone));
  expect(statsFilters.efParams).toMatchObject({ start: '2026-03-04', end: '2026-03-10' });
  expect(statsFilters.revParams).toEqual(chosen);
  expect([deviceFilters.meterPower.date, deviceFilters.pv.date]).toEqual(['2026-03-10', '2026-03-08']);
});
