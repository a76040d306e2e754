/*
 * Turns raw readings about a panel's controller into one record for display, and builds the ids
 * with which that controller is asked for. composeSmartPanelRoru merges the monitor's readings,
 * the list of inputs and the attributes in the panel's brief. Beside its numbers and on/off states
 * it puts flags that tell whether a reading was there. transformSmartPanelRoru takes that record
 * as its input and settles only the deviceInfo rows. Nothing is kept between calls.
 */
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { ControllerRequest } from '@/services/api/panel';
import { hasNumericValue, hasStrategyValue, resolveSmartPanelRunMode, resolveSmartPanelStrategy, toKey, toLabel } from './strategyWords';

/**
 * Makes spellings comparable: "Software_Version" and "softwareVersion" both become
 * "softwareversion". The result must match as a whole, not in part.
 */
const plain = (value: unknown) =>
  toText(value)
    .toLowerCase()
    .replace(/[\s_-]/g, '');

/** What a device's record says under one of these names, in whatever spelling; empty when it says nothing. */
function findBriefAttr(brief: Loose | null | undefined, ...names: string[]): string {
  const wanted = names.map(plain);
  // The first attribute in the list's order wins; the order of the names gives no priority. Any of
  // the four fields may carry the name.
  const attribute = readRecords(brief?.extendAttrs).find(({ englishName, chineseName, type, remark }) =>
    [englishName, chineseName, type, remark].some((name) => wanted.includes(plain(name))),
  );
  return toText(attribute?.value);
}

/** How the panel's controller names a panel. */
export function toSmartPanelApiRequest(panel: { deviceId?: unknown; homeId?: unknown }): ControllerRequest {
  // Trimmed before the check below, so an id of blanks counts as missing.
  const [homeId, smartPanelId] = [toText(panel.homeId), toText(panel.deviceId)];
  if (!homeId || !smartPanelId) throw new Error('Smart Panel request requires homeId and deviceId');
  return { homeId, smartPanelId };
}

export type ControllerInfoRow = { key: string; labelKey: string; value: string; status?: 'online' | 'offline' };

/** The panel's controller in one record, from its readings, its inputs and what is known of the panel. */
export function composeSmartPanelRoru(monitor: Loose | null | undefined, contacts: unknown, brief: Loose | null | undefined) {
  const { roruId, cpuRate, cpuRateUnit, memSize, memSizeUnit, memRate, communicationNormal, mode, modeMeaning, runStatus, runStatusMeaning } = monitor ?? {};
  // Only 1, as number or text, is online. A missing reading also ends up as offline here, so the
  // availability flag has to be asked first.
  const isOnline = Number(communicationNormal) === 1;
  const communicationStatus = isOnline ? ('online' as const) : ('offline' as const);
  const communicationStatusAvailable = hasNumericValue(communicationNormal);
  const firmwareVersion = findBriefAttr(brief, 'firmwareVersion', 'softwareVersion', '固件版本', '软件版本', '软件包版本');
  // memRate is a percentage of this total: 3.9 at 33.3 gives 1.2987, kept as the number 1.3.
  const memoryTotal = toFiniteNumber(memSize);

  // The order of these properties is the order of the rows, and each property name doubles as key
  // and labelKey. Rows with empty text are dropped further down; the three that fall back to
  // dashes stay.
  const info = {
    deviceId: roruId,
    gatewayName: brief?.deviceName,
    gatewayModel: brief?.deviceModel,
    serialNumber: brief?.assetNo,
    communicationStatus: communicationStatusAvailable ? communicationStatus : DEVICE_EMPTY_TEXT,
    runMode: hasNumericValue(mode) ? toText(modeMeaning) || resolveSmartPanelRunMode(mode) : DEVICE_EMPTY_TEXT,
    strategy: hasStrategyValue(runStatus, runStatusMeaning)
      ? toText(runStatusMeaning) || resolveSmartPanelStrategy(runStatus, runStatusMeaning)
      : DEVICE_EMPTY_TEXT,
    softwareVersion: firmwareVersion,
    registeredAt: findBriefAttr(brief, 'registeredAt', 'registrationTime', '注册时间'),
    lastOnlineAt: findBriefAttr(brief, 'lastOnlineAt', 'lastOnlineTime', '最后在线时间'),
    lastDeploymentAt: findBriefAttr(brief, 'lastDeploymentAt', 'lastDeploymentTime', '最近一次软件部署时间'),
  };
  return {
    deviceName: toLabel(brief?.deviceName),
    model: toLabel(brief?.deviceModel),
    operatingSystem: findBriefAttr(brief, 'os', 'operatingSystem', '操作系统') || undefined,
    firmwareVersion: firmwareVersion || undefined,
    cpuUsage: toFiniteNumber(cpuRate),
    cpuUnit: toText(cpuRateUnit) || '%',
    cpuAvailable: hasNumericValue(cpuRate),
    memoryTotal,
    memoryUsed: Number(((memoryTotal * toFiniteNumber(memRate)) / 100).toFixed(2)),
    memoryUnit: toText(memSizeUnit),
    memoryAvailable: hasNumericValue(memSize) && hasNumericValue(memRate),
    communicationStatus,
    communicationStatusAvailable,
    dryContacts: readRecords(contacts).map(({ pointName, status }, index) => {
      // Numbered by place in the whole list, from 1, so a nameless second input becomes DI2 even
      // if the first has a name.
      const id = toText(pointName) || `DI${index + 1}`;
      return { id, nameKey: toKey(id), displayName: toLabel(pointName), active: Number(status) === 1, statusAvailable: hasNumericValue(status) };
    }),
    deviceInfo: Object.entries(info).flatMap(([key, value]): ControllerInfoRow[] => (toText(value) ? [{ key, labelKey: key, value: toText(value) }] : [])),
  };
}
export type SmartPanelRoruRecord = ReturnType<typeof composeSmartPanelRoru>;

/** The same record with its rows as they are shown. */
export const transformSmartPanelRoru = (record: SmartPanelRoruRecord): SmartPanelRoruRecord => ({
  ...record,
  deviceInfo: record.deviceInfo.map((row) => {
    const value = toText(row.value) || DEVICE_EMPTY_TEXT;
    if (row.key !== 'communicationStatus') return { ...row, value };
    // The dashes of a missing reading are neither word, so that row gets no status.
    const status = value === 'online' || value === 'offline' ? value : undefined;
    return { ...row, status, value: status ?? DEVICE_EMPTY_TEXT };
  }),
});
