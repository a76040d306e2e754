/*
 * Shows the energy flow chart for the period chosen in the controls above it. The controls and the
 * question must name the same filter, 'ef', or a new period would leave the chart as it was.
 */
import { useTranslation } from 'react-i18next';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import Sankey from '@/components/charts/Sankey';
import { useChartFilters } from '@/hooks/useChartFilters';
import { useEnergyFlow } from '@/queries/statistics';
import type { SankeyFlowRow } from '@/services/api/statistics';
import { ViewerFrame } from '../ViewerFrame';

const nothing: SankeyFlowRow[] = [];

export function EnergyFlowView() {
  const { t } = useTranslation();
  const flow = useEnergyFlow(useChartFilters().getChart('ef'));
  return (
    <ViewerFrame of={flow} title={t('fullscreen.energyFlow')} controls={<PeriodControls filter="ef" />}>
      {(height) => <Sankey data={flow.last ?? nothing} height={height} forceLoading={flow.isLoading} />}
    </ViewerFrame>
  );
}
