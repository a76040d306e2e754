import { useTranslation } from 'react-i18next';
import EnergyStatisticsControls from '@/page/energy/statistics/EnergyStatisticsControls';
import { emptyGenerationStats, GenerationChart } from '@/page/energy/statistics/GenerationChart';
import { getEnergyOverviewStats } from '@/page/energy/overviewStats';
import { useChartAnswer } from '../useChartAnswer';
import { useChartFilters } from '@/hooks/useChartFilters';
import { useIsWide } from '@/hooks/useIsWide';
import { ViewerFrame } from '../ViewerFrame';

export function GenerationView({ homeId }: { homeId: string }) {
  const { t } = useTranslation();
  const isWide = useIsWide();
  const { statsFilters, setStats } = useChartFilters();
  const period = statsFilters.energyOverviewPeriod;
  const {
    answer: stats = emptyGenerationStats,
    isLoading,
    retry,
  } = useChartAnswer('getEnergyOverviewStats', [homeId, period], (signal) => getEnergyOverviewStats(homeId, period, signal));
  return (
    <ViewerFrame
      retry={retry}
      title={t('device-v2.energyOverview.energyStatistics')}
      controls={
        <EnergyStatisticsControls
          compact={isWide}
          period={period}
          onPeriodChange={(energyOverviewPeriod) => setStats({ energyOverviewPeriod })}
          stats={stats}
        />
      }
    >
      {(height) => <GenerationChart stats={stats} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
