/*
 * Creates a site's charges and finds the one that runs at a given time, from which its power
 * follows. createSessions adds them in order of start, and findSession depends on that order
 * because it halves the list at each step.
 */
import { formatDayKeyFromTs, parseYMD, shiftDayKey, zonedTimeToUtcMs } from '../src/lib/siteTime';
import { noise } from './random';

export type ChargingSession = { id: string; start: number; end: number; amperes: number; isAbnormal: boolean };

const MINUTE = 60_000;
export const VOLTAGE = 230;

const findSession = (sessions: readonly ChargingSession[], time: number): ChargingSession | null => {
  // Ends with low at the first session that starts after the time, so only the one before it can
  // be running. If there is none, the result is null.
  let low = 0;
  let high = sessions.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (sessions[middle]!.start <= time) low = middle + 1;
    else high = middle;
  }
  const latest = sessions[low - 1];
  return latest && latest.end > time ? latest : null;
};

export const getRunningSession = (sessions: readonly ChargingSession[]) => findSession(sessions, Date.now());

/** In kW. */
export function getChargingPower(sessions: readonly ChargingSession[], time: number): number {
  return ((findSession(sessions, time)?.amperes ?? 0) * VOLTAGE) / 1000;
}

/** The car is charged after half past ten on Mondays, Wednesdays and Fridays; so it was, and so it will be next month. */
export function createSessions(since: number, zone: string): ChargingSession[] {
  const sessions: ChargingSession[] = [];
  const last = Date.now() + 30 * 24 * 60 * MINUTE;
  for (let key = formatDayKeyFromTs(since, zone); ; key = shiftDayKey(key, 1)) {
    const day = parseYMD(key)!;
    const start = zonedTimeToUtcMs({ ...day, hour: 22, minute: 30 }, zone);
    if (start > last) return sessions;
    // The date is read as UTC on both sides, so the server's own time zone can't shift the
    // weekday.
    if (![1, 3, 5].includes(new Date(Date.UTC(day.year, day.month - 1, day.day)).getUTCDay())) continue;
    const isAbnormal = noise(`fault ${key}`) < 0.05;
    // A noise value of 0.5 gives 70 + 65 = 135 minutes.
    const minutes = isAbnormal ? 12 : 70 + Math.floor(noise(`charge ${key}`) * 130);
    sessions.push({ id: key.replaceAll('-', ''), start, end: start + minutes * MINUTE, amperes: 32, isAbnormal });
  }
}
