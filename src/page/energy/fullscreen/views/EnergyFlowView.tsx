import { useTranslation } from 'react-i18next';
import Sankey from '@/components/charts/Sankey';
import { loadEnergyFlow } from '@/models/statistics/energyFlow';
import type { SankeyFlowRow } from '@/services/api/statistics';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { useStatistics } from '../useStatistics';
import { ViewerFrame } from '../ViewerFrame';

const nothing: SankeyFlowRow[] = [];

export function EnergyFlowView() {
  const { t } = useTranslation();
  const {
    answer = nothing,
    isLoading,
    retry,
  } = useStatistics('getEnergyFlowSankey', 'ef', ({ period: _period, timeZone: _timeZone, ...request }, signal) => loadEnergyFlow(request, signal));
  return (
    <ViewerFrame retry={retry} title={t('fullscreen.energyFlow')} controls={<PeriodControls filter="ef" />}>
      {(height) => <Sankey data={answer} height={height} forceLoading={isLoading} />}
    </ViewerFrame>
  );
}
