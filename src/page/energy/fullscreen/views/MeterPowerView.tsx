import { useTranslation } from 'react-i18next';
import { MeterPowerChart } from '@/components/energyCharts/MeterPowerChart';
import { toStartEnd } from '@/lib/siteTime';
import { loadMeterPowerStats, toMeterPowerSeries } from '@/models/statistics/powerCurves';
import { useUser } from '@/stores/useUser';
import { parseConfigIds, type FullscreenCardParams } from '@/models/statistics/cardParams';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { useChartAnswer } from '../useChartAnswer';
import { ViewerFrame } from '../ViewerFrame';

const nothing = toMeterPowerSeries([], 'hour');

export function MeterPowerView({ meterId, meterConfigIds }: FullscreenCardParams) {
  const { t } = useTranslation();
  const { site, siteTimezone, deviceFilters } = useUser();
  const homeId = site?.containerId ?? '';
  const configIds = parseConfigIds(meterConfigIds);
  const { startTime, endTime } = toStartEnd('hour', deviceFilters.meterPower.date, null, siteTimezone);
  const choice = [homeId, startTime, endTime, meterId || 'any', configIds.join()];
  const {
    answer = nothing,
    isLoading,
    retry,
  } = useChartAnswer('getMeterPowerStats', choice, (signal) =>
    loadMeterPowerStats({ startTime, endTime, homeId, deviceId: meterId || undefined, configIds, timeZone: siteTimezone }, signal),
  );
  return (
    <ViewerFrame retry={retry} title={t('device-v2.analysis.meterPower')} controls={<DayPicker filter="meterPower" />}>
      {(height) => <MeterPowerChart data={answer} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
