/*
 * Runs the energy simulation over days of 23, 24 and 25 hours and checks that power in equals
 * power out and that the battery's charge follows its flows.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { toStartEnd } from '../src/lib/siteTime';
import { getEnergy } from './energy';
import { createSites } from './sampleSites';

afterEach(() => void vi.useRealTimers());

it.each([
  ['an ordinary day', '2026-07-15', 24],
  ['the day that clocks go back', '2026-04-05', 25],
  ['the day that clocks go forward', '2026-10-04', 23],
])('adds up over %s', (_name, day, hours) => {
  // Month 10 is November, so the three days are past and getSlots doesn't cut them off at the
  // present.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 10, 1) });
  const site = createSites({ ownerId: '1', memberId: '2' })[0]!;
  const { startTime, endTime } = toStartEnd('hour', day, day, site.zone);
  const energy = getEnergy(site);
  const slots = energy.getSlots(startTime, endTime);
  // Twelve slots an hour: 288, 300 or 276.
  expect(slots).toHaveLength(hours * 12);
  const { pv, load, charger, charge, discharge, buy, sell } = energy.getTotals(startTime, endTime);
  expect(pv + discharge + buy).toBeCloseTo(load + charger + charge + sell, 6);
  // The slot before midnight holds the charge that the day starts with.
  const [before] = energy.getSlots(startTime - 300_000, startTime - 1);
  expect(((slots.at(-1)!.soc - before!.soc) / 100) * site.batteryKwh).toBeCloseTo(charge - discharge, 6);
  expect(pv).toBeGreaterThan(5);
  expect(slots[0]!.pv).toBe(0);
  expect(Math.max(...slots.map(({ soc }) => soc))).toBeLessThanOrEqual(100.000001);
});
