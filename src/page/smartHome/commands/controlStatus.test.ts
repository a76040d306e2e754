/*
 * Checks how a raw state is reduced to 1, 0 or null, and how the polling reads a commanded device
 * again. `confirm` plays a fixed list of answers through it under fake timers.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { normalizeControlOnOffStatus, pollControlStatusChange } from './controlStatus';

describe('a command is confirmed', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each([
    [' 1.0 ', 1],
    [false, 0],
    ['TRUE', 1],
    ['分闸', 0],
    [2, null],
    ['standby', null],
    ['', null],
    [null, null],
    [{}, null],
  ])('%j reads as %s', (value, expected) => expect(normalizeControlOnOffStatus(value)).toBe(expected));

  async function confirm(currentStatus: unknown, targetStatus: unknown, answers: unknown[]) {
    const seen: unknown[] = [];
    let reads = 0;
    const result = pollControlStatusChange({
      currentStatus,
      targetStatus,
      fetchSnapshot: async () => {
        const answer = answers[reads++];
        // Throwing inside the async function gives a rejected promise, which the polling treats
        // like an empty answer.
        if (answer instanceof Error) throw answer;
        return answer as { state: unknown };
      },
      resolveStatus: ({ state }) => state,
      onSnapshot: ({ state }) => seen.push(state),
    });
    // Five waits of 2000 ms end at 10 000 ms, so even a run that gives up is over before `result`
    // is awaited.
    await vi.advanceTimersByTimeAsync(20_000);
    return { isConfirmed: await result, reads, seen };
  }

  it('reads until the device has flipped, also past a failed read', async () => {
    // The error and the null each use up an attempt without reaching `onSnapshot`: four reads, two
    // states seen, and the fifth answer is never fetched.
    const answers = [{ state: 1 }, new Error('offline'), null, { state: '分' }, { state: 0 }];
    expect(await confirm('合闸', 0, answers)).toEqual({ isConfirmed: true, reads: 4, seen: [1, '分'] });
  });

  it('gives up after five reads', async () => {
    expect(await confirm(0, 1, Array(9).fill({ state: 0 }))).toEqual({ isConfirmed: false, reads: 5, seen: [0, 0, 0, 0, 0] });
  });

  it.each([
    [1, 'on'],
    [null, 1],
    [0, 80],
  ])('reads nothing from %j to %j', async (current, target) => {
    expect(await confirm(current, target, [{ state: target }])).toMatchObject({ isConfirmed: false, reads: 0 });
  });
});
