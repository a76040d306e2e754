/*
 * Checks how runs are grouped by day and how their status codes are read.
 */
import { expect, it } from 'vitest';
import { buildSceneLogDays, getSceneRunStatus } from './sceneLog';

it('puts the newest day first, and runs without a time last', () => {
  // Month 4 is May. Starting at noon keeps "one day earlier" on the previous date even if the
  // clocks change.
  const noon = new Date(2026, 4, 10, 12).getTime();
  const days = buildSceneLogDays([{ executeId: 'old', startTime: noon - 86_400_000 }, { sceneType: 'armed' }, { executeId: 'new', startTime: String(noon) }]);
  expect(days.map(({ day, logs }) => [day, logs.map(({ id }) => id)])).toEqual([
    ['2026-05-10', ['new']],
    ['2026-05-09', ['old']],
    ['', ['run-2']],
  ]);
  // "run-2" counts from 0 after sorting, not in the order given.
  expect(days[2]!.logs[0]).toMatchObject({ icon: 'shield-lock-outline', time: '--', title: '--' });
});

it('calls a run failed unless the service says otherwise', () => {
  // Codes start at 1, so 0 fails as 9 does.
  expect([2, '3', 0, 9, undefined].map(getSceneRunStatus)).toEqual(['success', 'partial', 'failed', 'failed', 'failed']);
});
