import { readOr, readRecords } from '@/lib/read';
import { accumulate, formatPeriodKey, type Period, type TimeRange, type Zone } from '@/lib/siteTime';
import type { Id } from '@/services/api/calls';
import { listEnergyBar, listRevenueBar, type ChartPoint, type ChartRequest, type EnergyBarKind } from '@/services/api/statistics';
import { requireRecords } from '@/services/answers';
import { buildTimeIndex, fillSeries, getPointKey, toValue } from './timeIndex';

type RangeType = TimeRange['timeRangeType'];

export type EnergyStatsSeries = { times: string[]; energy: number[]; daily: number[]; unit: 'kWh' };

/** For the grid, `a` is sold and `b` purchased; for the storage, `a` is charged and `b` discharged. */
export type EnergyDualStatsSeries = { times: string[]; a: number[]; b: number[]; dailyA: number[]; dailyB: number[]; unit: 'kWh' };

export type RevenueStatsSeries = { times: string[]; revenue: number[]; cumulative: number[]; currency: string };

export function toEnergySeries(data: unknown, period: Period, zone?: Zone): EnergyStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const index = buildTimeIndex(points, period, zone);
  const energy = fillSeries(index, points, 0, (point, sum) => sum + toValue(point));
  return { times: index.times, energy, daily: accumulate(energy), unit: 'kWh' };
}

export function toEnergyDualSeries(data: unknown, period: Period, zone?: Zone): EnergyDualStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const index = buildTimeIndex(points, period, zone);
  const pick = (type: 1 | 2) => fillSeries(index, points, 0, (point, previous) => (point.type === type ? toValue(point) : previous));
  const [a, b] = [pick(1), pick(2)];
  return { times: index.times, a, b, dailyA: accumulate(a), dailyB: accumulate(b), unit: 'kWh' };
}

/** Bars lie on the times of the answer, so two times with one label keep two bars. */
export function toRevenueSeries(data: unknown, period: Period, zone?: Zone): RevenueStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const bars = new Map<string, { time: string; value: number }>();
  for (const point of points) {
    const key = getPointKey(point);
    if (key !== null) bars.set(String(key), { time: formatPeriodKey(period, key, zone), value: toValue(point) });
  }
  const revenue = [...bars.values()].map(({ value }) => value);
  return {
    times: [...bars.values()].map(({ time }) => time),
    revenue,
    cumulative: accumulate(revenue),
    currency: points[0]?.unit || 'CNY',
  };
}

/** What a chart of bars shows. */
export type BarQuery = ChartRequest & { period: Period; timeZone?: Zone };

export async function loadEnergyStats(kind: EnergyBarKind, { period, timeZone, ...request }: BarQuery, signal?: AbortSignal): Promise<EnergyStatsSeries> {
  return toEnergySeries(requireRecords(await listEnergyBar(kind, request, signal)), period, timeZone);
}

export async function loadEnergyDualStats(
  kind: EnergyBarKind,
  { period, timeZone, ...request }: BarQuery,
  signal?: AbortSignal,
): Promise<EnergyDualStatsSeries> {
  return toEnergyDualSeries(requireRecords(await listEnergyBar(kind, request, signal)), period, timeZone);
}

export async function loadRevenueStats({ period, timeZone, ...request }: BarQuery, signal?: AbortSignal): Promise<RevenueStatsSeries> {
  return toRevenueSeries(requireRecords(await listRevenueBar(request, signal)), period, timeZone);
}

// The same charts for pages that take a failure for an empty chart.

export async function getEnergyStats(
  kind: EnergyBarKind,
  period: Period = 'day',
  startTime: number,
  endTime: number,
  timeRangeType: RangeType,
  homeId: Id,
  deviceId?: Id,
  timeZone?: Zone,
): Promise<EnergyStatsSeries> {
  const empty = toEnergySeries([], period);
  if (kind !== 'load' && kind !== 'pv') return empty;
  return readOr('getEnergyStats', empty, () => loadEnergyStats(kind, { period, timeZone, timeRangeType, startTime, endTime, homeId, deviceId }));
}

export function getEnergyDualStats(
  kind: EnergyBarKind,
  period: Period = 'day',
  startTime: number,
  endTime: number,
  timeRangeType: RangeType,
  homeId: Id,
  deviceId?: Id,
  timeZone?: Zone,
): Promise<EnergyDualStatsSeries> {
  const query = { period, timeZone, timeRangeType, startTime, endTime, homeId, deviceId };
  return readOr('getEnergyDualStats', toEnergyDualSeries([], period), () => loadEnergyDualStats(kind, query));
}

export function getRevenueStats(
  period: Period = 'day',
  startTime: number,
  endTime: number,
  timeRangeType: RangeType,
  homeId: Id,
  deviceId?: Id,
  timeZone?: Zone,
): Promise<RevenueStatsSeries> {
  const query = { period, timeZone, timeRangeType, startTime, endTime, homeId, deviceId };
  return readOr('getRevenueStats', toRevenueSeries([], period), () => loadRevenueStats(query));
}
