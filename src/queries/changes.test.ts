import { QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { queryClient } from '@/stores/queryClient';
import { isOutdated, outdateAnswer, ownKey, putAnswer, settle } from './changes';

/** A device that is told its limit through the service, and takes it over in its own time. */
function showLimit(limit: number) {
  const device = { limit };
  const answer = { key: ['limit'], read: () => Promise.resolve(device.limit), holds: 'record' as const };
  const queryKey = ownKey(answer.key);
  const screen = new QueryObserver(queryClient, { queryKey, queryFn: async () => settle(queryKey, await answer.read()) });
  const leave = screen.subscribe(() => {});
  const set = (value: number) => putAnswer<number>(answer, () => value, { settlesMs: 10_000 });
  return { device, set, leave, getShown: () => screen.getCurrentResult().data, readAnew: () => screen.refetch() };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  queryClient.clear();
  vi.useRealTimers();
});

it('shows an accepted change while the device takes it over, and the truth when it never does', async () => {
  const { device, set, leave, getShown, readAnew } = showLimit(20);
  await vi.advanceTimersByTimeAsync(0);
  set(19);
  set(18);
  await readAnew();
  expect(getShown()).toBe(18);
  // On its way it may still hold the first of two changes.
  device.limit = 19;
  await readAnew();
  expect(getShown()).toBe(18);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(getShown()).toBe(19);

  // What somebody else sets is believed at once, also when it was here before an earlier change.
  set(25);
  device.limit = 20;
  await readAnew();
  expect(getShown()).toBe(20);
  leave();
});

it('shows an accepted change also where the rest could not be read anew, which stays a failure', async () => {
  const answer = { key: ['cameras'], read: () => Promise.resolve({ name: 'Garage', isOnline: true }), holds: 'record' as const };
  const queryKey = ownKey(answer.key);
  await queryClient.fetchQuery({ queryKey, queryFn: answer.read });
  await queryClient.fetchQuery({ queryKey, queryFn: () => Promise.reject(new Error('No connection')), retry: false, staleTime: 0 }).catch(() => {});
  putAnswer(answer, (camera) => ({ ...camera, name: 'Workshop' }));
  expect(queryClient.getQueryState(queryKey)).toMatchObject({ status: 'error', data: { name: 'Workshop' } });
});

it('an accepted change brings nothing back that another one has made untrue', async () => {
  const answer = { key: ['charger'], read: () => Promise.resolve({ enabledRules: 1, current: 32 }), holds: 'record' as const };
  const queryKey = ownKey(answer.key);
  await queryClient.fetchQuery({ queryKey, queryFn: answer.read });
  outdateAnswer(answer);
  putAnswer(answer, (charger) => ({ ...charger, current: 31 }));
  expect(isOutdated(queryKey, queryClient.getQueryState(queryKey)!.dataUpdatedAt)).toBe(true);
});
