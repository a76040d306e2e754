/*
 * Turns the action tree of a device into its detail view: identity, badges, a headline and lists
 * of metrics. buildDeviceOverview reads the items once and sorts them by the group in their
 * extInfo: 0 for badges, 1 for the headline and its list, 2 for secondary metrics, 3 for chips.
 * Name, serial number and alarm come from the device info, and from the query where that has none.
 * forgetFigures takes a finished detail and returns a copy without its readings.
 */
import { DEVICE_EMPTY_TEXT, isDeviceEmptyText, toDeviceDisplayText } from '@/lib/displayText';
import { parseRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getDeviceInfo, getItemDisplayValue, getNodeItems, namesPower, type DeviceDetailQuery } from './actionTree';
import { getDeviceBadgeColor, type BadgeColor } from './badgeColor';

export type DeviceDetailMetric = { key: string; label: string; value: string; unit: string };

export type DeviceStatusBadge = { key: string; label: string } & BadgeColor;

export type DeviceDetail = {
  overview: {
    deviceName: string;
    deviceTypeName?: string;
    sn: string;
    alarmStatus: unknown;
    badges: DeviceStatusBadge[];
    /** Small grey chips; they carry no unit. */
    group3Metrics: DeviceDetailMetric[];
  };
  /** The headline. */
  primaryMetric: DeviceDetailMetric;
  /**
   * The whole of group 1, including the item that the headline repeats.
   */
  primaryMetrics: DeviceDetailMetric[];
  secondaryMetrics: DeviceDetailMetric[];
};

const join = (...values: unknown[]) => values.map((value) => value ?? '').join('');

/** An item such as "Grid status: selling", which names a direction and measures nothing. */
function isStatusItem({ label, labelI18nKey, field, value, valueShow, originalValue }: Loose): boolean {
  const name = join(label, labelI18nKey, field);
  // Both tests must hold. The direction may stand in the name or the value, so "Grid status" with
  // "sell" is a direction, while "Grid status" with "normal" is still treated as a measurement.
  return /状态|status/i.test(name) && /送电|用电|购电|售电|feed|consum|buy|purchase|sell/i.test(name + join(value, valueShow, originalValue));
}

function findPrimaryItem(items: Loose[]): Loose | undefined {
  // Directions are set aside first, since one may carry a power unit and would win the search
  // below. They return only as the last resort, when the group holds nothing else; an empty group
  // gives undefined.
  const measured = items.filter((item) => !isStatusItem(item));
  return (
    measured.find(({ label, field, unit }) => namesPower(label, field, unit)) ??
    measured.find(({ value }) => Number.isFinite(Number(value))) ??
    measured[0] ??
    items[0]
  );
}

/** The device without what it did when it was read. */
export function forgetFigures(detail: DeviceDetail): DeviceDetail {
  // Key, label and unit survive, so the metrics keep their places while the values read "--".
  const forget = (metric: DeviceDetailMetric) => ({ ...metric, value: DEVICE_EMPTY_TEXT });
  return {
    overview: { ...detail.overview, alarmStatus: null, badges: [] },
    primaryMetric: forget(detail.primaryMetric),
    primaryMetrics: detail.primaryMetrics.map(forget),
    secondaryMetrics: detail.secondaryMetrics.map(forget),
  };
}

/** `toLabel` words the names of the metrics. */
export function buildDeviceOverview(root: Loose | null, query: DeviceDetailQuery, toLabel: (label: unknown) => string = toDeviceDisplayText): DeviceDetail {
  const toMetric = (item: Loose, fallbackKey: string): DeviceDetailMetric => ({
    key: toText(item.field) || fallbackKey,
    label: toLabel(item.label),
    value: getItemDisplayValue(item),
    unit: toText(item.unit),
  });
  const items = getNodeItems(root);
  // Groups are compared as text, so 1 and "1" are the same. An item without a readable group lands
  // in no list.
  const getGroup = (name: string) => items.filter(({ extInfo }) => toText(parseRecord(extInfo).group) === name);
  const primaryItems = getGroup('1');
  const primary = findPrimaryItem(primaryItems);
  const info = getDeviceInfo(root);
  return {
    overview: {
      deviceName: toDeviceDisplayText(isDeviceEmptyText(info.deviceName) ? query.deviceName : info.deviceName),
      deviceTypeName: isDeviceEmptyText(info.deviceTypeName) ? undefined : toText(info.deviceTypeName),
      sn: toDeviceDisplayText(isDeviceEmptyText(info.assetNo) ? query.sn : info.assetNo),
      alarmStatus: info.alarmStatus ?? query.alarmStatus ?? null,
      badges: getGroup('0').flatMap(({ field, value }, index) => {
        // The raw value is used, not the display value, because the badge colour is looked up by
        // the same text. An empty one makes no badge.
        const label = toText(value);
        return label ? [{ key: toText(field) || String(index), label, ...getDeviceBadgeColor(label) }] : [];
      }),
      group3Metrics: getGroup('3').map((item, index) => ({ ...toMetric(item, `group3-${index}`), unit: '' })),
    },
    primaryMetric: primary ? toMetric(primary, 'primary') : { key: 'primary', label: DEVICE_EMPTY_TEXT, value: DEVICE_EMPTY_TEXT, unit: '' },
    primaryMetrics: primaryItems.map((item, index) => toMetric(item, String(index))),
    secondaryMetrics: getGroup('2').map((item, index) => toMetric(item, String(index))),
  };
}
