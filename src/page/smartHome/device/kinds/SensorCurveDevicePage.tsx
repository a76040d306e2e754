/*
 * Extends the plain sensor page with a curve for the chosen history day. The point ids found in
 * the device's records go into the curve query, which turns the rows into times and series in the
 * site's time zone. The chart then gets everything in one common time order, with at most two
 * units on its axes.
 */
import { collectDevicePointConfigIds, normalizeDevicePointCurve, sortSlots } from '@/models/smartHome/histories';
import { useDeviceCurve } from '@/queries/deviceRecords';
import { useUser } from '@/stores/useUser';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { CurveCard } from '../records/CurveCard';
import type { HistoryDay } from '../records/DeviceRecordTabs';
import { SensorDevicePage } from './SensorDevicePage';

const palette = ['#60a5fa', '#f59e0b', '#34d399', '#f472b6', '#a78bfa'];

/** A sensor whose history is a curve. */
export const SensorCurveDevicePage = (props: SmartHomeDevicePageProps) => (
  <SensorDevicePage {...props} historyContent={(day) => <SensorHistoryCurve {...props} {...day} />} />
);

function SensorHistoryCurve({ deviceInfo, deviceAttrInfo, siteId, deviceId, startTime, endTime, refreshKey }: SmartHomeDevicePageProps & HistoryDay) {
  const { siteTimezone } = useUser();
  const own = collectDevicePointConfigIds(deviceInfo, deviceAttrInfo);
  const curve = useDeviceCurve({
    siteId,
    deviceId,
    startTime,
    endTime,
    refreshKey,
    about: [deviceInfo, deviceAttrInfo],
    points: own,
    // Listed points win as a whole; the ids from the device's records step in when the list is
    // empty.
    choosePoints: (listed) => (listed.length > 0 ? listed : own),
    draw: (rows) => normalizeDevicePointCurve(rows, siteTimezone),
  });
  const { times = [], series = [] } = curve.data ?? {};
  // One ordering is made from the times and applied to the times and to every series, so each
  // value stays with its own moment.
  const inOrder = sortSlots(times);
  // Distinct units in order of appearance, empty ones dropped. With ℃, % and ppm, ℃ goes left and
  // % right, and the ppm series is drawn against the left axis too.
  const [unitLeft = '', unitRight] = [...new Set(series.map(({ unit }) => unit).filter(Boolean))];
  return (
    <CurveCard
      of={curve}
      isEmpty={!curve.data?.hasHistoryData}
      times={inOrder(times)}
      series={series.map(({ name, unit, values }, index) => ({
        name,
        color: palette[index % palette.length]!,
        data: inOrder(values),
        axis: unitRight && unit === unitRight ? 'right' : 'left',
      }))}
      unitLeft={unitLeft}
      unitRight={unitRight}
    />
  );
}
