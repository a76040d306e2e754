import { toStartEnd, type Period, type TimeRange, type Zone } from '@/lib/siteTime';
import { twoDigits } from '@/lib/text';

/** Chosen keys of the period, such as "2026-07" for a month. */
export type Selection = { start: string | null; end: string | null };

export type StatsTimeRange = TimeRange & { start: string; end?: string };

const NOTHING: Selection = { start: null, end: null };
const keyLengths = { hour: 10, day: 10, month: 7, year: 4 } as const;

const toMs = (dayKey: string) => Date.parse(`${dayKey}T00:00:00Z`);
const toDayKey = (ms: number) => new Date(ms).toISOString().slice(0, 10);
const DAY = 86_400_000;

/** The key of the period that holds a day, month or year; null for what is none. */
export function readKey(period: Period, key: string | null | undefined): string | null {
  const match = /^(\d{4})(?:-(\d{2})(?:-(\d{2}))?)?$/.exec(key?.trim() ?? '');
  if (!match) return null;
  const [, year, month = '01', day = '01'] = match;
  const isReal = toDayKey(Date.UTC(Number(year), Number(month) - 1, Number(day))) === `${year}-${month}-${day}`;
  return isReal ? `${year}-${month}-${day}`.slice(0, keyLengths[period]) : null;
}

/** A range within one day, month or year is that one. */
export function readSelection(period: Period, value: { start?: string | null; end?: string | null }): Selection {
  const [start, end] = [readKey(period, value.start), readKey(period, value.end)];
  return { start, end: end === start ? null : end };
}

export const formatSelection = ({ start, end }: Selection, nothing: string) => (start && end ? `${start} ~ ${end}` : (start ?? nothing));

export function isChosen(period: Period, { start, end }: Selection, key: string): boolean {
  if (!start) return false;
  return end && period !== 'hour' ? key >= start && key <= end : key === start;
}

type RangeRules = { singleSelection: boolean; /** Null: any length. */ maxRangeDays: number | null };

const isTooLong = (period: Period, start: string, end: string, { maxRangeDays }: RangeRules) =>
  period === 'day' && maxRangeDays !== null && (toMs(end) - toMs(start)) / DAY > maxRangeDays;

/** The selection after a tap; null when the range would be too long. */
export function tapKey(period: Period, selection: Selection, key: string, rules: RangeRules): Selection | null {
  const { start, end } = selection;
  const isSingle = period === 'month' && rules.singleSelection;
  if (!isSingle && (key === start || (key === end && period !== 'hour'))) return NOTHING;
  if (isSingle || period === 'hour' || !start || end) return { start: key, end: null };
  const [from, to] = key < start ? [key, start] : [start, key];
  return isTooLong(period, from, to, rules) ? null : { start: from, end: to };
}

type Answer = StatsTimeRange | 'nothingChosen' | 'tooLong' | 'future';

/** What is handed to the caller, or why nothing is. `today` is null where future days may be chosen. */
export function confirmSelection(period: Period, selection: Selection, rules: RangeRules, today: string | null, zone: Zone): Answer {
  const { start } = selection;
  if (!start) return 'nothingChosen';
  if (today && (period === 'hour' || period === 'day') && start > today) return 'future';
  const end = period === 'hour' || (period === 'month' && rules.singleSelection) ? null : selection.end;
  if (end && isTooLong(period, start, end, rules)) return 'tooLong';
  return toStatsTimeRange(period, start, end, zone);
}

export function toStatsTimeRange(period: Period, start: string, end: string | null, zone: Zone): StatsTimeRange {
  return { start, ...(end && { end }), ...toStartEnd(period, start, end, zone) };
}

export function shiftMonth(monthKey: string, months: number): string {
  const [year, month] = monthKey.split('-').map(Number) as [number, number];
  return toDayKey(Date.UTC(year, month - 1 + months, 1)).slice(0, 7);
}

/** Six weeks from Sunday on; null for the days of the neighbouring months. */
export function getMonthGrid(monthKey: string): (string | null)[] {
  const first = toMs(`${monthKey}-01`);
  const weekday = new Date(first).getUTCDay();
  return Array.from({ length: 42 }, (_, index) => {
    const key = toDayKey(first + (index - weekday) * DAY);
    return key.startsWith(monthKey) ? key : null;
  });
}

export const getMonths = (year: string) => Array.from({ length: 12 }, (_, index) => `${year}-${twoDigits(index + 1)}`);
export const getYears = (year: string) => Array.from({ length: 12 }, (_, index) => String(Number(year) - 5 + index));
