import i18n from '@/i18n';
import { readNumber } from '@/lib/read';
import { toText, twoDigits } from '@/lib/text';
import { toggled } from '@/lib/toggled';
import { buildScheduledDateTime, getScheduledNowParts, type ScheduledDateTimeParts } from './scheduleTimes';

/** In the order of the service's numbers, which start with 1 for Monday. */
export const SCHEDULE_WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const;
export type ScheduleWeekday = (typeof SCHEDULE_WEEKDAYS)[number];

/** A rule as the service stores it. */
export type ChargingScheduleRule = {
  scheduleId?: unknown;
  id?: unknown;
  /** 2 repeating, else once. */
  ruleType?: unknown;
  startTime?: unknown;
  repeatDays?: unknown;
  repeatDaysDisplay?: unknown;
  timeRange?: unknown;
  crossDay?: unknown;
  repeatDisplay?: unknown;
  /** 1 when charging ends with a full battery, else after `duration` seconds. */
  isFullStop?: unknown;
  duration?: unknown;
  currentLimit?: unknown;
  /** 1 enabled. */
  status?: unknown;
};

export const getChargingRuleId = ({ scheduleId, id }: ChargingScheduleRule) => toText(scheduleId ?? id);

export type ChargingScheduleRequest = {
  deviceId: string;
  ruleType: 1 | 2;
  startTime: string;
  repeatDays?: string;
  isFullStop: 0 | 1;
  duration: number | null;
  currentLimit: number;
};

export type ChargingScheduleInput = {
  deviceId: string;
  isRepeated: boolean;
  weekdays: readonly ScheduleWeekday[];
  startTime: ScheduledDateTimeParts;
  stopWhenFull: boolean;
  /** As typed. */
  durationHours: string;
  chargingCurrent: number;
};

type CheckedInput = Pick<ChargingScheduleInput, 'isRepeated' | 'weekdays' | 'stopWhenFull' | 'durationHours'> & { startTime?: ScheduledDateTimeParts | null };

export type ChargingScheduleError = 'weekday_required' | 'start_time_required' | 'duration_out_of_range' | 'start_time_expired';

const MAX_HOURS = 48;

function readDurationHours(text: string): number | null {
  const hours = Number(text);
  return hours > 0 && hours <= MAX_HOURS ? hours : null;
}

/** When a charge of so many hours, as typed, ends, and how many days later; null while they can't be read. */
export function getScheduledEnd({ hour, minute }: ScheduledDateTimeParts, durationHours: string) {
  const hours = readDurationHours(durationHours);
  if (hours === null) return null;
  const end = hour * 60 + minute + Math.round(hours * 60);
  return { hour: Math.floor(end / 60) % 24, minute: end % 60, crossDay: Math.floor(end / 1440) };
}

const formatScheduleTime = ({ hour, minute }: ScheduledDateTimeParts) => `${twoDigits(hour)}:${twoDigits(minute)}:00`;

/** Texts of this form also compare in the order of their times. */
const formatScheduleDateTime = (time: ScheduledDateTimeParts) =>
  `${String(time.year).padStart(4, '0')}-${twoDigits(time.month)}-${twoDigits(time.day)} ${formatScheduleTime(time)}`;

/** What keeps a rule from being saved. */
export function getChargingScheduleValidationError(input: CheckedInput, now = getScheduledNowParts()): ChargingScheduleError | null {
  if (input.isRepeated && input.weekdays.length === 0) return 'weekday_required';
  if (!input.startTime) return 'start_time_required';
  if (!input.stopWhenFull && readDurationHours(input.durationHours) === null) return 'duration_out_of_range';
  if (!input.isRepeated && formatScheduleDateTime(input.startTime) < formatScheduleDateTime(now)) return 'start_time_expired';
  return null;
}

export function buildChargingScheduleRequest(input: ChargingScheduleInput): ChargingScheduleRequest {
  const { deviceId, isRepeated, weekdays, startTime, stopWhenFull, durationHours, chargingCurrent } = input;
  const hours = readDurationHours(durationHours);
  if (!stopWhenFull && hours === null) throw new Error('Charging duration must be between 0 and 48 hours');
  const days = weekdays.map((day) => SCHEDULE_WEEKDAYS.indexOf(day) + 1).sort((a, b) => a - b);
  return {
    deviceId,
    ruleType: isRepeated ? 2 : 1,
    startTime: isRepeated ? formatScheduleTime(startTime) : formatScheduleDateTime(startTime),
    ...(isRepeated && { repeatDays: days.join(',') }),
    isFullStop: stopWhenFull ? 1 : 0,
    duration: stopWhenFull || hours === null ? null : Math.round(hours * 3600),
    currentLimit: Math.max(0, Math.round(chargingCurrent)),
  };
}

/** A rule as a row of the list. */
export type ChargingScheduleListItem = {
  id: string;
  weekday: string;
  time: string;
  /** Set for a rule that ends with a full battery: only its start is known. */
  startClock?: string;
  /** Days that the charge runs past its first. */
  crossDay?: number;
  repeat: string;
  enabled: boolean;
};

function formatScheduleStartClock(startTime: unknown): string | undefined {
  const match = /(\d{1,2}):(\d{1,2})/.exec(toText(startTime));
  return match ? `${twoDigits(Number(match[1]))}:${twoDigits(Number(match[2]))}` : undefined;
}

const isFullStopRule = ({ isFullStop }: ChargingScheduleRule) => readNumber(isFullStop) === 1;

export function toChargingSchedule(rule: ChargingScheduleRule): ChargingScheduleListItem {
  const { crossDay } = rule;
  return {
    id: getChargingRuleId(rule),
    weekday: toText(rule.repeatDaysDisplay) || '-',
    time: toText(rule.timeRange) || '-',
    startClock: isFullStopRule(rule) ? formatScheduleStartClock(rule.startTime) : undefined,
    crossDay: typeof crossDay === 'number' && Number.isFinite(crossDay) && crossDay > 0 ? crossDay : undefined,
    repeat: toText(rule.repeatDisplay) || '-',
    enabled: readNumber(rule.status) === 1,
  };
}

type TranslateTime = (key: string, values: { time: string }) => string;

export function getScheduleTimeLabel({ startClock, time }: ChargingScheduleListItem, t: TranslateTime = i18n.t): string {
  return startClock ? t('device-v2.chargingPileSchedules.startsAt', { time: startClock }) : time;
}

/** What the editor shows of a rule; undefined where the user has yet to choose. */
export type ScheduledRuleFormValues = {
  isRepeated?: boolean;
  weekdays: ScheduleWeekday[];
  startTime?: ScheduledDateTimeParts;
  stopWhenFull?: boolean;
  /** Hours. */
  duration: string;
  chargingCurrent?: number;
};

export const createScheduledRuleInitialValues = (): ScheduledRuleFormValues => ({ weekdays: [], duration: '' });

const START_TIME = /^(?:(\d{4})-(\d{1,2})-(\d{1,2})\s+)?(\d{1,2}):(\d{1,2})(?::\d{1,2})?$/;

/** A clock time alone is one of today; text that names no time is now. */
function parseScheduleStartTime(text: unknown, now: ScheduledDateTimeParts): ScheduledDateTimeParts {
  const match = START_TIME.exec(toText(text));
  if (!match) return now;
  const [hour, minute] = [Number(match[4]), Number(match[5])];
  const date = match[1] ? { year: Number(match[1]), month: Number(match[2]), day: Number(match[3]) } : now;
  if (hour > 23 || minute > 59 || date.month < 1 || date.month > 12) return now;
  return buildScheduledDateTime({ ...date, hour, minute });
}

/** Whole hours without decimals, others with two at most. */
function formatDurationHours(seconds: unknown): string {
  const value = readNumber(seconds) ?? 0;
  return value > 0 ? String(Math.round(value / 36) / 100) : '';
}

const readWeekdays = (text: unknown) =>
  toText(text)
    .split(',')
    .flatMap((day) => SCHEDULE_WEEKDAYS[Number(day) - 1] ?? []);

const MIN_CURRENT = 6;
const MAX_CURRENT = 32;

export function toScheduledRuleInitialValues(rule: ChargingScheduleRule, now = getScheduledNowParts()): ScheduledRuleFormValues {
  const isRepeated = readNumber(rule.ruleType) === 2;
  const stopWhenFull = isFullStopRule(rule);
  const current = readNumber(rule.currentLimit);
  return {
    isRepeated,
    weekdays: isRepeated ? readWeekdays(rule.repeatDays) : [],
    startTime: parseScheduleStartTime(rule.startTime, now),
    stopWhenFull,
    duration: stopWhenFull ? '' : formatDurationHours(rule.duration),
    chargingCurrent: current === undefined ? undefined : Math.min(MAX_CURRENT, Math.max(MIN_CURRENT, Math.round(current))),
  };
}

/** Hours as they are typed: digits, and one decimal behind a point or a comma. */
export const normalizeChargingDurationInput = (text: string) => /^\d*(?:\.\d?)?/.exec(text.replace(',', '.'))![0];

export const toggleRepeatedWeekday = toggled<ScheduleWeekday>;

export const formatScheduledStartTime = ({ year, month, day, hour, minute }: ScheduledDateTimeParts) =>
  `${year}/${month}/${day} ${twoDigits(hour)}:${twoDigits(minute)}`;
