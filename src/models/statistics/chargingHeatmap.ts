import { readNumber, readRecords, toFiniteNumber } from '@/lib/read';
import { formatDayKeyFromTs, shiftDayKey, toStartEnd, type Zone } from '@/lib/siteTime';
import type { HeatMapCell } from '@/services/api/statistics';

/** A week of charging: a row for each day, newest first, and a column for each interval. */
export type ChargingHeatmapData = {
  days: string[];
  /** Where the intervals begin, and where the last one ends. */
  hours: string[];
  values: (number | null)[][];
  unit: string;
};

const DAYS = 7;

export function createEmptyWeek(lastDay: string, hoursPerColumn: 1 | 2): ChargingHeatmapData {
  const columns = 24 / hoursPerColumn;
  return {
    days: Array.from({ length: DAYS }, (_, index) => shiftDayKey(lastDay, -index)),
    hours: Array.from({ length: columns + 1 }, (_, index) => String(index * hoursPerColumn).padStart(2, '0')),
    values: Array.from({ length: DAYS }, () => Array<number | null>(columns).fill(null)),
    unit: 'kWh',
  };
}

export function toChargingHeatmap(data: unknown, lastDay: string, hoursPerColumn: 1 | 2, zone?: Zone): ChargingHeatmapData {
  const week = createEmptyWeek(lastDay, hoursPerColumn);
  const cells: HeatMapCell[] = readRecords(data);
  const columns = 24 / hoursPerColumn;

  // Some services number the merged columns, others name the hour of the day; only column numbers can be odd and all small.
  const hours = cells
    .map(({ hour }) => readNumber(hour))
    .filter((hour) => hour !== undefined)
    .map(Math.floor);
  const areColumns = hoursPerColumn === 1 || (Math.max(...hours) < columns && hours.some((hour) => hour % 2 !== 0));

  for (const { hour, timStamp, timestamp, electricity } of cells) {
    const time = readNumber(timStamp || timestamp);
    const start = readNumber(hour);
    if (!time || start === undefined) continue;
    const row = week.values[week.days.indexOf(formatDayKeyFromTs(time, zone))];
    const column = areColumns ? Math.floor(start) : Math.floor(Math.floor(start) / hoursPerColumn);
    if (row && column >= 0 && column < columns) row[column] = (row[column] ?? 0) + toFiniteNumber(electricity);
  }
  return { ...week, unit: cells[0]?.unit || week.unit };
}

/** From the beginning of the first day to the end of the last. */
export const getWeekRange = (lastDay: string, zone?: Zone) => {
  const { startTime, endTime } = toStartEnd('hour', shiftDayKey(lastDay, 1 - DAYS), lastDay, zone);
  return { startTime, endTime };
};
