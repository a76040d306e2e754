/*
 * Shows a temperature and humidity sensor, with the current values drawn onto the picture if the
 * device has a screen, and a history chart with two curves. The chart asks for the points named in
 * the device's records together with the listed ones, drops battery rows, and sorts the rest into
 * temperature and humidity. Temperature uses the left axis and humidity the right.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { toText } from '@/lib/text';
import {
  collectTemperatureHumidityConfigIds,
  mergeTemperatureHumidityConfigIds,
  normalizeTemperatureHumidityCurve,
  sortSlots,
} from '@/models/smartHome/histories';
import { useDeviceCurve } from '@/queries/deviceRecords';
import { useUser } from '@/stores/useUser';
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { CurveCard } from '../records/CurveCard';
import { DeviceRecordTabs, type HistoryDay } from '../records/DeviceRecordTabs';
import { SevenSegmentValue } from './SevenSegmentValue';
import { isBatteryRow, resolveTemperatureHumidityScreenData } from './temperatureHumidity';

/** A sensor for temperature and humidity; the picture of one with a screen shows what stands on it. */
export function TemperatureHumidityDevicePage(props: SmartHomeDevicePageProps) {
  const { deviceInfo, deviceAttrInfo } = props;
  // Resolved once, because the picture and the question whether there is a screen to write on both
  // depend on it.
  const visual = resolveDeviceVisualData(deviceInfo, deviceAttrInfo);
  return (
    <>
      <DeviceVisualRoom visual={visual} roomName={resolveRoomName(deviceInfo, deviceAttrInfo)}>
        {visual.screenKind && <TemperatureHumidityScreen data={resolveTemperatureHumidityScreenData(deviceInfo, deviceAttrInfo)} />}
      </DeviceVisualRoom>
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceRecordTabs {...props} historyContent={(day) => <TemperatureHumidityHistoryChart {...props} {...day} />} />
    </>
  );
}

/**
 * Lies over the whole picture and lets touches through to what is below. The digits are mere
 * shapes, so the label spells out both values for screen readers.
 */
function TemperatureHumidityScreen({ data: { temperature, humidity } }: { data: { temperature: string; humidity: string } }) {
  const { t } = useTranslation('smartHome');
  // 21 by 36 is the 28 by 48 glyph cell at three quarters, which keeps the digits evenly spaced.
  const digits = { digitWidth: 21, digitHeight: 36, unitFontSize: 12 };
  return (
    <View
      role="img"
      aria-label={`${t('温度')} ${temperature}, ${t('湿度')} ${humidity}`}
      pointerEvents="none"
      style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', gap: 7 }]}
    >
      <SevenSegmentValue value={temperature} {...digits} />
      <SevenSegmentValue value={humidity} {...digits} />
    </View>
  );
}

/**
 * Humidity is a percentage, so its axis has fixed ticks, whereas the temperature axis is given
 * none.
 */
const humidityTicks = [0, 25, 50, 75, 100];

function TemperatureHumidityHistoryChart(props: SmartHomeDevicePageProps & HistoryDay) {
  const { deviceInfo, deviceAttrInfo, siteId, deviceId, startTime, endTime, refreshKey } = props;
  const { t } = useTranslation('smartHome');
  const { siteTimezone } = useUser();
  // Ids from the device's own records, kept apart by measure; `all` is the flat list that the
  // query takes.
  const own = collectTemperatureHumidityConfigIds(deviceInfo, deviceAttrInfo);
  const curve = useDeviceCurve({
    siteId,
    deviceId,
    startTime,
    endTime,
    refreshKey,
    about: [deviceInfo, deviceAttrInfo],
    points: own.all,
    // Listed ids are added to the device's own ones, unlike on the plain curve page, where they
    // replace them.
    choosePoints: (listed) => mergeTemperatureHumidityConfigIds(own, listed).all,
    draw(all, listed) {
      // Battery rows may carry % just like humidity, so they have to go before the rows are sorted
      // into curves.
      const rows = all.filter((row) => !isBatteryRow(row));
      // The first row that names ℃ or ℉ sets the unit of the left axis; the % of humidity does not
      // match. If no row names one, the result is undefined and the chart falls back to ℃.
      const unit = rows.map((row) => toText(row.unit)).find((text) => /[℃℉]/.test(text));
      // The same merge as in `choosePoints`, so the rows are sorted by the very ids that were
      // asked for.
      return { ...normalizeTemperatureHumidityCurve(rows, mergeTemperatureHumidityConfigIds(own, listed), siteTimezone), unit };
    },
  });
  const { times = [], temperature = [], humidity = [] } = curve.data ?? {};
  const inOrder = sortSlots(times);
  return (
    <CurveCard
      of={curve}
      isEmpty={!curve.data?.hasHistoryData}
      times={inOrder(times)}
      series={[
        { name: t('温度'), color: '#f59e0b', data: inOrder(temperature) },
        { name: t('湿度'), color: '#60a5fa', data: inOrder(humidity), axis: 'right' },
      ]}
      unitLeft={curve.data?.unit ?? '℃'}
      unitRight="%"
      fixedRightTickValues={humidityTicks}
      fixedRightTickLabels={humidityTicks.map(String)}
    />
  );
}
