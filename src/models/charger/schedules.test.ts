/*
 * Checks how a charging rule travels from the editor's values to a request, and from a stored rule
 * back to a list row or the editor. Times stay plain calendar parts throughout, and most tests
 * pass a fixed `now` so that results don't depend on the day they run. Only the site clock test
 * replaces the system time, and `afterEach` restores it.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { buildScheduledDateTime, getScheduledDatePartMinimums, getScheduledNowParts } from './scheduleTimes';
import {
  buildChargingScheduleRequest,
  getChargingScheduleValidationError,
  getScheduledEnd,
  getScheduleTimeLabel,
  normalizeChargingDurationInput,
  toChargingSchedule,
  toScheduledRuleInitialValues,
  type ChargingScheduleInput,
} from './schedules';

const at = (year: number, month: number, day: number, hour: number, minute: number) => ({ year, month, day, hour, minute });
const now = at(2026, 3, 8, 14, 30);

/**
 * Valid as it stands, starting exactly at `now`; the tests below spread their changes over it.
 */
const once: ChargingScheduleInput = {
  deviceId: 'c1',
  isRepeated: false,
  weekdays: [],
  startTime: at(2026, 3, 8, 14, 30),
  stopWhenFull: false,
  durationHours: '1.5',
  chargingCurrent: 15.6,
};

// The checks run in a fixed order, so a rule that lacks both weekday and start reports the
// weekday. A repeating rule skips the expiry check, since its date isn't sent. Expiry compares
// padded texts with the year first, which is why 23:59 on 31 December 2025 counts as earlier than
// 14:30 in March 2026.
it.each<[string, object, string | null]>([
  ['the current minute', {}, null],
  ['a minute ago', { startTime: at(2026, 3, 8, 14, 29) }, 'start_time_expired'],
  ['the last minute of the year before', { startTime: at(2025, 12, 31, 23, 59) }, 'start_time_expired'],
  ['an earlier hour of every Monday', { isRepeated: true, weekdays: ['mon'], startTime: at(2026, 3, 8, 2, 0) }, null],
  ['no weekday and no start', { isRepeated: true, startTime: null }, 'weekday_required'],
  ['no start', { startTime: null }, 'start_time_required'],
  ['48 hours', { durationHours: '48' }, null],
  ['48.5 hours', { durationHours: '48.5' }, 'duration_out_of_range'],
  ['no hours', { durationHours: '' }, 'duration_out_of_range'],
  ['a lone point', { durationHours: '.' }, 'duration_out_of_range'],
  ['no hours, until full', { durationHours: '', stopWhenFull: true }, null],
])('checks a rule with %s', (_name, change, expected) => {
  expect(getChargingScheduleValidationError({ ...once, ...change }, now)).toBe(expected);
});

it('sends the clock time of the site as it was chosen, also one that daylight saving skips elsewhere', () => {
  // 02:05 doesn't exist in New York on this date, yet it is kept, because the parts are formatted
  // without passing through a `Date`. The 1.5 hours become 5400 seconds and 15.6 rounds to 16.
  expect(buildChargingScheduleRequest({ ...once, startTime: at(2026, 3, 8, 2, 5) })).toEqual({
    deviceId: 'c1',
    ruleType: 1,
    startTime: '2026-03-08 02:05:00',
    isFullStop: 0,
    duration: 5400,
    currentLimit: 16,
  });
  // Weekdays are numbered from Monday as 1 and sorted, so sun, mon, wed gives 1,3,7. Stopping when
  // full wins over the typed 5 hours, and `duration` is null.
  expect(buildChargingScheduleRequest({ ...once, isRepeated: true, weekdays: ['sun', 'mon', 'wed'], stopWhenFull: true, durationHours: '5' })).toMatchObject({
    ruleType: 2,
    startTime: '14:30:00',
    repeatDays: '1,3,7',
    isFullStop: 1,
    duration: null,
  });
  expect(() => buildChargingScheduleRequest({ ...once, durationHours: '0' })).toThrow('between 0 and 48 hours');
});

// Only a rule that ends with a full battery gets a start clock; the others show their range.
// Without a readable start the label falls back to the range, here "-".
it.each([
  [{ isFullStop: 1, startTime: '2026-03-07 22:30:00', timeRange: '22:30 - 23:30' }, '>22:30'],
  [{ isFullStop: 0, startTime: '2026-03-07 22:30:00', timeRange: '22:30 - 23:30' }, '22:30 - 23:30'],
  [{ isFullStop: 1, startTime: ' 8:5 ' }, '>08:05'],
  [{ isFullStop: 1, startTime: null }, '-'],
])('labels the time of %o', (rule, expected) => {
  expect(getScheduleTimeLabel(toChargingSchedule(rule), (_key, { time }) => `>${time}`)).toBe(expected);
});

it('shows what the service says of a rule', () => {
  expect(toChargingSchedule({ id: 4, repeatDaysDisplay: 'Mon', crossDay: 1, status: 1 })).toMatchObject({
    id: '4',
    weekday: 'Mon',
    repeat: '-',
    crossDay: 1,
    enabled: true,
  });
  // Only a finite number above 0 counts as crossing days; the text "1" is dropped too.
  expect([0, -1, '1', null].map((crossDay) => toChargingSchedule({ crossDay }).crossDay)).toEqual(Array(4).fill(undefined));
});

// 30 February is clamped to the 28th and seconds are dropped. A clock time alone takes its date
// from `now`, while hour 25 or month 13 discards the whole text in favour of `now`.
it.each([
  ['2026-3-7 8:05', at(2026, 3, 7, 8, 5)],
  ['2026-02-30 08:05:59', at(2026, 2, 28, 8, 5)],
  ['22:30:15', at(2026, 3, 8, 22, 30)],
  ['25:00', now],
  ['2026-13-01 08:00', now],
  ['soon', now],
  [null, now],
])('edits the start %s', (startTime, expected) => {
  expect(toScheduledRuleInitialValues({ startTime }, now).startTime).toEqual(expected);
});

// Seconds are divided by 36, rounded, then divided by 100: 4000 gives 111.1, then 111, then 1.11.
it.each([
  [7200, '2'],
  [5400, '1.5'],
  [4000, '1.11'],
  ['3600', '1'],
  [0, ''],
  [undefined, ''],
])('edits %o seconds as "%s" hours', (duration, expected) => {
  expect(toScheduledRuleInitialValues({ duration }, now).duration).toBe(expected);
});

it('edits only days and currents that exist', () => {
  // The entries 9, x and the empty one find no weekday and vanish. The 60 seconds are ignored
  // because the rule stops when full, and 40 is capped at 32.
  expect(toScheduledRuleInitialValues({ ruleType: 2, repeatDays: '1 , 3, 9,,x', isFullStop: 1, duration: 60, currentLimit: 40 }, now)).toMatchObject({
    isRepeated: true,
    weekdays: ['mon', 'wed'],
    stopWhenFull: true,
    duration: '',
    chargingCurrent: 32,
  });
  // A low current is raised to 6, but an unreadable one stays undefined so that the user has to
  // choose.
  expect([3, null, 'abc'].map((currentLimit) => toScheduledRuleInitialValues({ currentLimit }, now).chargingCurrent)).toEqual([6, undefined, undefined]);
});

// Only the first comma becomes a point, so "1,2,3" turns into "1.2,3" and is cut after one
// decimal. The trailing point of "12." stays, or a decimal could not be typed. Text that doesn't
// start with a digit or point yields nothing.
it.each([
  ['12,5', '12.5'],
  ['1.25', '1.2'],
  ['1,2,3', '1.2'],
  ['12.', '12.'],
  ['-1', ''],
  [' 1', ''],
])('cleans the typed hours "%s"', (typed, expected) => {
  expect(normalizeChargingDurationInput(typed)).toBe(expected);
});

afterEach(() => void vi.useRealTimers());

// The first two instants are a minute apart, across New York's jump from 01:59 to 03:00. Spaces
// around the zone name are trimmed, and midnight must read as hour 0 of the new year.
it.each([
  ['2026-03-08T06:59:00Z', 'America/New_York', at(2026, 3, 8, 1, 59)],
  ['2026-03-08T07:00:00Z', ' America/New_York ', at(2026, 3, 8, 3, 0)],
  ['2026-12-31T16:00:00Z', 'Asia/Shanghai', at(2027, 1, 1, 0, 0)],
])('reads the clock of a site at %s', (instant, zone, expected) => {
  vi.useFakeTimers({ now: Date.parse(instant) });
  expect(getScheduledNowParts(zone)).toEqual(expected);
});

it('offers no time that has passed', () => {
  // A wheel starts at the current value only while all larger parts equal now's. Hour 15 is past
  // 14, so minutes begin at 0.
  expect(getScheduledDatePartMinimums(at(2026, 5, 20, 14, 30), at(2026, 5, 20, 15, 0))).toEqual({ month: 5, day: 20, hour: 14, minute: 0 });
  expect(getScheduledDatePartMinimums(at(2026, 5, 20, 14, 30), at(2026, 6, 20, 14, 0))).toEqual({ month: 5, day: 1, hour: 0, minute: 0 });
  expect(getScheduledDatePartMinimums(at(2026, 5, 20, 14, 30), at(2026, 5, 21, 14, 0))).toEqual({ month: 5, day: 20, hour: 0, minute: 0 });
  expect([buildScheduledDateTime(at(2026, 4, 31, 0, 0)).day, buildScheduledDateTime(at(2028, 2, 31, 0, 0)).day]).toEqual([30, 29]);
});

it('tells the end of a charge', () => {
  // 22:00 is minute 1320; 210 more make 1530, which is 01:30 after one midnight.
  expect(getScheduledEnd(at(2026, 3, 8, 22, 0), '3.5')).toEqual({ hour: 1, minute: 30, crossDay: 1 });
  expect(getScheduledEnd(at(2026, 3, 8, 8, 15), '0.1')).toEqual({ hour: 8, minute: 21, crossDay: 0 });
  expect(getScheduledEnd(at(2026, 3, 8, 8, 0), '49')).toBeNull();
});
