import { useTranslation } from 'react-i18next';
import { RevenueChart } from '@/components/energyCharts/RevenueChart';
import { loadRevenueStats, toRevenueSeries } from '@/models/statistics/energyBars';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { useStatistics } from '../useStatistics';
import { ViewerFrame } from '../ViewerFrame';

const nothing = toRevenueSeries([], 'hour');

export function RevenueView() {
  const { t } = useTranslation();
  const { answer = nothing, isLoading, retry } = useStatistics('getRevenueStats', 'rev', loadRevenueStats);
  return (
    <ViewerFrame retry={retry} title={t('fullscreen.revenueStatistics')} controls={<PeriodControls filter="rev" />}>
      {(height) => <RevenueChart data={answer} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
