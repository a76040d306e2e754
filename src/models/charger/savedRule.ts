import i18n from '@/i18n';
import { twoDigits } from '@/lib/text';
import {
  getChargingRuleId,
  getScheduledEnd,
  toScheduledRuleInitialValues,
  type ChargingScheduleRequest,
  type ChargingScheduleRule,
  type ScheduleWeekday,
} from './schedules';

const days: Record<ScheduleWeekday, string> = {
  mon: 'monday',
  tue: 'tuesday',
  wed: 'wednesday',
  thu: 'thursday',
  fri: 'friday',
  sat: 'saturday',
  sun: 'sunday',
};

const say = (key: string) => i18n.t(`device-v2.chargingPileSchedules.${key}`);

export const getWeekdayName = (day: ScheduleWeekday) => say(`days.${days[day]}`);

/** The service words its rules itself; until it has, the app does. */
function describe(rule: ChargingScheduleRequest): ChargingScheduleRule {
  const { isRepeated, weekdays, startTime } = toScheduledRuleInitialValues(rule);
  const end = rule.duration === null ? null : getScheduledEnd(startTime!, String(rule.duration / 3600));
  const times = [startTime!, ...(end ? [end] : [])].map(({ hour, minute }) => `${twoDigits(hour)}:${twoDigits(minute)}`);
  return {
    ...rule,
    repeatDaysDisplay: isRepeated ? weekdays.map(getWeekdayName).join(', ') : rule.startTime.split(' ')[0],
    repeatDisplay: say(isRepeated ? 'repeat' : 'once'),
    timeRange: times.join(' - '),
    crossDay: end?.crossDay,
  };
}

/** The list once a rule was saved. A new one is on, and has no id before the service has told it. */
export function withSavedRule(rules: ChargingScheduleRule[], scheduleId: string | null, saved: ChargingScheduleRequest): ChargingScheduleRule[] {
  const described = describe(saved);
  if (scheduleId === null) return [...rules, { ...described, status: 1 }];
  return rules.map((rule) => (getChargingRuleId(rule) === scheduleId ? { ...rule, ...described } : rule));
}
