import { useTranslation } from 'react-i18next';
import Sankey from '@/components/charts/Sankey';
import { readRecords } from '@/lib/read';
import { requireAccepted } from '@/services/answers';
import { listElectricityFlow, type SankeyFlowRow } from '@/services/api/statistics';
import { PeriodControls } from '../PeriodControls';
import { useStatistics } from '../useStatistics';
import { ViewerFrame } from '../ViewerFrame';

const nothing: SankeyFlowRow[] = [];

export function EnergyFlowView() {
  const { t } = useTranslation();
  const { answer = nothing, isLoading } = useStatistics(
    'getEnergyFlowSankey',
    'ef',
    async ({ request }) => readRecords(requireAccepted(await listElectricityFlow(request))) as SankeyFlowRow[],
  );
  return (
    <ViewerFrame title={t('fullscreen.energyFlow')} controls={<PeriodControls filter="ef" />}>
      {(height) => <Sankey data={answer} height={height} forceLoading={isLoading} />}
    </ViewerFrame>
  );
}
