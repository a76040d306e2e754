import { getPartsInTimeZone, type Zone } from '@/lib/siteTime';
import { twoDigits } from '@/lib/text';

/** A reading of the site's clock. It names no zone, so no phone's daylight saving can shift it. */
export type ScheduledDateTimeParts = { year: number; month: number; day: number; hour: number; minute: number };

export const formatScheduledTimePart = twoDigits;

// Day 0 of the next month is the last day of this one.
export const getScheduledDaysInMonth = (year: number, month: number) => new Date(Date.UTC(year, month, 0)).getUTCDate();

export const clampScheduledDay = (year: number, month: number, day: number) => Math.min(Math.max(1, day), getScheduledDaysInMonth(year, month));

/** The chosen parts as a date that exists: 31 April becomes the 30th. */
export const buildScheduledDateTime = (parts: ScheduledDateTimeParts): ScheduledDateTimeParts => ({
  ...parts,
  day: clampScheduledDay(parts.year, parts.month, parts.day),
});

/** What the site's clock shows now; the phone's when the zone is unknown. */
export function getScheduledNowParts(timeZone?: Zone): ScheduledDateTimeParts {
  const { year, month, day, hour, minute } = getPartsInTimeZone(Date.now(), timeZone?.trim());
  return { year, month, day, hour, minute };
}

const order = ['year', 'month', 'day', 'hour', 'minute'] as const;

/** A time, or now when it has passed. */
export function notBefore(now: ScheduledDateTimeParts, time: ScheduledDateTimeParts): ScheduledDateTimeParts {
  const part = order.find((name) => time[name] !== now[name]);
  return part !== undefined && time[part] < now[part] ? now : time;
}

export const getScheduledYearRange = (start: number) => ({ start, end: start + 5 });

/** Where the wheels of a single start begin, so that they offer no time that has passed. */
export function getScheduledDatePartMinimums(now: ScheduledDateTimeParts, chosen: ScheduledDateTimeParts) {
  const isYear = chosen.year === now.year;
  const isMonth = isYear && chosen.month === now.month;
  const isDay = isMonth && chosen.day === now.day;
  const isHour = isDay && chosen.hour === now.hour;
  return { month: isYear ? now.month : 1, day: isMonth ? now.day : 1, hour: isDay ? now.hour : 0, minute: isHour ? now.minute : 0 };
}
