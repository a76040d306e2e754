import {
  SCHEDULE_WEEKDAYS,
  toChargingSchedule,
  toScheduledRuleInitialValues,
  type ChargingScheduleRule,
  type ScheduledRuleFormValues,
} from '@/models/charger/schedules';
import { getScheduledNowParts, type ScheduledDateTimeParts } from '@/models/charger/scheduleTimes';

const DAY = 24 * 60;
const WEEK = 7 * DAY;

/** What decides when a rule charges. */
export type ScheduleTiming = Pick<ScheduledRuleFormValues, 'isRepeated' | 'weekdays' | 'startTime' | 'stopWhenFull' | 'duration'>;

/** In minutes: a weekly charge counts from Monday's midnight, any other from one long ago. */
type Charge = { start: number; length: number; isWeekly: boolean };

// The first of January 1970 was a Thursday.
const toMinute = ({ year, month, day, hour, minute }: ScheduledDateTimeParts) => (Date.UTC(year, month - 1, day) / 86_400_000 + 3) * DAY + hour * 60 + minute;

function getCharges({ isRepeated, weekdays, startTime, stopWhenFull, duration }: ScheduleTiming): Charge[] {
  if (!startTime) return [];
  // Nobody knows when the battery will be full: only the first minute is certain.
  const length = stopWhenFull ? 1 : Math.max(1, Math.round(Number(duration) * 60));
  if (!isRepeated) return [{ start: toMinute(startTime), length, isWeekly: false }];
  return weekdays.map((day) => ({ start: SCHEDULE_WEEKDAYS.indexOf(day) * DAY + startTime.hour * 60 + startTime.minute, length, isWeekly: true }));
}

function meet(one: Charge, other: Charge): boolean {
  const later = other.start - one.start;
  if (!one.isWeekly && !other.isWeekly) return later < one.length && -later < other.length;
  const ahead = ((later % WEEK) + WEEK) % WEEK;
  return ahead < one.length || WEEK - ahead < other.length;
}

/** A charge that isn't over when the same rule begins the next one. */
export const overlapsItself = (timing: ScheduleTiming) => getCharges(timing).some((one, index, all) => all.slice(index + 1).some((other) => meet(one, other)));

/** The rule that charges at the same time, among those that are switched on. */
export function findOverlappingRule(timing: ScheduleTiming, others: readonly ChargingScheduleRule[], now = getScheduledNowParts()) {
  const isComing = ({ start, length, isWeekly }: Charge) => isWeekly || start + length > toMinute(now);
  const charges = getCharges(timing);
  return others.find(
    (rule) =>
      toChargingSchedule(rule).enabled &&
      getCharges(toScheduledRuleInitialValues(rule, now))
        .filter(isComing)
        .some((other) => charges.some((one) => meet(one, other))),
  );
}
