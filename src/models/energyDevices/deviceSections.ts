/*
 * Builds the running data and the settings entries of a device from two action trees. A section
 * comes from an item of the running tree that points, by targetActionType, to a child with that
 * actionType; the child's own items become the rows. Settings entries are taken straight from the
 * items of the other tree.
 */
import i18n from '@/i18n';
import { isDeviceEmptyText, toDeviceDisplayText } from '@/lib/displayText';
import { firstText, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getItemDisplayValue, getNodeChildren, getNodeItems } from './actionTree';

export type DeviceRunningSection = { key: string; title: string; items: { key: string; label: string; value: string }[] };

/** A form of settings; `targetActionType` names its description. */
export type DeviceSettingEntry = { key: string; title: string; targetActionType: string };

export type DeviceDetailSections = { runningSections: DeviceRunningSection[]; settingEntries: DeviceSettingEntry[] };

/** Labels that the service sends in Chinese only. */
const labelKeys = new Map([['电池功率', 'device-v2.analysis.batteryPower']]);

function getLocalizedDeviceLabel(label: unknown): string {
  const text = toDeviceDisplayText(label);
  // The lookup is by the exact Chinese text; other labels are shown as they came.
  const key = labelKeys.get(text);
  return key ? i18n.t(key) : text;
}

function toRow(item: Loose, index: number) {
  // The index at the end keeps keys apart when two rows share a configId. A name that is present
  // but blank gives "item-1", while a row with no name at all uses its index twice, as in "2-2".
  const { configId, field, targetActionType, label, unit } = item;
  return {
    key: `${toText(configId ?? field ?? targetActionType ?? label ?? index) || 'item'}-${index}`,
    label: getLocalizedDeviceLabel(label),
    value: getItemDisplayValue(item) + toText(unit),
  };
}

const toKey = (actionType: unknown) => toText(actionType).toLowerCase();

/** The running data, and the forms of settings, of a device. */
export function buildDeviceSections(runData: Loose | null, paramConfig: Loose | null): DeviceDetailSections {
  const children = getNodeChildren(runData);
  return {
    runningSections: getNodeItems(runData).flatMap(({ targetActionType, label }) => {
      // An item without a target is dropped here; otherwise its empty key would match a child that
      // has no type.
      const key = toText(targetActionType);
      const section = key && children.find(({ actionType }) => toKey(actionType) === toKey(key));
      if (!section) return [];
      return [{ key, title: toDeviceDisplayText(isDeviceEmptyText(label) ? section.actionName : label), items: getNodeItems(section).map(toRow) }];
    }),
    settingEntries: getNodeItems(paramConfig).map(({ label, targetActionType, field }, index) => ({
      key: String(index),
      title: toDeviceDisplayText(label),
      targetActionType: firstText(targetActionType, field),
    })),
  };
}
