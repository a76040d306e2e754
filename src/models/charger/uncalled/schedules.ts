/*
 * Copies and updates the schedule editor's values without changing the objects passed in, and
 * computes the height of a wheel's visible rows.
 */
import type { ScheduledDateTimeParts } from '../scheduleTimes';

export const splitScheduledDateTime = ({ year, month, day, hour, minute }: ScheduledDateTimeParts): ScheduledDateTimeParts => ({
  year,
  month,
  day,
  hour,
  minute,
});

export const getScheduledWheelViewportHeight = (rowHeight: number, visibleRows: number) => rowHeight * visibleRows;

/**
 * Writes only the field of the chosen kind of rule, so the other kind's start survives when the
 * user switches between them.
 */
export const withScheduledStartTime = <T extends { onceStartTime?: unknown; repeatStartTime?: unknown }>(
  times: T,
  isRepeated: boolean,
  time: ScheduledDateTimeParts,
): T => ({
  ...times,
  [isRepeated ? 'repeatStartTime' : 'onceStartTime']: time,
});

export const withScheduledCurrentLimit = <T extends { onceCurrentLimit?: unknown; repeatCurrentLimit?: unknown }>(
  limits: T,
  isRepeated: boolean,
  limit: number,
): T => ({
  ...limits,
  [isRepeated ? 'repeatCurrentLimit' : 'onceCurrentLimit']: limit,
});
