import { toText } from '@/lib/text';

const MONDAY = 1;
const SUNDAY = 7;

const isWeekday = (day: number) => Number.isInteger(day) && day >= MONDAY && day <= SUNDAY;

/** "1,3,5" as numbers, Monday 1 to Sunday 7; the service may call Sunday 0. */
export function parseCycleDay(text: unknown): number[] {
  const days = toText(text);
  if (!days) return [];
  return days
    .split(',')
    .map((day) => Number(day.trim()) || (Number(day.trim()) === 0 ? SUNDAY : NaN))
    .filter(isWeekday);
}

/** The days as the service stores them, in the order of the list. */
export const formatCycleDay = (days: number[]): string => [...new Set(days)].filter(isWeekday).join(',');
