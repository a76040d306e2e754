import { isRecord, readNumber, toFiniteNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { OverviewPeriodType } from '@/services/api/energy';
import { convertEnergy } from './energyUnits';

/** What time the energy overview covers. */
export type EnergyOverviewPeriod = 'day' | 'week' | 'month' | 'year' | 'total';

const periodTypes: Record<EnergyOverviewPeriod, OverviewPeriodType> = { day: 1, week: 2, month: 3, year: 4, total: 5 };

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
  const record = isRecord(data) ? data : {};
  // A point that can't be read keeps its place: the next one belongs to the next hour.
  const readSeries = (series: unknown) => (Array.isArray(series) ? series.map((point: unknown) => (isRecord(point) ? point : {})) : []);
  const pv = readSeries(record.pvSeries);
  const purchase = readSeries(record.gridPurchaseSeries);
  const labels: unknown[] = Array.isArray(record.axisLabels) ? record.axisLabels : [];
  const positions = Array.from({ length: Math.max(labels.length, pv.length, purchase.length) }, (_, index) => index);
  // Totals may come in a larger unit than their parts: all are shown in that of the parts.
  const unit = toText(pv[0]?.unit || purchase[0]?.unit || record.pvTotalUnit || record.gridPurchaseTotalUnit) || 'kWh';
  const readPoint = (point: Loose | undefined) => convertEnergy(toFiniteNumber(point?.value), point?.unit, unit);
  const readTotal = (total: unknown, own: unknown) => {
    const value = readNumber(total);
    return value === undefined ? undefined : convertEnergy(value, own, unit);
  };
  return {
    times: positions.map((index) => toText(labels[index] || pv[index]?.timeStampStr || purchase[index]?.timeStampStr)),
    pv: positions.map((index) => readPoint(pv[index])),
    gridPurchase: positions.map((index) => readPoint(purchase[index])),
    pvTotal: readTotal(record.pvTotal ?? record.pvTotalStr, record.pvTotalUnit),
    gridPurchaseTotal: readTotal(record.gridPurchaseTotal ?? record.gridPurchaseTotalStr, record.gridPurchaseTotalUnit),
    unit,
  };
}
