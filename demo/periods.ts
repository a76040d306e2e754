/*
 * Cuts time ranges into calendar buckets in the site's time zone, whatever the zone of the server.
 * getBuckets walks from the start with getNext until it reaches the end. getOverviewPeriod
 * supplies a start, an end and a step for the current day, week, month or year, or for the years
 * since the site was created.
 */
import { formatDayKeyFromTs, formatNowKey, getPartsInTimeZone, shiftDayKey, toStartEnd, zonedTimeToUtcMs } from '../src/lib/siteTime';
import type { Site } from './sampleSites';

const HOUR = 3_600_000;

/** 1 hours, 2 days, 3 months, 4 years. */
export type Step = 1 | 2 | 3 | 4;
export type Bucket = { from: number; to: number };

function getNext(time: number, step: Step, zone: string): number {
  if (step === 1) return time + HOUR;
  const { year, month, day } = getPartsInTimeZone(time, zone);
  // Day 32 or month 13 is passed on as it is, so this relies on zonedTimeToUtcMs rolling over.
  if (step === 2) return zonedTimeToUtcMs({ year, month, day: day + 1 }, zone);
  return zonedTimeToUtcMs(step === 3 ? { year, month: month + 1, day: 1 } : { year: year + 1, month: 1, day: 1 }, zone);
}

/** The bars of a chart: whole hours, days, months or years in the site's own time. */
export function getBuckets(start: number, end: number, step: Step, zone: string): Bucket[] {
  const buckets: Bucket[] = [];
  // The first bucket begins at start even in mid-month, and the last may reach past end. An empty
  // range gives no buckets.
  for (let from = start; from < end && buckets.length < 1000;) {
    const to = getNext(from, step, zone);
    // The end is the bucket's last millisecond, so neighbours don't overlap.
    buckets.push({ from, to: to - 1 });
    from = to;
  }
  return buckets;
}

export type Overview = 'day' | 'week' | 'month' | 'year' | 'total';
const overviews: readonly Overview[] = ['day', 'week', 'month', 'year', 'total'];

/** The current period of one of the energy overview's kinds, 1 to 5, with the step of its bars. */
export function getOverviewPeriod({ zone, createdAt }: Site, periodType: number): { name: Overview; start: number; end: number; step: Step } {
  const name = overviews[periodType - 1] ?? 'day';
  const today = formatNowKey('day', zone);
  if (name === 'day') return { name, ...toPeriod('hour', today, today, zone), step: 1 };
  if (name === 'week') {
    // Days since Monday: Wednesday gives (3 + 6) % 7 = 2, Sunday gives 6.
    const weekday = (new Date(`${today}T00:00Z`).getUTCDay() + 6) % 7;
    return { name, ...toPeriod('day', shiftDayKey(today, -weekday), shiftDayKey(today, 6 - weekday), zone), step: 2 };
  }
  if (name === 'month') return { name, ...toPeriod('month', today.slice(0, 7), undefined, zone), step: 2 };
  if (name === 'year') return { name, ...toPeriod('year', today.slice(0, 4), undefined, zone), step: 3 };
  return { name, ...toPeriod('year', formatDayKeyFromTs(createdAt, zone).slice(0, 4), today.slice(0, 4), zone), step: 4 };
}

function toPeriod(...parameters: Parameters<typeof toStartEnd>) {
  const { startTime, endTime } = toStartEnd(...parameters);
  return { start: startTime, end: endTime };
}
