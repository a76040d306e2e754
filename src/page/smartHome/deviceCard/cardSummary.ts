import { estimateTextWidth } from '@/components/charts/labels';
import { firstText, isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { isDeviceAlarmActive } from '@/models/energyDevices/deviceOverview';
import { getSmartHomeCardSummaryKind } from '@/models/smartHome/deviceRegistry';
import { isSmartHomeDeviceOffline } from '@/models/smartHome/deviceRoute';
import { onOffWords, readOnOff } from '@/models/smartHome/points';
import { inferSmartHomeRecordTone, type SmartHomeRecordTone } from '@/models/smartHome/records';
import { findLabelledSwitch, resolveDeviceOnOffStatus, resolveSwitchStatusLabel } from '../commands/switching';
import { SMART_HOME_DEVICE_CARD_LAYOUT as layout } from './deviceCardLayout';

type CardTone = SmartHomeRecordTone | 'room' | 'success' | 'value';

export type CardSummaryItem = {
  text: string;
  tone: CardTone;
  /** The text is a key of the smart-home texts. */
  translateText?: boolean;
};

const colors: Record<CardTone, string> = {
  room: 'rgba(255,255,255,0.46)',
  accent: '#16C7FF',
  danger: '#FF3B3B',
  muted: '#9BA3AF',
  plain: '#F4F6FA',
  success: '#28D879',
  normal: '#28D879',
  value: 'rgba(255,255,255,0.68)',
};

export const getCardSummaryColor = (tone: CardTone) => colors[tone];

function resolveRealDataMetricText(metric: unknown): string {
  if (!isRecord(metric)) return toText(metric);
  const shown = firstText(metric.displayValue, metric.valueShow);
  const value = toText(metric.dataValue ?? metric.value ?? metric.originalValue);
  return shown || (value && value + toText(metric.unit));
}

function resolveRealDataSummaryItems(realData: unknown): CardSummaryItem[] {
  const metrics = Array.isArray(realData) ? realData : Object.values(isRecord(realData) ? realData : {});
  const getOrder = (metric: unknown, index: number) => {
    const order = Array.isArray(realData) && isRecord(metric) ? Number(metric.sortNo) : NaN;
    return Number.isFinite(order) ? order : index;
  };
  return metrics
    .map((metric: unknown, index) => ({ text: resolveRealDataMetricText(metric), order: getOrder(metric, index) }))
    .filter(({ text }) => text)
    .sort((a, b) => a.order - b.order)
    .map(({ text }) => ({ text, tone: inferSmartHomeRecordTone(text) }));
}

function resolveSwitchSummary(device: Loose): CardSummaryItem[] {
  const shown = toText(findLabelledSwitch(device)?.valueShow);
  if (shown) return [{ text: shown, tone: readOnOff(shown, onOffWords.picture) === 1 ? 'success' : 'value' }];
  const text = resolveSwitchStatusLabel(device);
  if (!text) return [];
  return [{ text, tone: readOnOff(text) === 1 ? 'success' : 'value', translateText: ['开', '关', '合', '分'].includes(text) }];
}

function resolveAlarmSummary({ alarmStatus }: Loose): CardSummaryItem[] {
  if (isDeviceAlarmActive(alarmStatus)) return [{ text: '告警', tone: 'danger', translateText: true }];
  return toText(alarmStatus) ? [{ text: '正常', tone: 'success', translateText: true }] : [];
}

function resolveStatusItems(device: Loose, isRoomTile: boolean): CardSummaryItem[] {
  if (isRoomTile && isSmartHomeDeviceOffline(device)) return [{ text: '离线', tone: 'muted', translateText: true }];
  const kind = isRoomTile ? 'realData' : getSmartHomeCardSummaryKind(device.devTypeId ?? device.deviceTypeId);
  if (kind === 'none') return [];
  if (kind === 'alarmStatus') return resolveAlarmSummary(device);
  return kind === 'onOffStatus' ? resolveSwitchSummary(device) : resolveRealDataSummaryItems(device.realData);
}

/** What the line under a device's name tells. */
export function resolveCardSummaryItems(device: Loose, { roomTile = false, roomDisplayText }: { roomTile?: boolean; roomDisplayText?: unknown } = {}) {
  const room = toText(roomDisplayText);
  return [...(room ? [{ text: room, tone: 'room' } satisfies CardSummaryItem] : []), ...resolveStatusItems(device, roomTile)];
}

/** What a room's name keeps of the line beside its readings. */
export const ROOM_SHARE = 0.25;
/** What the line before an item takes. */
const SEPARATOR = 10;

/** How many items the line under a device's name holds: readings show whole or not at all, and the room's name gives way to them. */
export function countFittingItems(texts: readonly string[], hasRoom: boolean, width: number): number {
  let left = hasRoom ? width * (1 - ROOM_SHARE) : width + SEPARATOR;
  const firstLeftOut = texts.findIndex((text, index) => {
    if (hasRoom && index === 0) return false;
    left -= SEPARATOR + estimateTextWidth(text, layout.summaryFontSize);
    return left < 0;
  });
  // The first reading shows in any case, cut if need be.
  return firstLeftOut < 0 ? texts.length : Math.max(firstLeftOut, hasRoom ? 2 : 1);
}

/** Whether a device's power button is lit: by the state that a press flips, else by the word for its switch. */
export const isPowerOn = (device: Loose) => (resolveDeviceOnOffStatus(device) ?? readOnOff(resolveSwitchStatusLabel(device))) === 1;

export function resolveCurtainCardState({ onOffStatus }: Loose): 'on' | 'off' | 'default' {
  const state = readOnOff(onOffStatus, onOffWords.curtain);
  return state === null ? 'default' : state === 1 ? 'on' : 'off';
}
