/*
 * Runs both waits for a device on a fake clock that starts at zero and checks when the service is
 * asked as well as how the wait ends. `answers` scripts the replies and notes the time of each
 * question; `run` then lets all timers pass and returns the outcome followed by those times.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { waitChargingPileDistributionNetworkReady, waitShellyDistributionNetworkReady } from './deviceArrival';

vi.mock('@/services/api/provisioning', () => ({ deviceNetConfigRequest: { distributionNetworkCheck: vi.fn() } }));
const check = vi.mocked(deviceNetConfigRequest.distributionNetworkCheck);
const device = { deviceSN: 'SN1', frontSystemType: '0011' };
const answer = (data: unknown, after = 0) =>
  new Promise<never>((resolve) => setTimeout(() => resolve({ code: '200', data, msg: 'Not seen yet' } as never), after));

let calls: number[];
beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  calls = [];
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** When the service was asked, and how it ended. */
async function run(work: Promise<void>) {
  // Both handlers are attached before the timers run, so a wait that fails meanwhile is never an
  // unhandled rejection.
  const outcome = work.then(
    () => 'ready',
    () => 'failed',
  );
  await vi.runAllTimersAsync();
  return [await outcome, ...calls];
}
const answers = (...given: (() => Promise<never>)[]) =>
  check.mockImplementation(() => {
    calls.push(Date.now());
    // The call was counted just above, hence the minus one. Once the script runs out, its last
    // answer repeats.
    return (given[calls.length - 1] ?? given.at(-1)!)();
  });

it('asks for a relay every two seconds, and at once after a slow answer', async () => {
  answers(
    () => answer(false, 2500),
    () => answer(0),
    () => answer(1),
  );
  expect(await run(waitShellyDistributionNetworkReady(device))).toEqual(['ready', 0, 2500, 4000]);
});

it('gives a relay half a minute', async () => {
  answers(() => answer(false));
  const [outcome, ...asked] = await run(waitShellyDistributionNetworkReady(device));
  // The fifteenth question falls at 14 × 2000 ms; the next would be due at 30,000, where the
  // window closes.
  expect([outcome, asked.length, asked.at(-1)]).toEqual(['failed', 15, 28_000]);
});

it('asks for a charger fifteen times, and no more once nobody waits', async () => {
  answers(() => answer(false));
  const [outcome, ...asked] = await run(waitChargingPileDistributionNetworkReady(device, new AbortController().signal));
  expect([outcome, asked.length, asked.at(-1)]).toEqual(['failed', 15, 28_000]);

  calls = [];
  const life = new AbortController();
  setTimeout(() => life.abort(), 3000);
  await run(waitChargingPileDistributionNetworkReady(device, life.signal));
  // Questions go out at 0 and 2000 ms. The abort at 3000 falls into the pause and is noticed when
  // that ends, before a third.
  expect(calls).toHaveLength(2);
});
