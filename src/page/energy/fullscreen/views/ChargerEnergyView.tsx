/*
 * Shows the energy of one charger over a month, with a picker to change the month. The month is
 * kept in this view's own state rather than in the shared filters, so it is gone when the view
 * closes. Each change gives a new start and end time, and with them a new question.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartDatePicker } from '@/components/chartControls/ChartDatePicker';
import { ChargerEnergyChart } from '@/components/energyCharts/ChargerEnergyChart';
import { formatNowKey, toStartEnd } from '@/lib/siteTime';
import { transformChargingAnalysisChart } from '@/models/charger/analysisChart';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { useChargingChart } from '@/queries/charger';
import { useUser } from '@/stores/useUser';
import { ViewerFrame } from '../ViewerFrame';

const nothing = transformChargingAnalysisChart([]);

export function ChargerEnergyView({ siteId, chargingPileDeviceId: deviceId = '', chargingPileMonth }: FullscreenCardParams & { siteId: string }) {
  const { t } = useTranslation();
  const { siteTimezone } = useUser();
  // The parameter counts for the first render only; without one, the view starts at the current
  // month on the site's clock.
  const [start, setStart] = useState(chargingPileMonth || formatNowKey('month', siteTimezone));
  const { startTime, endTime } = toStartEnd('month', start, null, siteTimezone);
  const month = useChargingChart({ siteId, deviceId, startTime, endTime });
  return (
    <ViewerFrame
      of={month}
      title={t('device-v2.chargingPileAnalysis.dailyEnergy')}
      controls={<ChartDatePicker period="month" singleSelection value={{ start }} onChangeMs={(range) => setStart(range.start)} />}
    >
      {(height) => <ChargerEnergyChart data={month.data ?? nothing} height={height} isLoading={deviceId !== '' && month.state === 'loading'} />}
    </ViewerFrame>
  );
}
