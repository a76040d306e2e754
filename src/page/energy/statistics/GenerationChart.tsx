/*
 * Draws generation and purchases as paired bars at each time. Both share one axis and one unit, so
 * their heights can be compared directly; the two arrays must match times index by index.
 */
import { useTranslation } from 'react-i18next';
import BarLineChart from '@/components/charts/BarLineChart';
import { transformGenerationStats, type GenerationStats } from '@/models/statistics/generation';

/**
 * Built once and used as the default wherever stats haven't arrived, so it must not be changed in
 * place.
 */
export const emptyGenerationStats = transformGenerationStats(null);

type Props = { stats: GenerationStats; height: number; isLoading: boolean };

/** What the panels gave beside what was bought. */
export function GenerationChart({ stats, height, isLoading }: Props) {
  const { t } = useTranslation();
  return (
    <BarLineChart
      height={height}
      times={stats.times}
      bars={stats.pv}
      bars2={stats.gridPurchase}
      unitLeft={stats.unit}
      dualAxis={false}
      barName={t('device-v2.energyOverview.pvGeneration')}
      bar2Name={t('device-v2.energyOverview.gridPurchase')}
      barColor="#2CE091"
      bar2Color="#3491FF"
      forceLoading={isLoading}
    />
  );
}
