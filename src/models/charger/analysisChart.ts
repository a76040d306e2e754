import { readNumber, readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import type { ChargingAnalysisDayRow } from '@/services/api/charger';

/** The energy charged on each day of a month, in kWh; null for a day without a reading. */
export type ChargingAnalysisChartData = { times: string[]; values: (number | null)[] };

export function transformChargingAnalysisChart(data: unknown): ChargingAnalysisChartData {
  const days = (readRecords(data) as ChargingAnalysisDayRow[]).map(({ timestamp, dateStr, fullDateStr, energyKwh }) => {
    const time = readNumber(timestamp) ?? 0;
    return { time, label: toText(dateStr ?? fullDateStr) || (time > 0 ? String(time) : '--'), value: readNumber(energyKwh) ?? null };
  });
  if (days.every(({ time }) => time !== 0)) days.sort((a, b) => a.time - b.time);
  return { times: days.map(({ label }) => label), values: days.map(({ value }) => value) };
}
