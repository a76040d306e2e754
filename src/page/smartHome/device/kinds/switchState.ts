import { firstText } from '@/lib/read';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { actionItemLabel, actionItemValue, hasActionItemDisplayLabel, hasActionItemDisplayValue } from '@/models/smartHome/actionItems';
import { getActionItems, isBatteryActionItem, isFixedSmartHomeDisplayText, parseExtInfo } from '@/models/smartHome/actionItems';
import { readKnownCommandId, readPointConfigId, type OnOff } from '@/models/smartHome/points';
import type { DeviceMetric } from '../deviceDetail';
import type { SmartHomeControlCommand } from '../../commands/switching';

/** What a page tells about the switch of its device. */
export type DeviceSwitchState = {
  title: string;
  /** The title is the app's own word, a key of the smart-home texts. */
  translateTitle: boolean;
  /** The state in words; empty while it is unknown. */
  label: string;
  translateLabel: boolean;
  status: OnOff | null;
};

export type SwitchWords = { title: string; off: string; on: string };

export const getStateWord = (status: OnOff | null, { off, on }: SwitchWords) => (status === null ? '' : status === 1 ? on : off);

/** The state that a point of the device tells, in the device's own words when it has any. */
export function readSwitchItem(item: Loose, words: SwitchWords, normalize: (value: unknown) => OnOff | null): DeviceSwitchState {
  const [title, shown] = [toText(item.label), toText(item.valueShow)];
  const status = normalize(firstText(item.value, item.originalValue));
  const label = shown || getStateWord(status, words);
  return { title: title || words.title, translateTitle: !title, label, translateLabel: !shown && isFixedSmartHomeDisplayText(label), status };
}

/** Some devices write their state as a bare number, which says nothing to people. */
export function getShownLabel({ label, translateLabel, status }: DeviceSwitchState, words: SwitchWords): { text: string; isKey: boolean } {
  const isBareNumber = /^\d+(\.\d+)?$/.test(label);
  return isBareNumber && status !== null ? { text: getStateWord(status, words), isKey: true } : { text: label, isKey: translateLabel };
}

/** What a press sends through a control point. */
export function toControlCommand(item: Loose | undefined, target: OnOff): SmartHomeControlCommand | null {
  if (!item) return null;
  return {
    actionItemField: readKnownCommandId(item),
    value: firstText(parseExtInfo(item).value, item.value, item.originalValue, target),
    nextOnOffStatus: target,
  };
}

/** The words of the device's other points: everything but its battery, and what stands elsewhere on the page. */
export function resolveStatusMetrics(sources: Loose[], fallbackLabel: string, isElsewhere: (item: Loose) => boolean = () => false): DeviceMetric[] {
  return getActionItems(...sources).flatMap((item, index) => {
    const value = actionItemValue(item, { forceKeepFallback: true });
    if (!value || isBatteryActionItem(item) || isElsewhere(item)) return [];
    return {
      key: `${readPointConfigId(item) || `status-${index}`}-${index}`,
      label: actionItemLabel(item, fallbackLabel),
      value,
      translateLabel: !hasActionItemDisplayLabel(item),
      translateValue: !hasActionItemDisplayValue(item) && isFixedSmartHomeDisplayText(value),
    };
  });
}
