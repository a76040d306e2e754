import { toText, twoDigits } from './text';

/** Periods, calendar keys and instants in the time zone of a site. */

export type Period = 'hour' | 'day' | 'month' | 'year';
export type Zone = string | null | undefined;

export type TimeRange = {
  startTime: number;
  endTime: number;
  /** 1 hourly points of a day, 2 days, 3 months, 4 years. */
  timeRangeType: 1 | 2 | 3 | 4;
};

type WallTime = { year: number; month: number; day: number; hour?: number; minute?: number; second?: number; millisecond?: number };

const QUARTER_HOUR = 15 * 60 * 1000;
const OFFSETS_KEPT = 20_000;

const formatters = new Map<string, Intl.DateTimeFormat | null>();
/** Zones change their offset on quarter hours only, so one look-up serves the whole quarter. */
const offsets = new Map<string, number>();

function getFormatter(zone: string): Intl.DateTimeFormat | null {
  const known = formatters.get(zone);
  if (known !== undefined) return known;
  let formatter: Intl.DateTimeFormat | null = null;
  try {
    formatter = new Intl.DateTimeFormat('en-US', {
      timeZone: zone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    });
    formatter.format(0);
  } catch {
    formatter = null;
  }
  formatters.set(zone, formatter);
  return formatter;
}

function isValidTimeZone(zone: Zone): zone is string {
  return Boolean(zone) && getFormatter(zone as string) !== null;
}

export function getTimeZoneOffsetMs(instant: number, zone: string): number {
  const quarter = Math.floor(instant / QUARTER_HOUR);
  const key = `${zone} ${quarter}`;
  const known = offsets.get(key);
  if (known !== undefined) return known;

  const atQuarter = quarter * QUARTER_HOUR;
  const read: Record<string, number> = {};
  for (const { type, value } of getFormatter(zone)!.formatToParts(atQuarter)) read[type] = Number(value);
  // Some engines print midnight as 24.
  const reading = Date.UTC(read.year!, read.month! - 1, read.day!, read.hour! % 24, read.minute!, read.second!);
  const offset = reading - atQuarter;
  if (offsets.size >= OFFSETS_KEPT) offsets.clear();
  offsets.set(key, offset);
  return offset;
}

/** The calendar reading of an instant in the zone, or in the phone's own when the zone is unknown. */
export function getPartsInTimeZone(instant: number, zone: Zone): Required<WallTime> {
  const date = new Date(instant);
  if (!isValidTimeZone(zone)) {
    return {
      year: date.getFullYear(),
      month: date.getMonth() + 1,
      day: date.getDate(),
      hour: date.getHours(),
      minute: date.getMinutes(),
      second: date.getSeconds(),
      millisecond: date.getMilliseconds(),
    };
  }
  const shifted = new Date(instant + getTimeZoneOffsetMs(instant, zone));
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
    second: shifted.getUTCSeconds(),
    millisecond: shifted.getUTCMilliseconds(),
  };
}

/** A skipped wall time moves by the length of the gap; a repeated one takes the occurrence that its first guess finds. */
export function zonedTimeToUtcMs({ year, month, day, hour = 0, minute = 0, second = 0, millisecond = 0 }: WallTime, zone: string): number {
  const guess = Date.UTC(year, month - 1, day, hour, minute, second, millisecond);
  const first = getTimeZoneOffsetMs(guess, zone);
  const again = getTimeZoneOffsetMs(guess - first, zone);
  if (again === first) return guess - first;
  const third = getTimeZoneOffsetMs(guess - again, zone);
  return guess - (third === again ? again : third);
}

const NIGHT = 3 * 3_600_000;

/** The first instant of a day. Where clocks change at midnight, that is not always 00:00. */
function getDayStart({ year, month, day }: CalendarDay, zone: Zone): number {
  if (!isValidTimeZone(zone)) return new Date(year, month - 1, day).getTime();
  const guess = zonedTimeToUtcMs({ year, month, day }, zone);
  const midnight = Date.UTC(year, month - 1, day);
  const [before, after] = [guess - NIGHT, guess + NIGHT].map((instant) => midnight - getTimeZoneOffsetMs(instant, zone)) as [number, number];
  const isOfDay = (instant: number) => formatDayKeyFromTs(instant, zone) === formatDayKeyFromTs(midnight, 'UTC');
  return [before, after].sort((a, b) => a - b).find(isOfDay) ?? guess;
}

type CalendarDay = { year: number; month: number; day: number };

const LOCAL_TIME = /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:\s+(\d{1,2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?)?$/;

/** Milliseconds, a date with its zone, or a date's text by the phone's clock; NaN for anything else. */
export function readInstant(time: unknown): number {
  if (typeof time === 'number') return time;
  const text = toText(time);
  if (text.includes('T')) return Date.parse(text);
  // The phone's engine reads no other dates, so they are made of their numbers.
  const [, year, month, day, hour = 0, minute = 0, second = 0] = LOCAL_TIME.exec(text) ?? [];
  if (year) return new Date(Number(year), Number(month) - 1, Number(day), Number(hour), Number(minute), Number(second)).getTime();
  return text ? Number(text) : NaN;
}

const toDayKey = ({ year, month, day }: CalendarDay) => `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;

export function parseYMD(key: string): CalendarDay | null {
  const match = /^\s*(\d{4})-(\d{2})-(\d{2})\s*$/.exec(key);
  return match && { year: Number(match[1]), month: Number(match[2]), day: Number(match[3]) };
}

function parseYM(key: string): { year: number; month: number } | null {
  const match = /^\s*(\d{4})-(\d{2})\s*$/.exec(key);
  return match && { year: Number(match[1]), month: Number(match[2]) };
}

function parseY(key: string): { year: number } | null {
  const match = /^\s*(\d{4})\s*$/.exec(key);
  return match && { year: Number(match[1]) };
}

/** The key of the current day, month or year. */
export function formatNowKey(period: Period, zone?: Zone): string {
  return formatDayKeyFromTs(Date.now(), zone).slice(0, period === 'year' ? 4 : period === 'month' ? 7 : 10);
}

export function formatDayKeyFromTs(instant: number, zone?: Zone): string {
  return toDayKey(getPartsInTimeZone(instant, zone));
}

export function formatYmdHmsFromTs(instant: number, zone?: Zone): string {
  const parts = getPartsInTimeZone(instant, zone);
  return `${toDayKey(parts)} ${twoDigits(parts.hour)}:${twoDigits(parts.minute)}:${twoDigits(parts.second)}`;
}

export function shiftDayKey(key: string, days: number): string {
  const day = parseYMD(key);
  if (!day) return key;
  const moved = new Date(Date.UTC(day.year, day.month - 1, day.day + days));
  return toDayKey({ year: moved.getUTCFullYear(), month: moved.getUTCMonth() + 1, day: moved.getUTCDate() });
}

const rangeTypes = { hour: 1, day: 2, month: 3, year: 4 } as const;

/** First and last calendar day of a key; null for text that is not a key of the period. */
function daysOfKey(period: Period, key: string): { first: CalendarDay; last: CalendarDay } | null {
  if (period === 'year') {
    const read = parseY(key);
    return read && { first: { ...read, month: 1, day: 1 }, last: { ...read, month: 12, day: 31 } };
  }
  if (period === 'month') {
    const read = parseYM(key);
    // Day 0 of the next month is the last day of this one.
    return read && { first: { ...read, day: 1 }, last: { year: read.year, month: read.month + 1, day: 0 } };
  }
  const read = parseYMD(key);
  return read && { first: read, last: read };
}

export function toStartEnd(period: Period, startKey?: string | null, endKey?: string | null, zone?: Zone): TimeRange {
  const current = formatNowKey(period, zone);
  const start = startKey || current;
  const end = endKey || start;
  const { first } = daysOfKey(period, start) ?? daysOfKey(period, current)!;
  const { last } = daysOfKey(period, end) ?? daysOfKey(period, current)!;
  return {
    startTime: getDayStart(first, zone),
    endTime: getDayStart({ ...last, day: last.day + 1 }, zone) - 1,
    timeRangeType: rangeTypes[period],
  };
}

/** The key under which a chart point of the period is filed and labelled. */
export function formatPeriodKey(period: Period, value: number | string, zone?: Zone): string {
  if (typeof value === 'number') {
    const stamp = formatYmdHmsFromTs(value, zone);
    return period === 'hour' ? stamp.slice(11, 16) : formatPeriodKey(period, stamp.slice(0, 10));
  }
  if (period === 'hour') {
    if (value.includes(' ')) return value.split(' ')[1]!.slice(0, 5) || value;
    return /^\d{2}:\d{2}/.test(value) ? value.slice(0, 5) : value;
  }
  return value.slice(0, period === 'day' ? 10 : period === 'month' ? 7 : 4);
}

function fillEmptyField(name: string, value: unknown): unknown {
  if (value !== null && value !== '') return value;
  const lower = name.toLowerCase();
  if (lower.includes('curve') || lower.endsWith('list')) return [];
  if (lower.includes('unit')) return '';
  return lower.endsWith('status') ? value : '-';
}

/** Fills the fields that the service left empty, so that screens can show them without tests. */
export function normalizeData<T>(value: T): T {
  if (value === null || typeof value !== 'object') return value;
  if (Array.isArray(value)) return value.map((item) => normalizeData(item)) as T;
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, fillEmptyField(name, field)])) as T;
}

/** Running sums; what is missing or no number adds nothing. */
export function accumulate(values: readonly (number | null | undefined)[]): number[] {
  let sum = 0;
  return values.map((value) => (sum += Number(value) || 0));
}
