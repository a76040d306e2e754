/*
 * Turns a sensor's points into the status rows of its page, with a fallback label taken from its
 * type name.
 */
import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { resolveStatusMetrics } from './switchState';

const labels = [
  ['烟雾', '烟雾状态'],
  ['水浸', '水浸状态'],
  ['人体', '人体状态'],
  ['气体', '气体状态'],
] as const;

/** The name for a sensor's state when its point has none. */
function resolveMainStatusLabel(deviceInfo: Loose, deviceAttrInfo: Loose): string {
  const typeName = firstText(deviceInfo.deviceTypeName, deviceAttrInfo.deviceTypeName);
  // The first matching pair wins: a type name containing 水浸 gives 水浸状态, and one without a match
  // gives 设备状态.
  return labels.find(([word]) => typeName.includes(word))?.[1] ?? '设备状态';
}

export const resolveStatusItems = (deviceInfo: Loose, deviceAttrInfo: Loose) =>
  resolveStatusMetrics([deviceInfo, deviceAttrInfo], resolveMainStatusLabel(deviceInfo, deviceAttrInfo));
