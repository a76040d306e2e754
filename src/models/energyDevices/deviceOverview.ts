/*
 * Flattens the device monitor's answer, which is grouped by type, into one list of devices with
 * tabs, and derives pictures and alarms. toDeviceOverview gives a group its category, skips those
 * without one, and has toDevice and toMetrics turn raw fields into display text. editDevices
 * builds a changed result from a finished one, and forgetReadings uses it to blank what was
 * measured. Types of the service and categories of the app are different names, joined only by the
 * `categories` map.
 */
import { firstText, isRecord, readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { DEVICE_EMPTY_TEXT, toDeviceDisplayText } from '@/lib/displayText';
import { isMissing, toText } from '@/lib/text';

export type DeviceCategory = 'pcs' | 'battery' | 'communicationRod' | 'meter' | 'pv' | 'chargingPile' | 'smartPanel';

/** The pages of energy devices, below `/page/devices-v2/devices`. */
export const energyDevicePages = {
  pcs: 'inverter',
  battery: 'battery',
  communicationRod: 'communicationRod',
  meter: 'meter',
  pv: 'pv',
  chargingPile: 'chargingPile',
  smartPanel: 'smartPanel',
} as const satisfies Record<DeviceCategory, string>;

/** The device types of the service that have a place in the app. */
const categories = new Map<string, DeviceCategory>([
  ['pcs', 'pcs'],
  ['battery', 'battery'],
  ['communicationRod', 'communicationRod'],
  ['meter', 'meter'],
  ['pv', 'pv'],
  ['charging_pile', 'chargingPile'],
  ['smartPanel', 'smartPanel'],
]);

type DeviceOverviewTab = { key: DeviceCategory | 'all'; label: string };

export type DeviceOverviewMetric = { key: string; label: string; value: string; unit: string };

export type DeviceOverviewItem = {
  homeId: string;
  parentId?: string;
  deviceId: string;
  deviceTypeId: string;
  category: DeviceCategory;
  categoryName: string;
  deviceName: string;
  sn: string;
  imageType: DeviceCategory;
  /** 1 online, 0 offline; absent when nobody knows. */
  onlineStatus?: number;
  onlineStatusName: string;
  /**
   * Passed on as the service sent it; isDeviceAlarmActive decides what it means.
   */
  alarmStatus: unknown;
  /** Above 0 discharging, below 0 charging; absent when neither. */
  workStatus?: number;
  metrics: DeviceOverviewMetric[];
  factoryType: string;
};

export type DeviceOverviewResult = {
  tabs: DeviceOverviewTab[];
  /** The devices of the asked category. */
  list: DeviceOverviewItem[];
  /**
   * The devices of all categories that have a place in the app, whichever one was asked for.
   */
  allList: DeviceOverviewItem[];
  /** Every type that the site has, also those without a place in the app. */
  deviceTypeIds: string[];
};

type ChargerPicture = 'device_factory_0012' | 'device_factory_0013';
/** A charger is also drawn with its plug in the car. */
export type DevicePictureName = 'inverter' | 'storage' | 'communicationRod' | 'meter' | 'solar' | 'smartPanel' | ChargerPicture | `${ChargerPicture}-charging`;

/**
 * "pcs" is absent on purpose of the fallback: a kind not found here is drawn as an inverter.
 */
const pictures = new Map<string, DevicePictureName>([
  ['battery', 'storage'],
  ['communicationRod', 'communicationRod'],
  ['meter', 'meter'],
  ['pv', 'solar'],
  ['smartPanel', 'smartPanel'],
]);

/** Which picture shows a device; a charger's depends on its maker. */
export function resolveDeviceImageSource(kind: unknown, factoryType?: unknown): DevicePictureName {
  // Both spellings of a charger are accepted, the service's and the app's. A maker other than
  // 0013, or none, gets the 0012 picture.
  const text = toText(kind);
  if (text !== 'chargingPile' && text !== 'charging_pile') return pictures.get(text) ?? 'inverter';
  return toText(factoryType) === 'device_factory_0013' ? 'device_factory_0013' : 'device_factory_0012';
}

/**
 * Blank, null and 0 are silence; other values, including words, count as an alarm.
 */
export const isDeviceAlarmActive = (alarmStatus: unknown) => !['', '0'].includes(toText(alarmStatus));

/**
 * Splits "-12.5 kW" into "-12.5" and " kW". The `s` flag lets the rest run over line breaks, so a
 * number at the start is enough to match.
 */
const LEADING_NUMBER = /^(-?\d+(?:\.\d+)?)(.*)$/s;

function readMetricValue({ dataValue, displayValue, unit }: Loose): { value: string; unit: string } {
  // Tested as text, so a 0 or "0" counts as a reading and does not fall through to displayValue.
  if (toText(dataValue)) return { value: toDeviceDisplayText(dataValue), unit: toText(unit) };
  const text = toDeviceDisplayText(displayValue);
  const match = LEADING_NUMBER.exec(text);
  // With a leading number the unit comes from the text itself, even if that leaves it empty; the
  // separate unit is used only for texts such as "Normal".
  return match ? { value: match[1]!, unit: match[2]!.trim() } : { value: text, unit: toText(unit) };
}

function toMetrics(realData: unknown): DeviceOverviewMetric[] {
  return readRecords(realData)
    .map((entry, index) => {
      const { field, labelI18nKey, displayName, sortNo } = entry;
      // The key prefers the stable field name and the label the display name. The position makes a
      // key for an entry that has neither.
      const metric = {
        key: firstText(field, labelI18nKey, displayName) || `metric-${index}`,
        label: toDeviceDisplayText(firstText(displayName, labelI18nKey, field)),
        ...readMetricValue(entry),
      };
      // An entry without a number takes its position, on the same scale as sortNo: one at index 1
      // comes before a sortNo of 2. The sort is stable, so equal orders stay as sent.
      return { metric, order: isMissing(sortNo) ? index : toFiniteNumber(sortNo) };
    })
    .sort((a, b) => a.order - b.order)
    .map(({ metric }) => metric);
}

function toDevice(device: Loose, group: Loose, category: DeviceCategory, siteId: string): DeviceOverviewItem {
  // The property is left out when there is no parent. A parent of 0 is kept, as the text "0" is
  // truthy.
  const parentId = toText(device.parentId);
  // Unreadable input ends as 0 like an idle battery, and 0 is left out below, so a present
  // workStatus has a direction.
  const workStatus = toFiniteNumber(device.chargeOrDischarge);
  return {
    homeId: siteId,
    ...(parentId && { parentId }),
    deviceId: toText(device.deviceId),
    deviceTypeId: toText(group.deviceTypeId),
    category,
    categoryName: toText(group.deviceTypeName) || category,
    deviceName: toDeviceDisplayText(device.deviceName),
    sn: toDeviceDisplayText(device.iotGatewaySn),
    imageType: category,
    onlineStatus: toFiniteNumber(device.communicationStatus),
    onlineStatusName: toDeviceDisplayText(device.communicationStatusName),
    alarmStatus: device.alarmStatus,
    ...(workStatus !== 0 && { workStatus }),
    metrics: toMetrics(device.realData),
    factoryType: toText(device.factoryType),
  };
}

/** The site's energy devices, from the answer of the device monitor. */
export function toDeviceOverview(data: unknown, siteId: string, category: DeviceCategory | 'all' = 'all'): DeviceOverviewResult {
  const groups = readRecords(isRecord(data) ? data.deviceTypes : undefined);
  // A Map keeps the order of insertion, so "all" stays the first tab and the others follow as
  // their types first appear.
  const labels = new Map<DeviceCategory | 'all', string>([['all', 'all']]);
  const allList: DeviceOverviewItem[] = [];
  for (const group of groups) {
    const groupCategory = categories.get(toText(group.deviceTypeId));
    if (!groupCategory) continue;
    // Set before the devices are read, so a known type without devices still gets a tab. The first
    // group of a category names it, and later ones do not rename it.
    if (!labels.has(groupCategory)) labels.set(groupCategory, toText(group.deviceTypeName) || groupCategory);
    allList.push(
      ...readRecords(group.deviceList)
        .map((device) => toDevice(device, group, groupCategory, siteId))
        .filter(({ deviceId }) => deviceId),
    );
  }
  // For "all", `list` and `allList` are the same array, so changing one in place would change
  // both.
  return {
    tabs: [...labels].map(([key, label]) => ({ key, label })),
    list: category === 'all' ? allList : allList.filter((device) => device.category === category),
    allList,
    deviceTypeIds: groups.map(({ deviceTypeId }) => toText(deviceTypeId)).filter(Boolean),
  };
}

/** The same list with every device changed; null takes one out. */
export function editDevices(overview: DeviceOverviewResult, change: (device: DeviceOverviewItem) => DeviceOverviewItem | null): DeviceOverviewResult {
  // `change` runs separately for the two lists, so a device in both is passed twice and yields two
  // objects. It should depend on nothing but the device it gets.
  const edit = (list: DeviceOverviewItem[]) => list.map(change).filter((device) => device !== null);
  // Tabs and type ids are carried over, so a tab stays even when its last device is taken out.
  return { ...overview, list: edit(overview.list), allList: edit(overview.allList) };
}

/** The devices without what they did when they were read. */
export const forgetReadings = (overview: DeviceOverviewResult) =>
  editDevices(overview, ({ onlineStatus: _online, workStatus: _work, ...device }) => ({
    ...device,
    onlineStatusName: DEVICE_EMPTY_TEXT,
    alarmStatus: null,
    metrics: device.metrics.map((metric) => ({ ...metric, value: DEVICE_EMPTY_TEXT })),
  }));
