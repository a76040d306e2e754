/*
 * Shows the revenue chart full screen. The filter key "rev" links both ends: PeriodControls is
 * bound to it and useRevenue queries by it, so the two keys must stay the same.
 */
import { useTranslation } from 'react-i18next';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { RevenueChart } from '@/components/energyCharts/RevenueChart';
import { useChartFilters } from '@/hooks/useChartFilters';
import { toRevenueSeries } from '@/models/statistics/energyBars';
import { useRevenue } from '@/queries/statistics';
import { ViewerFrame } from '../ViewerFrame';

/**
 * One empty series for the whole module, drawn as long as the query has no last result.
 */
const nothing = toRevenueSeries([], 'hour');

export function RevenueView() {
  const { t } = useTranslation();
  const revenue = useRevenue(useChartFilters().getChart('rev'));
  return (
    <ViewerFrame of={revenue} title={t('fullscreen.revenueStatistics')} controls={<PeriodControls filter="rev" />}>
      {(height) => <RevenueChart data={revenue.last ?? nothing} height={height} isLoading={revenue.isLoading} />}
    </ViewerFrame>
  );
}
