import { readNumber, readOr, readRecords, toFiniteNumber } from '@/lib/read';
import { formatDayKeyFromTs, formatNowKey, shiftDayKey, toStartEnd, type Zone } from '@/lib/siteTime';
import type { Id } from '@/services/api/calls';
import { requireRecords } from '@/services/answers';
import { listStorageEleTimeMap, type HeatMapCell } from '@/services/api/statistics';

/** A week of charging: a row for each day, newest first, and a column for each interval. */
export type ChargingHeatmapData = {
  days: string[];
  /** Where the intervals begin, and where the last one ends. */
  hours: string[];
  values: (number | null)[][];
  unit: string;
};

const DAYS = 7;
const DAY_KEY = /^\d{4}-\d{2}-\d{2}$/;

function createEmptyWeek(lastDay: string, hoursPerColumn: 1 | 2): ChargingHeatmapData {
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

type WeekQuery = { lastDay: string; hoursPerColumn: 1 | 2; homeId: Id; deviceId?: Id; timeZone?: Zone };

export async function loadChargingHeatmap({ lastDay, hoursPerColumn, timeZone, ...device }: WeekQuery, signal?: AbortSignal): Promise<ChargingHeatmapData> {
  const { startTime, endTime } = toStartEnd('hour', shiftDayKey(lastDay, 1 - DAYS), lastDay, timeZone);
  const cells = requireRecords(await listStorageEleTimeMap({ startTime, endTime, ...device, hourMergeCount: hoursPerColumn }, signal));
  return toChargingHeatmap(cells, lastDay, hoursPerColumn, timeZone);
}

/** The week that ends with `day`, or today when that is no day key; without any charge when it can't be read. */
export async function getChargingHeatmap(day: unknown, homeId: Id, hourMergeCount = 2, deviceId?: Id, timeZone?: Zone): Promise<ChargingHeatmapData> {
  const hoursPerColumn = hourMergeCount === 1 ? 1 : 2;
  const lastDay = typeof day === 'string' && DAY_KEY.test(day) ? day : formatNowKey('day', timeZone);
  const query = { lastDay, hoursPerColumn, homeId, deviceId, timeZone } as const;
  return readOr('getChargingHeatmap', createEmptyWeek(lastDay, hoursPerColumn), () => loadChargingHeatmap(query));
}
