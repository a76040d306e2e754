import { useTranslation } from 'react-i18next';
import { MeterPowerChart } from '@/components/energyCharts/MeterPowerChart';
import { toStartEnd } from '@/lib/siteTime';
import { toMeterPowerSeries } from '@/models/statistics/powerCurves';
import { requireAccepted } from '@/services/answers';
import { searchMeterPower } from '@/services/api/statistics';
import { useUser } from '@/stores/useUser';
import { parseConfigIds, type FullscreenCardParams } from '../cardParams';
import { DayPicker } from '../DayPicker';
import { useChartAnswer } from '../useChartAnswer';
import { ViewerFrame } from '../ViewerFrame';

const nothing = toMeterPowerSeries([], 'hour');

export function MeterPowerView({ meterId, meterConfigIds }: FullscreenCardParams) {
  const { t } = useTranslation();
  const { site, siteTimezone, deviceFilters } = useUser();
  const homeId = site?.containerId ?? '';
  const configIds = parseConfigIds(meterConfigIds);
  const range = toStartEnd('hour', deviceFilters.meterPower.date, null, siteTimezone);
  const choice = [homeId, range.startTime, range.endTime, meterId || 'any', configIds.join()];
  const { answer = nothing, isLoading } = useChartAnswer('getMeterPowerStats', choice, async () =>
    toMeterPowerSeries(requireAccepted(await searchMeterPower({ ...range, homeId, deviceId: meterId || undefined, configIds })), 'hour', siteTimezone),
  );
  return (
    <ViewerFrame title={t('device-v2.analysis.meterPower')} controls={<DayPicker filter="meterPower" />}>
      {(height) => <MeterPowerChart data={answer} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
