import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChargerEnergyChart } from '@/components/energyCharts/ChargerEnergyChart';
import { formatNowKey, toStartEnd } from '@/lib/siteTime';
import { transformChargingAnalysisChart } from '@/models/charger/analysisChart';
import { requireAccepted } from '@/services/answers';
import { searchChargingAnalysisChart } from '@/services/api/chargingPile';
import { useUser } from '@/stores/useUser';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { useChartAnswer } from '../useChartAnswer';
import { ChartDatePicker } from '@/components/chartControls/ChartDatePicker';
import { ViewerFrame } from '../ViewerFrame';

const nothing = transformChargingAnalysisChart([]);

export function ChargerEnergyView({ homeId, chargingPileDeviceId: deviceId = '', chargingPileMonth }: FullscreenCardParams & { homeId: string }) {
  const { t } = useTranslation();
  const { siteTimezone } = useUser();
  const [month, setMonth] = useState(chargingPileMonth || formatNowKey('month', siteTimezone));
  const { startTime, endTime } = toStartEnd('month', month, null, siteTimezone);
  const {
    answer = nothing,
    isLoading,
    retry,
  } = useChartAnswer('searchChargingAnalysisChart', [homeId, deviceId, startTime, endTime], async () =>
    transformChargingAnalysisChart(requireAccepted(await searchChargingAnalysisChart({ containerId: homeId, deviceId, startTime, endTime }))),
  );
  return (
    <ViewerFrame
      retry={retry}
      title={t('device-v2.chargingPileAnalysis.dailyEnergy')}
      controls={<ChartDatePicker period="month" singleSelection value={{ start: month }} onChangeMs={({ start }) => setMonth(start)} />}
    >
      {(height) => <ChargerEnergyChart data={answer} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
