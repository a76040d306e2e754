/*
 * Shows a battery's curve for one day, as charge level or as power. The day and the kind of curve
 * come from the shared device filters, and the controls write back to them. The day is turned into
 * a start and end time in the site's time zone before the curve is asked for.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { BatteryCurveChart } from '@/components/energyCharts/BatteryCurveChart';
import { toStartEnd } from '@/lib/siteTime';
import { toStorageSocPowerSeries } from '@/models/statistics/powerCurves';
import { useBatteryCurve } from '@/queries/statistics';
import { useSelectedSiteId } from '@/stores/site';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { useChartFilters } from '@/hooks/useChartFilters';
import { ViewerFrame } from '../ViewerFrame';

/**
 * Made once, so the chart gets the same empty series in each render until there is an answer.
 */
const nothing = toStorageSocPowerSeries(null);

export function BatteryCurveView({ batteryId }: FullscreenCardParams) {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const { deviceFilters, setDevice, siteTimezone } = useChartFilters();
  const { date, chartType } = deviceFilters.batterySocPower;
  const { startTime, endTime } = toStartEnd('hour', date, null, siteTimezone);
  // The chart type isn't part of the question, so switching between the two curves draws the same
  // data in another way.
  const curve = useBatteryCurve({ siteId, deviceId: batteryId || undefined, startTime, endTime, timeZone: siteTimezone });
  // `as const` keeps the keys as the literals 'soc' and 'power' instead of any string.
  const charts = [
    { key: 'soc', label: t('devices.soc') },
    { key: 'power', label: t('device-v2.analysis.power') },
  ] as const;
  return (
    <ViewerFrame
      of={curve}
      title={t('device-v2.analysis.socPower')}
      controls={
        <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
          <DayPicker filter="batterySocPower" />
          <PillChoice look="track" value={chartType} options={charts} onChange={(key) => setDevice('batterySocPower', { chartType: key })} />
        </View>
      }
    >
      {(height) => <BatteryCurveChart data={curve.last ?? nothing} chartType={chartType} height={height} isLoading={curve.isLoading} />}
    </ViewerFrame>
  );
}
