import { readNumber, readRecords, toCount } from '@/lib/read';
import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { ChargingAnalysisDayRow, ChargingAnalysisStat } from '@/services/api/charger';

/** A month's totals, as texts. */
export type ChargingAnalysisSummary = { chargingCount: string; totalEnergyValueText: string; totalEnergyUnitText: string };

/** A number at the beginning, also one with separators, and what follows it. */
const AMOUNT = /^([+-]?(?:\d+(?:[.,]\d+)*|[.,]\d+))\s*(.*)$/s;

function getEnergyText(display: unknown, kwh: unknown): string {
  const number = readNumber(kwh);
  return toText(display) || (number === undefined ? '--' : `${number} kWh`);
}

export function transformChargingAnalysisSummary(data: ChargingAnalysisStat | null | undefined): ChargingAnalysisSummary {
  const count = readNumber(data?.chargingCount);
  const energy = getEnergyText(data?.totalEnergyDisplay, data?.totalEnergyKwh);
  const [, value = energy, unit = ''] = AMOUNT.exec(energy) ?? [];
  return { chargingCount: count === undefined ? '--' : String(toCount(count)), totalEnergyValueText: value, totalEnergyUnitText: unit.trim() };
}

/** What was charged on one day. */
export type ChargingAnalysisDetailItem = { key: string; dateText: string; energyText: string };

export function transformChargingAnalysisDetails(list: unknown, zone?: Zone): ChargingAnalysisDetailItem[] {
  return (readRecords(list) as ChargingAnalysisDayRow[]).map(({ timestamp, dateStr, energyDisplay, energyKwh }) => {
    const time = readNumber(timestamp) ?? 0;
    const dateText = toText(dateStr) || (time > 0 ? formatYmdHmsFromTs(time, zone).slice(0, 10) : '--');
    return { key: `${time} ${dateText}`, dateText, energyText: getEnergyText(energyDisplay, energyKwh) };
  });
}
