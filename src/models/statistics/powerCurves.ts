import { readNumber, readOr, readRecords } from '@/lib/read';
import type { Period, TimeRange, Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { Id } from '@/services/api/calls';
import { listStorageSocPowerCurve, searchMeterPower, type ChartPoint, type CurveRequest } from '@/services/api/statistics';
import { requireRecord, requireRecords } from '@/services/answers';
import { buildTimeIndex, fillSeries } from './timeIndex';

export type StorageSocPowerSeries = { times: string[]; soc: (number | null)[]; power: (number | null)[]; unitLeft: '%'; unitRight: string };

export type MeterPowerSeries = { times: string[]; values: (number | null)[]; unit: string };

/** A curve has a gap where nothing was measured. */
const toReading = ({ value }: ChartPoint) => readNumber(value) ?? null;

function toShare(point: ChartPoint): number | null {
  const value = toReading(point);
  return value === null ? null : Math.min(100, Math.max(0, value));
}

export function toStorageSocPowerSeries(data: { socCurve?: unknown; powerCurve?: unknown } | null | undefined, zone?: Zone): StorageSocPowerSeries {
  const socPoints: ChartPoint[] = readRecords(data?.socCurve);
  const powerPoints: ChartPoint[] = readRecords(data?.powerCurve);
  const index = buildTimeIndex([...socPoints, ...powerPoints], 'hour', zone);
  return {
    times: index.times,
    soc: fillSeries<number | null>(index, socPoints, null, toShare),
    power: fillSeries<number | null>(index, powerPoints, null, toReading),
    unitLeft: '%',
    unitRight: powerPoints[0]?.unit || 'kW',
  };
}

export function toMeterPowerSeries(data: unknown, period: Period, zone?: Zone): MeterPowerSeries {
  const points: ChartPoint[] = readRecords(data);
  const index = buildTimeIndex(points, period, zone);
  return { times: index.times, values: fillSeries<number | null>(index, points, null, toReading), unit: points[0]?.unit || 'kW' };
}

const MINUTES = 5;

type StorageCurveQuery = CurveRequest & { minuteInterval?: number; timeZone?: Zone };

export async function loadStorageSocPowerStats(
  { timeZone, minuteInterval = MINUTES, ...request }: StorageCurveQuery,
  signal?: AbortSignal,
): Promise<StorageSocPowerSeries> {
  return toStorageSocPowerSeries(requireRecord(await listStorageSocPowerCurve({ ...request, minuteInterval }, signal)), timeZone);
}

type MeterPowerQuery = CurveRequest & { timeRangeType?: TimeRange['timeRangeType']; configIds: string[]; period?: Period; timeZone?: Zone };

/** Without points that measure there is nothing to ask for. */
export async function loadMeterPowerStats({ period = 'hour', timeZone, ...request }: MeterPowerQuery, signal?: AbortSignal): Promise<MeterPowerSeries> {
  if (request.configIds.length === 0) return toMeterPowerSeries([], period);
  return toMeterPowerSeries(requireRecords(await searchMeterPower(request, signal)), period, timeZone);
}

// The same charts for pages that take a failure for an empty chart.

export function getStorageSocPowerStats(
  startTime: number,
  endTime: number,
  homeId: Id,
  deviceId?: Id,
  timeZone?: Zone,
  minuteInterval = MINUTES,
): Promise<StorageSocPowerSeries> {
  const query = { startTime, endTime, homeId, deviceId, timeZone, minuteInterval };
  return readOr('getStorageSocPowerStats', toStorageSocPowerSeries(null), () => loadStorageSocPowerStats(query));
}

export function getMeterPowerStats(
  period: Period = 'day',
  startTime: number,
  endTime: number,
  timeRangeType: TimeRange['timeRangeType'] | undefined,
  homeId: Id,
  deviceId?: Id,
  timeZone?: Zone,
  configIds: readonly unknown[] = [],
): Promise<MeterPowerSeries> {
  const ids = configIds.map(toText).filter(Boolean);
  const query = { period, timeZone, timeRangeType, startTime, endTime, homeId, deviceId, configIds: ids };
  return readOr('getMeterPowerStats', toMeterPowerSeries([], period), () => loadMeterPowerStats(query));
}
