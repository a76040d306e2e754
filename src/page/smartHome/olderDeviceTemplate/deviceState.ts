/*
 * Turns the loosely typed records of one device into what a template can show: states made of
 * label and tone, metric tiles, and a day test for alarms. The online and alarm readers take the
 * attribute record before the device record, and all three state readers end in the same helper.
 * Nothing is kept between calls, so they may run in any order.
 */
import { firstText, readRecords, type Loose } from '@/lib/read';
import { formatDayKeyFromTs, readInstant } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { EMPTY_TEXT, isFixedSmartHomeDisplayText } from '@/models/smartHome/actionItems';
import type { SmartHomeRecordTone } from '@/models/smartHome/records';
import type { AlarmRecord } from '@/services/api/alarms';
import { findLabelledSwitch, resolveSwitchStatusLabel } from '../commands/switching';

/** `isKey`: the label is the app's own word, to be shown in the user's language. */
export type DeviceState = { label: string; isKey: boolean; tone: SmartHomeRecordTone };

/**
 * The service's own text wins and is shown as it stands. Without it the key is used and flagged
 * for translation; with neither, the placeholder is shown and isKey stays false, so it isn't
 * looked up as a word.
 */
const toState = (own: string, key: string, tone: SmartHomeRecordTone): DeviceState => ({ label: own || key || EMPTY_TEXT, isKey: !own && key !== '', tone });

export function readOnlineState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceState {
  const name = firstText(deviceAttrInfo.communicationStatusName, deviceInfo.communicationStatusName);
  const status = firstText(deviceAttrInfo.communicationStatus, deviceInfo.communicationStatus);
  // The status code settles the tone, and the name is matched only when there is no code. A lone
  // name "Online" gives normal; code "0" gives muted whatever the name says.
  const isOnline = status ? status === '1' : /^(在线|online)$/i.test(name);
  return toState(name, status === '1' ? '在线' : status === '0' ? '离线' : '', isOnline ? 'normal' : 'muted');
}

export function readAlarmState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceState {
  const name = firstText(deviceAttrInfo.alarmStatusName, deviceInfo.alarmStatusName);
  const status = firstText(deviceAttrInfo.alarmStatus, deviceInfo.alarmStatus);
  // A missing status is no alarm, but neither is it proof of none: the key below then stays empty
  // and the placeholder appears instead of 无告警. Status "2" counts as an alarm, "0" does not.
  const hasAlarm = status !== '' && status !== '0';
  return toState(name, hasAlarm ? '有告警' : status && '无告警', hasAlarm ? 'danger' : 'muted');
}

export function readSwitchState(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceState {
  const label = resolveSwitchStatusLabel(deviceInfo, deviceAttrInfo);
  // The label is the service's own if the switch carries a valueShow, or if the text isn't one of
  // the app's fixed ones. Otherwise it goes on as a key to be translated.
  const isOwn = toText(findLabelledSwitch(deviceInfo, deviceAttrInfo)?.valueShow) !== '' || !isFixedSmartHomeDisplayText(label);
  return toState(isOwn ? label : '', label, label === '开' || label === '合' ? 'accent' : 'muted');
}

export type DeviceMetricTile = { label: string; value: string; unit: string };

/** What the device measures; a label is empty where the service names none. */
export function readMetricTiles(deviceInfo: Loose, deviceAttrInfo: Loose): DeviceMetricTile[] {
  // The first of these that is an array is used alone, even when it is empty; the lists are not
  // merged.
  const lists = [deviceInfo.actionItem, deviceAttrInfo.actionItem, deviceInfo.actionItemValue, deviceAttrInfo.actionItemValue];
  return readRecords(lists.find(Array.isArray)).map(({ label, name, value, val, unit }) => ({
    label: firstText(label, name),
    value: firstText(value, val) || EMPTY_TEXT,
    unit: toText(unit),
  }));
}

/** Whether an alarm began on this day, by the service's text or by the phone's clock. */
export function isAlarmOfDay({ startTimeStr, startTime }: AlarmRecord, day: string): boolean {
  // A prefix is enough, so a time of day after the date does no harm. The day must not be empty,
  // since every text starts with an empty one.
  if (toText(startTimeStr).startsWith(day)) return true;
  // Below 1e12 the number is taken for seconds: 1700000000 becomes 1700000000000 before its day is
  // worked out.
  const instant = readInstant(startTime);
  // Some records count seconds.
  return formatDayKeyFromTs(instant < 1e12 ? instant * 1000 : instant) === day;
}
