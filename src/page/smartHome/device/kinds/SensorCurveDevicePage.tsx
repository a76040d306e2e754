import type { SmartHomeDevicePageProps } from '@/hooks/useSmartHomeControlFlow';
import { listRunPoints, readCurve, sortSlots } from '@/models/smartHome/deviceCurves';
import { collectDevicePointConfigIds, normalizeDevicePointCurve } from '@/models/smartHome/histories';
import { useDeviceCurve } from '@/queries/smartHomeDevice';
import { useUser } from '@/stores/useUser';
import { CurveCard } from '../records/CurveCard';
import type { HistoryDay } from '../records/DeviceRecordTabs';
import { SensorDevicePage } from './SensorDevicePage';

const palette = ['#60a5fa', '#f59e0b', '#34d399', '#f472b6', '#a78bfa'];

/** A sensor whose history is a curve. */
export const SensorCurveDevicePage = (props: SmartHomeDevicePageProps) => (
  <SensorDevicePage {...props} historyContent={(day) => <SensorHistoryCurve {...props} {...day} />} />
);

function SensorHistoryCurve({ deviceInfo, deviceAttrInfo, homeId, deviceId, startTime, endTime, refreshKey }: SmartHomeDevicePageProps & HistoryDay) {
  const { siteTimezone } = useUser();
  const own = collectDevicePointConfigIds(deviceInfo, deviceAttrInfo);
  const query = { homeId, deviceId, startTime, endTime };
  const { curve, isLoading, hasFailed, refresh } = useDeviceCurve({
    ...query,
    refreshKey,
    points: own.join('|'),
    read: async () => {
      const listed = await listRunPoints(query, [deviceInfo, deviceAttrInfo]);
      return normalizeDevicePointCurve(await readCurve(query, listed.length > 0 ? listed : own), siteTimezone);
    },
  });
  const { times = [], series = [] } = curve ?? {};
  const inOrder = sortSlots(times);
  const [unitLeft = '', unitRight] = [...new Set(series.map(({ unit }) => unit).filter(Boolean))];
  return (
    <CurveCard
      state={isLoading ? 'loading' : hasFailed ? 'failed' : curve?.hasHistoryData ? 'ready' : 'empty'}
      onRetry={() => void refresh()}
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
