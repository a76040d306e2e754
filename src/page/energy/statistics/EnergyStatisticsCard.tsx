/*
 * Shows generation and purchases for a period that the parent owns: a choice goes up through
 * onPeriodChange, comes back as a new period and so changes the query. The controls stay in place
 * even when the query has failed, which lets the user move to another period; only the chart gives
 * way to the failure notice.
 */
import { useTranslation } from 'react-i18next';
import { LoadState } from '@/components/ui/LoadState';
import type { EnergyOverviewPeriod } from '@/models/statistics/generation';
import { useGeneration } from '@/queries/energy';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import EnergyStatisticsControls from './EnergyStatisticsControls';
import { FullScreenButton } from './FullScreenButton';
import { emptyGenerationStats, GenerationChart } from './GenerationChart';

type Props = {
  homeId: string;
  period: EnergyOverviewPeriod;
  onPeriodChange: (period: EnergyOverviewPeriod) => void;
};

/** What the site generated and bought over a period. */
export default function EnergyStatisticsCard({ homeId, period, onPeriodChange }: Props) {
  const { t } = useTranslation();
  const generation = useGeneration(homeId, period);
  // The default covers undefined data, so the controls below can read stats in every state.
  const { data: stats = emptyGenerationStats, state } = generation;
  return (
    <OverviewCard title={t('device-v2.energyOverview.energyStatistics')} headerRight={<FullScreenButton card="energyOverviewStats" siteId={homeId} />}>
      <EnergyStatisticsControls period={period} onPeriodChange={onPeriodChange} stats={stats} />
      {state === 'failed' ? <LoadState of={generation} /> : <GenerationChart stats={stats} height={220} isLoading={state === 'loading'} />}
    </OverviewCard>
  );
}
