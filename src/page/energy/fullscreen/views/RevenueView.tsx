import { useTranslation } from 'react-i18next';
import { RevenueChart } from '@/components/energyCharts/RevenueChart';
import { toRevenueSeries } from '@/models/statistics/energyBars';
import { requireAccepted } from '@/services/answers';
import { listRevenueBar } from '@/services/api/statistics';
import { PeriodControls } from '../PeriodControls';
import { useStatistics } from '../useStatistics';
import { ViewerFrame } from '../ViewerFrame';

const nothing = toRevenueSeries([], 'hour');

export function RevenueView() {
  const { t } = useTranslation();
  const { answer = nothing, isLoading } = useStatistics('getRevenueStats', 'rev', async ({ request, period, zone }) =>
    toRevenueSeries(requireAccepted(await listRevenueBar(request)), period, zone),
  );
  return (
    <ViewerFrame title={t('fullscreen.revenueStatistics')} controls={<PeriodControls filter="rev" />}>
      {(height) => <RevenueChart data={answer} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
