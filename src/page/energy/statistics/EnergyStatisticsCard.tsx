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
  const { data: stats = emptyGenerationStats, state, refresh } = useGeneration(homeId, period);
  return (
    <OverviewCard title={t('device-v2.energyOverview.energyStatistics')} headerRight={<FullScreenButton card="energyOverviewStats" homeId={homeId} />}>
      <EnergyStatisticsControls period={period} onPeriodChange={onPeriodChange} stats={stats} />
      <LoadState state={state === 'failed' ? state : 'ready'} onRetry={() => void refresh()}>
        <GenerationChart stats={stats} height={220} isLoading={state === 'loading'} />
      </LoadState>
    </OverviewCard>
  );
}
