/*
 * Turns measured points into curves over time, one pair for charge and power and one curve for a
 * meter. Both ways build a time index from the points and then lay each curve on it, starting from
 * null, so a time without a reading stays a gap and not a zero. The arrays match times by
 * position.
 */
import { readNumber, readRecords } from '@/lib/read';
import type { Period, Zone } from '@/lib/siteTime';
import type { ChartPoint } from '@/services/api/statistics';
import { buildTimeIndex, fillSeries } from './timeIndex';

export type StorageSocPowerSeries = { times: string[]; soc: (number | null)[]; power: (number | null)[]; unitLeft: '%'; unitRight: string };

export type MeterPowerSeries = { times: string[]; values: (number | null)[]; unit: string };

/** A curve has a gap where nothing was measured. */
const toReading = ({ value }: ChartPoint) => readNumber(value) ?? null;

/**
 * Null has to be caught before the limits, since Math.max(0, null) is 0 and would draw a gap as an
 * empty battery. A reading of 120 becomes 100, and -5 becomes 0.
 */
function toShare(point: ChartPoint): number | null {
  const value = toReading(point);
  return value === null ? null : Math.min(100, Math.max(0, value));
}

type Curves = { socCurve?: unknown; powerCurve?: unknown };

/** `arrange` puts the points of both curves in order. */
export function toStorageSocPowerSeries(data: Curves | null | undefined, zone?: Zone, arrange = (points: ChartPoint[]) => points): StorageSocPowerSeries {
  const socPoints: ChartPoint[] = readRecords(data?.socCurve);
  const powerPoints: ChartPoint[] = readRecords(data?.powerCurve);
  // One index over both curves gives them the same times, also where only one has a point. Unless
  // arrange sorts them, the charge points come first, so a time that only the power has lands
  // behind them.
  const index = buildTimeIndex(arrange([...socPoints, ...powerPoints]), 'hour', zone);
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
  // Only the first point's unit counts; without one it is kW, whatever later points say.
  return { times: index.times, values: fillSeries<number | null>(index, points, null, toReading), unit: points[0]?.unit || 'kW' };
}
