/*
 * Shows the site's generation chart full screen, with the period control and totals above it. The
 * period comes from the shared chart filters and goes back there through setStats, so a choice
 * made here changes the filter, which in turn gives useGeneration its new period. The whole query
 * result goes to ViewerFrame, which hands back the height for the chart.
 */
import { useTranslation } from 'react-i18next';
import { useChartFilters } from '@/hooks/useChartFilters';
import { useIsWide } from '@/hooks/useIsWide';
import EnergyStatisticsControls from '@/page/energy/statistics/EnergyStatisticsControls';
import { emptyGenerationStats, GenerationChart } from '@/page/energy/statistics/GenerationChart';
import { useGeneration } from '@/queries/energy';
import { ViewerFrame } from '../ViewerFrame';

export function GenerationView({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const isWide = useIsWide();
  const { statsFilters, setStats } = useChartFilters();
  const period = statsFilters.energyOverviewPeriod;
  const generation = useGeneration(siteId, period);
  // Without data the empty stats stand in, so the controls and the chart can read their fields
  // during the first load.
  const { data: stats = emptyGenerationStats, state } = generation;
  return (
    <ViewerFrame
      of={generation}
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
      {(height) => <GenerationChart stats={stats} height={height} isLoading={state === 'loading'} />}
    </ViewerFrame>
  );
}
