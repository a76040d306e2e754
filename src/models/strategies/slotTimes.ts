import { clamp } from '@/lib/clamp';
import { twoDigits } from '@/lib/text';

/** Times of a schedule's slots, held as minutes from 0 to the end of the day. */
export const DAY_MINUTES = 1440;

const withinDay = (minutes: number) => clamp(minutes, 0, DAY_MINUTES);
/** A time as the service tells it: minutes, or seconds where minutes would exceed the day. */
export function normalizeBackendTimeToMinutes(time: unknown): number {
  const value = Number(time);
  if (!Number.isFinite(value) || value < 0) return 0;
  return withinDay(Math.floor(value > DAY_MINUTES ? value / 60 : value));
}

/** "06:30"; the end of the day is 24:00. */
export const formatTime = (time: unknown): string => toClock(normalizeBackendTimeToMinutes(time)).join(':');

/** Hour and minute as the wheels show them. */
export function toClock(minutes: number): [hour: string, minute: string] {
  const time = withinDay(Math.floor(minutes));
  return [twoDigits(Math.floor(time / 60)), twoDigits(time % 60)];
}

/** Minutes from "06:30" or from the wheels; hour 24 is the end of the day, whatever the minute. */
export function toMinutes(clock: string): number {
  const [hour, minute] = (clock || '00:00').split(':').map((part) => Number(part || 0));
  if (!Number.isFinite(hour) || !Number.isFinite(minute ?? 0)) return 0;
  const hours = clamp(hour!, 0, 24);
  return hours === 24 ? DAY_MINUTES : hours * 60 + clamp(minute ?? 0, 0, 59);
}
