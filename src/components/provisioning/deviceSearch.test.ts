/*
 * Checks that a search whose radio turns out to be destroyed gets a new one and goes on, without
 * reporting a problem.
 */
import { expect, it, vi } from 'vitest';
import type { Central } from '@/platform/bluetooth/types';
import { createDeviceSearch } from './deviceSearch';

it('searches on with another radio where the first one is gone', async () => {
  const startScan = vi.fn(async () => {});
  const makeCentral = (isGone: boolean) =>
    ({
      requestAccess: async () => {
        if (isGone) throw Object.assign(new Error('The central was destroyed'), { code: 'destroyed' });
        return 'granted';
      },
      getState: async () => 'poweredOn',
      onStateChange: () => () => {},
      stopScan: async () => {},
      startScan,
    }) as unknown as Central;
  // The value set for once is used first, so the first radio is the destroyed one and later calls
  // give a working one.
  const createCentral = vi.fn(async () => makeCentral(false)).mockResolvedValueOnce(makeCentral(true));
  const onProblem = vi.fn();
  const search = createDeviceSearch({ createCentral, accepts: () => true, show: () => {}, onProblem });
  await search.start();
  search.stop();
  // Radios made, scans begun, problems told: giving up at the first error would yield 1, 0 and 1.
  expect([createCentral.mock.calls.length, startScan.mock.calls.length, onProblem.mock.calls.length]).toEqual([2, 1, 0]);
});
