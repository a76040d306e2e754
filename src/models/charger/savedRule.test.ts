/*
 * Checks that a saved rule gets its display texts locally, both when it replaces a listed rule and
 * when it is appended.
 */
import { expect, it } from 'vitest';
import { withSavedRule } from './savedRule';

const rule = { deviceId: 'c1', ruleType: 2, startTime: '23:30:00', repeatDays: '1,7', isFullStop: 0, duration: 5400, currentLimit: 16 } as const;

it('shows a saved rule before the service has worded it', () => {
  const listed = [
    { scheduleId: 7, status: 0, timeRange: '11:00 - 13:00', crossDay: 0 },
    { scheduleId: 8, timeRange: '10:00 - 11:00' },
  ];
  const [changed, other] = withSavedRule(listed, '7', rule);
  // 23:30 is minute 1410; 5400 seconds add 90, and 1500 is 01:00 one day on. `status` survives
  // because the request carries none.
  expect(changed).toMatchObject({ scheduleId: 7, status: 0, repeatDaysDisplay: 'Mon, Sun', timeRange: '23:30 - 01:00', crossDay: 1, duration: 5400 });
  expect(other).toBe(listed[1]);

  const once = { ...rule, ruleType: 1, startTime: '2026-03-07 22:30:00', isFullStop: 1, duration: null } as const;
  expect(withSavedRule(listed, null, once)[2]).toMatchObject({ status: 1, repeatDaysDisplay: '2026-03-07', repeatDisplay: 'Once' });
});
