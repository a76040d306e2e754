import { useTranslation } from 'react-i18next';
import { useLatestAnswer } from '@/hooks/useLatestAnswer';
import { OverviewCard } from '../OverviewCard';
import { getEnergyOverviewStats, type EnergyOverviewPeriod } from '../overviewStats';
import EnergyStatisticsControls from './EnergyStatisticsControls';
import { FullScreenButton } from './FullScreenButton';
import { emptyGenerationStats, GenerationChart } from './GenerationChart';

type Props = {
  homeId: string;
  period: EnergyOverviewPeriod;
  onPeriodChange: (period: EnergyOverviewPeriod) => void;
  /** Every change reads again. */
  refreshToken?: number;
};

/** What the site generated and bought over a period. */
export default function EnergyStatisticsCard({ homeId, period, onPeriodChange, refreshToken = 0 }: Props) {
  const { t } = useTranslation();
  const { answer: stats = emptyGenerationStats, isLoading } = useLatestAnswer({
    name: 'getEnergyOverviewStats',
    key: homeId && `${homeId}:${period}`,
    refreshToken,
    read: (signal) => getEnergyOverviewStats(homeId, period, signal),
  });
  return (
    <OverviewCard title={t('device-v2.energyOverview.energyStatistics')} headerRight={<FullScreenButton card="energyOverviewStats" homeId={homeId} />}>
      <EnergyStatisticsControls period={period} onPeriodChange={onPeriodChange} stats={stats} />
      <GenerationChart stats={stats} height={220} isLoading={isLoading} />
    </OverviewCard>
  );
}
