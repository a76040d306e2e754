/*
 * Shows a meter's power curve for one day, full screen. The meter comes from the card's
 * parameters, the site from the store, and the day from the meterPower filter, which is the same
 * filter that the DayPicker is bound to.
 */
import { useTranslation } from 'react-i18next';
import { MeterPowerChart } from '@/components/energyCharts/MeterPowerChart';
import { toStartEnd } from '@/lib/siteTime';
import { toMeterPowerSeries } from '@/models/statistics/powerCurves';
import { useMeterPower } from '@/queries/statistics';
import { useSelectedSiteId } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { parseConfigIds, type FullscreenCardParams } from '@/models/statistics/cardParams';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { ViewerFrame } from '../ViewerFrame';

/**
 * Built once, so that each render without a curve passes the same object to the chart.
 */
const nothing = toMeterPowerSeries([], 'hour');

export function MeterPowerView({ meterId, meterConfigIds }: FullscreenCardParams) {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const { siteTimezone, deviceFilters } = useUser();
  const configIds = parseConfigIds(meterConfigIds);
  const { startTime, endTime } = toStartEnd('hour', deviceFilters.meterPower.date, null, siteTimezone);
  // An empty meterId becomes undefined, so the query gets no device id instead of a blank one.
  const meter = { siteId, deviceId: meterId || undefined, configIds };
  const curve = useMeterPower({ ...meter, startTime, endTime, timeZone: siteTimezone });
  return (
    <ViewerFrame of={curve} title={t('device-v2.analysis.meterPower')} controls={<DayPicker filter="meterPower" />}>
      {(height) => <MeterPowerChart data={curve.last ?? nothing} height={height} isLoading={curve.isLoading} />}
    </ViewerFrame>
  );
}
