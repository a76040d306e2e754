/*
 * Fetches a site's generation stats for a period and turns the loosely typed answer into arrays
 * that a chart can draw. The request goes out with the period's number, the answer is checked, and
 * only then does the transform run. The transform itself accepts anything and fills gaps, so
 * refusing a bad answer is left to the fetching function.
 */
import { isRecord, readNumber, toFiniteNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireRecord } from '@/services/answers';
import { getGenerationStats, type OverviewPeriodType } from '@/services/api/energy';
import type { Id } from '@/services/api/calls';
import type { EnergyOverviewPeriod } from '@/stores/chartFilters';

export type { EnergyOverviewPeriod };

/**
 * The Record type makes a new period fail to compile until it has a number here.
 */
const periodTypes: Record<EnergyOverviewPeriod, OverviewPeriodType> = { day: 1, week: 2, month: 3, year: 4, total: 5 };

/**
 * Keeps the order in which the keys are written above: day, week, month, year, total.
 */
export const energyOverviewPeriods = Object.keys(periodTypes) as EnergyOverviewPeriod[];

export const getEnergyOverviewPeriodType = (period: EnergyOverviewPeriod) => periodTypes[period];

/** What the site's panels gave and what it bought, over one period. */
export type GenerationStats = {
  times: string[];
  pv: number[];
  gridPurchase: number[];
  pvTotal?: number;
  gridPurchaseTotal?: number;
  unit: string;
};

export function transformGenerationStats(data: unknown): GenerationStats {
  // Anything but a record is read as an empty one, which gives three empty arrays.
  const record = isRecord(data) ? data : {};
  // A point that can't be read keeps its place: the next one belongs to the next hour.
  const readSeries = (series: unknown) => (Array.isArray(series) ? series.map((point: unknown) => (isRecord(point) ? point : {})) : []);
  const pv = readSeries(record.pvSeries);
  const purchase = readSeries(record.gridPurchaseSeries);
  const labels: unknown[] = Array.isArray(record.axisLabels) ? record.axisLabels : [];
  // The longest list sets the length, so the three arrays stay aligned by index. With 24 labels,
  // 20 panel points and no purchases there are 24 positions, and the last 4 panel values are read
  // from undefined.
  const positions = Array.from({ length: Math.max(labels.length, pv.length, purchase.length) }, (_, index) => index);
  return {
    times: positions.map((index) => toText(labels[index] || pv[index]?.timeStampStr || purchase[index]?.timeStampStr)),
    pv: positions.map((index) => toFiniteNumber(pv[index]?.value)),
    gridPurchase: positions.map((index) => toFiniteNumber(purchase[index]?.value)),
    pvTotal: readNumber(record.pvTotal ?? record.pvTotalStr),
    gridPurchaseTotal: readNumber(record.gridPurchaseTotal ?? record.gridPurchaseTotalStr),
    unit: toText(record.pvTotalUnit || record.gridPurchaseTotalUnit || pv[0]?.unit || purchase[0]?.unit) || 'kWh',
  };
}

/** Fails rather than show half a period. */
export async function getEnergyOverviewStats(homeId: Id, period: EnergyOverviewPeriod, signal?: AbortSignal): Promise<GenerationStats> {
  const data = requireRecord(await getGenerationStats({ homeId, periodType: getEnergyOverviewPeriodType(period) }, signal));
  // Only an explicit false is refused; an answer without the flag passes.
  if (data.dataComplete === false) throw new Error('generation stats incomplete');
  return transformGenerationStats(data);
}
