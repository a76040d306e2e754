import { readRecords } from '@/lib/read';
import { accumulate, formatPeriodKey, type Period, type Zone } from '@/lib/siteTime';
import type { ChartPoint, EnergyBarKind } from '@/services/api/statistics';
import { buildTimeIndex, dropRepeated, fillSeries, getPointKey, inOrderOfTime, toValue } from './timeIndex';

export type EnergyStatsSeries = { times: string[]; energy: number[]; daily: number[]; unit: 'kWh' };

/** For the grid, `a` is sold and `b` purchased; for the storage, `a` is charged and `b` discharged. */
export type EnergyDualStatsSeries = { times: string[]; a: number[]; b: number[]; dailyA: number[]; dailyB: number[]; unit: 'kWh' };

/** The bars of what was chosen, under its name. */
export type EnergyBars = { tab: EnergyBarKind; series: EnergyStatsSeries | EnergyDualStatsSeries };

export type RevenueStatsSeries = { times: string[]; revenue: number[]; cumulative: number[]; currency: string };

const addUp = (point: ChartPoint, sum: number) => sum + toValue(point);

export function toEnergySeries(data: unknown, period: Period, zone?: Zone): EnergyStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const index = buildTimeIndex(points, period, zone);
  const energy = fillSeries(index, points, 0, addUp);
  return { times: index.times, energy, daily: accumulate(energy), unit: 'kWh' };
}

export function toEnergyDualSeries(data: unknown, period: Period, zone?: Zone): EnergyDualStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const index = buildTimeIndex(points, period, zone);
  const pick = (type: 1 | 2) => {
    const own = points.filter((point) => point.type === type);
    return fillSeries(index, dropRepeated(own, index.positionOf), 0, addUp);
  };
  const [a, b] = [pick(1), pick(2)];
  return { times: index.times, a, b, dailyA: accumulate(a), dailyB: accumulate(b), unit: 'kWh' };
}

/** Bars lie on the times of the answer, so two times with one label keep two bars. */
export function toRevenueSeries(data: unknown, period: Period, zone?: Zone): RevenueStatsSeries {
  const points: ChartPoint[] = readRecords(data);
  const bars = new Map<string, { time: string; value: number }>();
  for (const point of dropRepeated(points, getPointKey)) {
    const key = getPointKey(point);
    if (key !== null) bars.set(String(key), { time: formatPeriodKey(period, key, zone), value: addUp(point, bars.get(String(key))?.value ?? 0) });
  }
  const revenue = [...bars.values()].map(({ value }) => value);
  return {
    times: [...bars.values()].map(({ time }) => time),
    revenue,
    cumulative: accumulate(revenue),
    currency: points[0]?.unit || 'CNY',
  };
}

/** Grid and storage have two series: energy goes both ways. */
export const toEnergyBars = (tab: EnergyBarKind, data: unknown, period: Period, zone?: Zone): EnergyBars => ({
  tab,
  series: (tab === 'grid' || tab === 'storage' ? toEnergyDualSeries : toEnergySeries)(inOrderOfTime(readRecords(data)), period, zone),
});
