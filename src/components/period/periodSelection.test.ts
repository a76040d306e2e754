/*
 * Checks the functions of periodSelection: taps, reading, confirming, grids and marks. Taps are
 * replayed in a series, since each result of tapKey is the selection for the next tap. Today and
 * the time zone are passed in as fixed values, so the results depend neither on the clock nor on
 * the machine's zone.
 */
import { describe, expect, it } from 'vitest';
import type { Period } from '@/lib/siteTime';
import { confirmSelection, formatSelection, getMonthGrid, getMonths, getYears, isChosen, readSelection, shiftMonth, tapKey } from './periodSelection';

/**
 * Six days between first and last allow seven in all: 28 July to 3 August passes, 4 August is
 * refused.
 */
const week = { singleSelection: false, maxRangeDays: 6 };
const none = { start: null, end: null };

/** The choice after a series of taps, as "start end"; "refused" when the last one was. */
function tapAll(period: Period, keys: string[], rules = week) {
  // Typed after tapKey's parameter, because the type of `none` allows nothing but null.
  let selection = none as Parameters<typeof tapKey>[1];
  for (const key of keys) {
    const next = tapKey(period, selection, key, rules);
    // The series ends at the first refusal; later keys are not tried.
    if (!next) return 'refused';
    selection = next;
  }
  return [selection.start, selection.end].filter(Boolean).join(' ');
}

describe('taps', () => {
  // Third taps show two outcomes: on the end of a finished range they clear it, inside it they
  // start a new choice. Ranges of months and years ignore the limit of days, and a single month
  // stays chosen when tapped again.
  it.each<[Period, string[], string, typeof week | { singleSelection: boolean; maxRangeDays: null }]>([
    ['hour', ['2026-07-01', '2026-07-03'], '2026-07-03', week],
    ['hour', ['2026-07-01', '2026-07-01'], '', week],
    ['day', ['2026-07-28', '2026-08-03'], '2026-07-28 2026-08-03', week],
    ['day', ['2026-08-03', '2026-07-28'], '2026-07-28 2026-08-03', week],
    ['day', ['2026-07-28', '2026-08-04'], 'refused', week],
    ['day', ['2026-01-01', '2026-12-31'], '2026-01-01 2026-12-31', { ...week, maxRangeDays: null }],
    ['day', ['2026-07-01', '2026-07-03', '2026-07-03'], '', week],
    ['day', ['2026-07-01', '2026-07-03', '2026-07-02'], '2026-07-02', week],
    ['month', ['2026-07', '2020-01'], '2020-01 2026-07', week],
    ['month', ['2026-07', '2026-07'], '', week],
    ['month', ['2026-07', '2026-07'], '2026-07', { ...week, singleSelection: true }],
    ['month', ['2026-07', '2026-05'], '2026-05', { ...week, singleSelection: true }],
    ['year', ['2026', '2019'], '2019 2026', week],
  ])('%s %j', (period, keys, expected, rules) => {
    // The cast only satisfies the compiler; a null limit still reaches tapKey and means any
    // length.
    expect(tapAll(period, keys, rules as typeof week)).toBe(expected);
  });
});

it('reads what the caller chose; what is no date is no choice', () => {
  // 30 February would roll over to 2 March, so the date no longer matches its text and is dropped.
  expect(readSelection('day', { start: '2026-07-01', end: '2026-02-30' })).toEqual({ start: '2026-07-01', end: null });
  // A missing month counts as January; a day is cut off.
  expect(readSelection('month', { start: '2026', end: '2026-07-24' })).toEqual({ start: '2026-01', end: '2026-07' });
  // Both ends shorten to "2026", and a range within one year is that year alone.
  expect(readSelection('year', { start: '2026-07-18', end: '2026-07-24' })).toEqual({ start: '2026', end: null });
  expect(readSelection('day', { start: '' })).toEqual(none);
  // An end without a start counts as nothing chosen.
  expect(formatSelection({ start: null, end: '2026-07' }, 'Select Date')).toBe('Select Date');
});

it('hands over whole days, months and years of the site', () => {
  const confirm = (period: Period, start: string | null, end: string | null = null, today: string | null = '2026-07-24') =>
    confirmSelection(period, { start, end }, week, today, 'Australia/Sydney');
  // The offset changes within this range, so start and end each need the one valid on their own
  // day.
  expect(confirm('month', '2026-03', '2026-04')).toEqual({
    start: '2026-03',
    end: '2026-04',
    // Summer time ends on 5 April.
    startTime: Date.parse('2026-03-01T00:00:00+11:00'),
    endTime: Date.parse('2026-04-30T23:59:59.999+10:00'),
    timeRangeType: 3,
  });
  // A daily curve covers one day, so a second one is dropped, not refused.
  expect(confirm('hour', '2026-07-24', '2026-07-25')).not.toHaveProperty('end');
  // In turn: no start, a start one day after today, and 19 days between the ends where 6 are
  // allowed.
  expect([confirm('day', null), confirm('day', '2026-07-25'), confirm('day', '2026-07-01', '2026-07-20')]).toEqual(['nothingChosen', 'future', 'tooLong']);
  // With null for today, the same future day is accepted.
  expect(confirm('day', '2026-07-25', null, null)).toMatchObject({ start: '2026-07-25', timeRangeType: 2 });
});

it('lays out months from Sunday on', () => {
  // 1 February 2026 is a Sunday, 1 August 2026 a Saturday.
  expect([getMonthGrid('2026-02').indexOf('2026-02-01'), getMonthGrid('2026-08').indexOf('2026-08-01')]).toEqual([0, 6]);
  // The grid has 42 places; those outside August are null and are filtered out.
  expect(getMonthGrid('2026-08').filter(Boolean)).toHaveLength(31);
  // Steps cross the turn of the year in both directions, and twelve months keep the month.
  expect([shiftMonth('2026-01', -1), shiftMonth('2026-12', 1), shiftMonth('2024-02', -12)]).toEqual(['2025-12', '2027-01', '2023-02']);
  // The years begin five before the given one, so it stands sixth of twelve.
  expect([getMonths('2026')[11], getYears('2024')[0], getYears('2024')[11]]).toEqual(['2026-12', '2019', '2030']);
});

it('marks a whole range, but one day only for a daily curve', () => {
  const range = { start: '2026-07-01', end: '2026-07-03' };
  expect(isChosen('day', range, '2026-07-02')).toBe(true);
  expect(isChosen('hour', range, '2026-07-02')).toBe(false);
  // Without a start nothing is marked, not even the end itself.
  expect(isChosen('day', { start: null, end: '2026-07-03' }, '2026-07-03')).toBe(false);
});
