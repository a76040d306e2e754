import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { getNestedText } from '@/models/smartHome/actionItems';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import type { SmartHomeRecordTone } from '@/models/smartHome/records';

/** One column of a device page's strip of values. */
export type DeviceMetric = {
  key: string;
  /** A key of the smart-home texts, unless `translateLabel` is false. */
  label: string;
  value: string;
  tone?: SmartHomeRecordTone;
  /** The tone decides the colour also when it is "normal"; else the value's own words do. */
  tonePriority?: boolean;
  translateLabel?: boolean;
  translateValue?: boolean;
};

const firstPresent = (...values: unknown[]) => values.find((value) => !isMissing(value));

export const resolveRoomName = (deviceInfo: Loose, deviceAttrInfo: Loose) =>
  firstText(
    deviceInfo.roomName,
    deviceInfo.homeRoomName,
    deviceInfo.roomDisplayName,
    getNestedText(deviceInfo, 'room', 'roomName', 'name'),
    deviceAttrInfo.roomName,
    deviceAttrInfo.homeRoomName,
    getNestedText(deviceAttrInfo, 'room', 'roomName', 'name'),
  ) || DEVICE_EMPTY_TEXT;

function readOnlineValue(deviceInfo: Loose, deviceAttrInfo: Loose): boolean | null {
  const status = toText(firstPresent(deviceAttrInfo.communicationStatus, deviceInfo.communicationStatus));
  if (status === '1' || status === '0') return status === '1';
  const online = toText(firstPresent(deviceAttrInfo.online, deviceInfo.online));
  if (online === 'true' || online === '1') return true;
  return online === 'false' || online === '0' ? false : null;
}

const readOnlineName = (deviceInfo: Loose, deviceAttrInfo: Loose) => firstText(deviceAttrInfo.communicationStatusName, deviceInfo.communicationStatusName);

/** Whether the device can be reached; null while nobody has said so, which is not offline. */
export function resolveOnlineActive(deviceInfo: Loose, deviceAttrInfo: Loose): boolean | null {
  const told = readOnlineValue(deviceInfo, deviceAttrInfo);
  if (told !== null) return told;
  const name = readOnlineName(deviceInfo, deviceAttrInfo).toLowerCase();
  if (name === 'online' || name === '在线') return true;
  return name === 'offline' || name === '离线' ? false : null;
}

/** A state in the service's own words, else in the app's; grey while it is unknown. */
const toStateMetric = (key: string, label: string, name: string, state: { tone: SmartHomeRecordTone; word: string } | null): DeviceMetric => ({
  key,
  label,
  value: name || (state?.word ?? DEVICE_EMPTY_TEXT),
  tone: state?.tone ?? (name ? undefined : 'muted'),
  tonePriority: state !== null,
  translateValue: !name && state !== null,
});

function resolveStatusMetric(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceMetric {
  const alarm = toText(firstPresent(deviceAttrInfo.alarmStatus, deviceInfo.alarmStatus));
  const name = firstText(deviceAttrInfo.alarmStatusName, deviceInfo.alarmStatusName);
  const state = !alarm ? null : alarm === '0' ? ({ tone: 'normal', word: '正常' } as const) : ({ tone: 'danger', word: '告警' } as const);
  return toStateMetric('status', '状态', name, state);
}

function resolveOnlineMetric(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceMetric {
  const isOnline = readOnlineValue(deviceInfo, deviceAttrInfo);
  const state = isOnline === null ? null : isOnline ? ({ tone: 'normal', word: '在线' } as const) : ({ tone: 'muted', word: '离线' } as const);
  return toStateMetric('communication', '通信', readOnlineName(deviceInfo, deviceAttrInfo), state);
}

/** What every device page tells: the battery when there is one, the state, the link. */
export function resolveBaseMetrics(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceMetric[] {
  const battery = firstText(deviceInfo.batteryRemainPercent, deviceAttrInfo.batteryRemainPercent);
  return [
    ...(battery ? [{ key: 'battery', label: '电池', value: battery.includes('%') ? battery : `${battery}%`, tone: 'normal' } satisfies DeviceMetric] : []),
    resolveStatusMetric(deviceInfo, deviceAttrInfo),
    resolveOnlineMetric(deviceInfo, deviceAttrInfo),
  ];
}

export const resolveDeviceVisualData = (deviceInfo: Loose, deviceAttrInfo: Loose) =>
  resolveSmartHomeDeviceVisual(deviceInfo, deviceAttrInfo, { context: 'detail' });
