import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import '@/i18n';
import { requireFollowed } from './lostAnswer';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const failure = new Error('Connection lost');
const fail = () => Promise.reject(new Error('Offline'));
const never = (signal: AbortSignal) => new Promise<never>((_resolve, reject) => signal.addEventListener('abort', () => reject(new Error('Cancelled'))));

type Read = (signal: AbortSignal) => Promise<boolean | null>;
const tell = (state: boolean | null) => () => Promise.resolve(state);

it.each<[string, Read[], string]>([
  ['has followed at once', [tell(true)], 'followed'],
  ['follows at last', [tell(false), fail, tell(true)], 'followed'],
  ['has not followed', [tell(false)], 'Connection lost'],
  ['has not followed, and is then out of reach', [tell(false), fail], 'Connection lost'],
  ['can not be asked', [fail], 'Charger: State unknown'],
  ['does not answer', [never], 'Charger: State unknown'],
  ['says nothing that tells', [tell(null)], 'Charger: State unknown'],
])('judges a charger that %s', async (_what, reads, outcome) => {
  const left = [...reads];
  const read: Read = (signal) => (left.length > 1 ? left.shift()! : left[0]!)(signal);
  const judged = requireFollowed(failure, { name: 'Charger', read, hasFollowed: (state) => state, times: 3 }).then(
    () => 'followed',
    (error: Error) => error.message,
  );
  await vi.advanceTimersByTimeAsync(16_000);
  expect(await Promise.race([judged, 'still asking'])).toBe(outcome);
});
