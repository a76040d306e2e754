/*
 * Hands a charger's values to a bar chart as one series of amber bars, always in kWh and without
 * the running total that EnergyBarsChart adds.
 */
import { useTranslation } from 'react-i18next';
import type { ChargingAnalysisChartData } from '@/models/charger/analysisChart';
import BarLineChart from '../charts/BarLineChart';

type Props = { data: ChargingAnalysisChartData; height?: number; isLoading?: boolean };

/** What a charger charged on each day of a month. */
export function ChargerEnergyChart({ data: { times, values }, height, isLoading }: Props) {
  const { t } = useTranslation();
  return (
    <BarLineChart
      height={height}
      times={times}
      bars={values}
      unitLeft="kWh"
      barName={t('device-v2.chargingPileAnalysis.energy')}
      barColor="#f59e0b"
      forceLoading={isLoading}
    />
  );
}
