/*
 * Checks the overlap rules against a fixed current time, Sunday 8 March 2026 at 14:30, so that the
 * results don't depend on the day of the run. The helpers build timings as the form holds them,
 * with the duration as text in hours, while the saved rules hold seconds.
 */
import { expect, it } from 'vitest';
import { findOverlappingRule, overlapsItself, type ScheduleTiming } from './scheduleOverlap';

const at = (month: number, day: number, hour: number, minute = 0) => ({ year: 2026, month, day, hour, minute });
/** A Sunday. */
const now = at(3, 8, 14, 30);
/**
 * The date in `startTime` is a filler: for a weekly timing the weekdays decide the day, and just
 * the hour and minute are read.
 */
const weekly = (weekdays: ScheduleTiming['weekdays'], hour: number, duration: string): ScheduleTiming => ({
  isRepeated: true,
  weekdays,
  startTime: at(3, 8, hour),
  duration,
});
const once = (startTime: ReturnType<typeof at>, duration: string): ScheduleTiming => ({ weekdays: [], startTime, duration });
const untilFull = (timing: ScheduleTiming): ScheduleTiming => ({ ...timing, stopWhenFull: true, duration: '' });

/**
 * Runs from Sunday 22:00 to Monday 02:00, across the point where the counted week starts again.
 */
const sundayNight = { ruleType: 2, repeatDays: '7', startTime: '22:00:00', duration: 4 * 3600, status: 1 };
const mondayMorning = { ruleType: 1, startTime: '2026-03-09 01:00:00', duration: 3600, status: 1 };

it.each<[string, ScheduleTiming, object, boolean]>([
  ['the night over the end of the week', weekly(['mon'], 1, '1'), sundayNight, true],
  ['a charge that begins as the other ends', weekly(['mon'], 2, '1'), sundayNight, false],
  ['a charge that ends as the other begins', weekly(['sun'], 20, '2'), sundayNight, false],
  ['a long charge around a short one', weekly(['sat'], 12, '48'), sundayNight, true],
  ['another weekday', weekly(['tue'], 22, '4'), sundayNight, false],
  ['a date that falls on the weekday', once(at(3, 15, 23), '1'), sundayNight, true],
  ['a rule that is switched off', once(at(3, 15, 23), '1'), { ...sundayNight, status: 0 }, false],
  ['the same date', once(at(3, 9, 0, 30), '1'), mondayMorning, true],
  ['the same hour a week later', once(at(3, 16, 1), '1'), mondayMorning, false],
  ['a date that has passed', weekly(['sat'], 1, '1'), { ...mondayMorning, startTime: '2026-03-07 01:00:00' }, false],
  ['the same start until full', untilFull(weekly(['sun'], 22, '')), { ...sundayNight, isFullStop: 1, duration: null }, true],
  ['a start after one that ends when full', untilFull(weekly(['sun'], 23, '')), { ...sundayNight, isFullStop: 1, duration: null }, false],
])('finds the rule that charges at the same time: %s', (_name, timing, rule, isFound) => {
  // `toBe` compares identity, so the very rule object that was passed in must come back.
  expect(findOverlappingRule(timing, [rule], now)).toBe(isFound ? rule : undefined);
});

it('finds a rule whose charges run into each other', () => {
  // From 8:00, 25 hours last until 9:00 the next day, an hour into the next charge; 24 hours end
  // just as it begins. Sunday and Monday show the same across the week's end, and a single weekday
  // has no second charge to meet.
  expect(
    [weekly(['mon', 'tue'], 8, '25'), weekly(['sun', 'mon'], 8, '25'), weekly(['mon', 'tue'], 8, '24'), weekly(['mon'], 8, '48')].map(overlapsItself),
  ).toEqual([true, true, false, false]);
});
