import { DEVICE_EMPTY_TEXT, isDeviceEmptyText } from '@/lib/displayText';
import { toText } from '@/lib/text';
import type { DeviceDetail, DeviceDetailMetric } from '@/models/energyDevices/deviceDetail';

const isReal = ({ key, label, value }: DeviceDetailMetric) => key !== 'primary' || !isDeviceEmptyText(label) || !isDeviceEmptyText(value);

const getPrimaryMetrics = ({ primaryMetrics, primaryMetric }: DeviceDetail) => (primaryMetrics.length > 0 ? primaryMetrics : [primaryMetric]).filter(isReal);

export const hasPrimaryMetric = (detail: DeviceDetail) => getPrimaryMetrics(detail).length > 0;

type BatteryState = 'discharging' | 'charging' | 'idle';

type BatteryReading = {
  metric: DeviceDetailMetric;
  state: BatteryState;
  /** The charge as a whole number, or "--". */
  text: string;
  /** 0 empty to 4 full. */
  level: number;
};

function getBatteryState({ overview }: DeviceDetail): BatteryState {
  const status = overview.badges.find(({ label }) => /充|放|charg/i.test(label))?.label ?? '';
  if (/放电|discharg/i.test(status)) return 'discharging';
  return /充电|charg/i.test(status) ? 'charging' : 'idle';
}

export function readBattery(detail: DeviceDetail): BatteryReading {
  const metrics = getPrimaryMetrics(detail);
  const metric = metrics.find(({ label, key }) => /soc/i.test(label + key)) ?? metrics[0] ?? detail.primaryMetric;
  const value = toText(metric.value);
  const isKnown = value !== '' && Number.isFinite(Number(value));
  const charge = isKnown ? Math.min(100, Math.max(0, Number(value))) : 0;
  return { metric, state: getBatteryState(detail), text: isKnown ? String(Math.round(charge)) : DEVICE_EMPTY_TEXT, level: Math.round(charge / 25) };
}

type MeterState = 'buying' | 'selling' | 'other';

const direction = /送电|用电|购电|售电|feed|consum|buy|purchase|sell/i;

/** Whether the site buys or sells, in the service's words; null when the meter doesn't say. */
export function readMeterStatus({ primaryMetrics }: DeviceDetail): { text: string; state: MeterState } | null {
  const status = primaryMetrics.find(({ label, key, value }) => /状态|status/i.test(label + key) && direction.test(label + key + value));
  if (!status || isDeviceEmptyText(status.value)) return null;
  const text = status.value.trim();
  // The app itself calls what comes in from the grid "feed-out".
  if (/用电|consum|购电|buy|purchase|feed-?out/i.test(text)) return { text, state: 'buying' };
  return { text, state: /送电|feed|售电|sell/i.test(text) ? 'selling' : 'other' };
}

/** Small cards in rows of two; the first two stand beside the headline when there is one. */
export function layOutMetrics(detail: DeviceDetail) {
  const beside = hasPrimaryMetric(detail) ? detail.secondaryMetrics.slice(0, 2) : [];
  const rest = detail.secondaryMetrics.slice(beside.length);
  const rows = Array.from({ length: Math.ceil(rest.length / 2) }, (_, index) => rest.slice(2 * index, 2 * index + 2));
  return { beside, rows };
}
