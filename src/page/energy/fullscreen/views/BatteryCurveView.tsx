import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { BatteryCurveChart } from '@/components/energyCharts/BatteryCurveChart';
import { toStartEnd } from '@/lib/siteTime';
import { loadStorageSocPowerStats, toStorageSocPowerSeries } from '@/models/statistics/powerCurves';
import { useUser } from '@/stores/useUser';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { useChartAnswer } from '../useChartAnswer';
import { useChartFilters } from '@/hooks/useChartFilters';
import { ViewerFrame } from '../ViewerFrame';

const nothing = toStorageSocPowerSeries(null);

export function BatteryCurveView({ batteryId }: FullscreenCardParams) {
  const { t } = useTranslation();
  const { site } = useUser();
  const { deviceFilters, setDevice, siteTimezone } = useChartFilters();
  const { date, chartType } = deviceFilters.batterySocPower;
  const homeId = site?.containerId ?? '';
  const { startTime, endTime } = toStartEnd('hour', date, null, siteTimezone);
  const {
    answer = nothing,
    isLoading,
    retry,
  } = useChartAnswer('getStorageSocPowerStats', [homeId, startTime, endTime, batteryId || 'any'], (signal) =>
    loadStorageSocPowerStats({ startTime, endTime, homeId, deviceId: batteryId || undefined, timeZone: siteTimezone }, signal),
  );
  const charts = [
    { key: 'soc', label: t('devices.soc') },
    { key: 'power', label: t('device-v2.analysis.power') },
  ] as const;
  return (
    <ViewerFrame
      retry={retry}
      title={t('device-v2.analysis.socPower')}
      controls={
        <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
          <DayPicker filter="batterySocPower" />
          <PillChoice look="track" value={chartType} options={charts} onChange={(key) => setDevice('batterySocPower', { chartType: key })} />
        </View>
      }
    >
      {(height) => <BatteryCurveChart data={answer} chartType={chartType} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
