/*
 * Checks how lock states are parsed, how seen changes join the event list, and how that list is
 * narrowed to a day and a kind. Fixed times keep the demo events on known dates.
 */
import { expect, it } from 'vitest';
import { createSmartLockDemoEvents } from './demoLock';
import { addLockChange, parseDoorLockStatus, selectLockEvents } from './lockEvents';

it('knows two states only', () =>
  expect([0, '0', 1, '1', 2, true, 'open', null].map(parseDoorLockStatus)).toEqual([0, 0, 1, 1, undefined, undefined, undefined, undefined]));

it('adds a change once, and forgets the oldest', () => {
  const now = Date.UTC(2026, 4, 10, 12);
  const once = addLockChange(createSmartLockDemoEvents(now), 1, now);
  expect(once[0]).toMatchObject({ kind: 'open', time: now });
  expect(addLockChange(once, 1, now)).toEqual(once);
  // Index 0 repeats the time already in the list and adds nothing, so 6 + 59 = 65 events are cut
  // to 50.
  const many = Array.from({ length: 60 }, (_, index) => index).reduce((events, index) => addLockChange(events, 0, now + index), once);
  expect(many).toHaveLength(50);
});

it('shows a day of the site’s calendar', () => {
  // At 01:00 UTC the alarm of 20 minutes ago falls at 00:40 the same day, but the closing 80
  // minutes ago at 23:40 the day before.
  const events = createSmartLockDemoEvents(Date.UTC(2026, 4, 10, 1));
  const ids = (day: string, filter: 'all' | 'operation' | 'alarm') => selectLockEvents(events, day, filter, 'UTC').map(({ id }) => id);
  expect(ids('2026-05-10', 'all')).toEqual(['demo-alarm']);
  expect(ids('2026-05-09', 'operation')).toEqual(['demo-close', 'demo-open']);
  expect(ids('2026-05-08', 'alarm')).toEqual(['demo-door-alarm']);
});
