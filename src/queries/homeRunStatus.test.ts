import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getHomeRunStatus } from '@/services/api/home';
import { defaultUser, useAuthStore } from '@/stores/auth';
import { peekStatus, readStatus, readStatusAhead } from './homeRunStatus';

vi.mock('@/services/api/home', () => ({ getHomeRunStatus: vi.fn() }));

/** Each call answers with its number. */
const answer = () => {
  let calls = 0;
  vi.mocked(getHomeRunStatus)
    .mockReset()
    .mockImplementation(async () => ({ code: '200', data: { pvPower: ++calls } }) as never);
};
const power = async (siteId: string) => (await readStatus(siteId)).pvPower;

beforeEach(() => {
  vi.useFakeTimers();
  answer();
  useAuthStore.getState().setUser({ ...defaultUser, token: 'token' });
});
afterEach(() => vi.useRealTimers());

it('gives the figures that were asked for ahead to the first read only', async () => {
  readStatusAhead('1');
  expect(peekStatus('1')).toBeUndefined();
  await vi.advanceTimersByTimeAsync(10);
  expect(peekStatus('1')).toEqual({ pvPower: 1 });
  expect([await power('1'), await power('1')]).toEqual([1, 2]);
});

it.each<[string, string, () => unknown]>([
  ['another site', '2', () => {}],
  ['a screen that comes late', '1', () => vi.advanceTimersByTime(11_000)],
  ['the next user', '1', () => useAuthStore.getState().setUser(defaultUser)],
])('keeps them from %s', async (_, siteId, change) => {
  readStatusAhead('1');
  change();
  expect(peekStatus(siteId)).toBeUndefined();
  expect(await power(siteId)).toBe(2);
});

it('asks anew when the early question failed', async () => {
  vi.mocked(getHomeRunStatus).mockRejectedValueOnce(new Error('offline'));
  readStatusAhead('1');
  expect(await power('1')).toBe(1);
});
