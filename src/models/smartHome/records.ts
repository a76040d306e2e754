import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

export { firstText as pickText } from '@/lib/read';
export { toText as displayText } from '@/lib/text';

type SmartHomeActionDetail = Loose & { actionItem: unknown[]; actionItemValue: unknown[] };

/** How a status reads: healthy, a fault, gone, something going on, or nothing special. */
export type SmartHomeRecordTone = 'normal' | 'danger' | 'muted' | 'accent' | 'plain';

/** The id of an entry of a device list. */
export const readDeviceId = ({ deviceId, id }: Loose) => toText(deviceId ?? id);

/** The device's own list of points, as the service gives it. */
export const readPoints = ({ actionItem, actionItemValue }: Loose): unknown => (Array.isArray(actionItem) ? actionItem : actionItemValue);

const nestingFields = ['deviceInfo', 'actionItem', 'actionItemValue', 'actionChildList', 'children', 'items', 'list', 'records'];

/** The record and all that it holds, at any depth. */
export function flattenObjects(value: unknown): Loose[] {
  if (Array.isArray(value)) return value.flatMap(flattenObjects);
  return isRecord(value) ? [value, ...nestingFields.flatMap((field) => flattenObjects(value[field]))] : [];
}

/** A device's answer with the fields of its device and one list of points. */
export function normalizeSmartHomeActionDetail(data: unknown): SmartHomeActionDetail | Record<string, never> {
  if (!isRecord(data)) return {};
  const points = readPoints(data);
  const list = Array.isArray(points) ? points : [];
  return { ...data, ...(isRecord(data.deviceInfo) && data.deviceInfo), actionItem: list, actionItemValue: list };
}

/** The first rule that fits decides: "no alarm" is healthy although it speaks of an alarm. */
const toneRules: [RegExp, SmartHomeRecordTone][] = [
  [/^$/, 'muted'],
  [/无告警|没有告警|^no alarms?$/, 'normal'],
  [/告警|异常|故障|alarm|error/, 'danger'],
  [/正常|恢复|在线|^(normal|online)$/, 'normal'],
  [/离线|^offline$/, 'muted'],
  [/开|合闸|有人|^合$|^(on|open|opened|enabled|active|occupied|presence detected|motion detected)$/, 'accent'],
];

export function inferSmartHomeRecordTone(value: unknown): SmartHomeRecordTone {
  const text = toText(value).toLowerCase();
  return toneRules.find(([pattern]) => pattern.test(text))?.[1] ?? 'plain';
}
