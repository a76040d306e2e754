import { toDeviceDisplayText } from '@/lib/displayText';
import { firstText, isRecord, readRecords, type Loose } from '@/lib/read';

/** Which device is asked for; the last three stand in for what its tree leaves out. */
export type DeviceDetailQuery = {
  deviceId?: string;
  /** The site. */
  homeId?: string;
  parentId?: string;
  deviceTypeId?: string;
  factoryType?: string;
  deviceName?: string;
  sn?: string;
  alarmStatus?: string;
};

export const getNodeItems = (node: Loose | null | undefined) => readRecords([node?.actionItem, node?.actionItemValue].find(Array.isArray));

export const getNodeChildren = (node: Loose | null | undefined) => readRecords(node?.actionChildList);

export const getDeviceInfo = (root: Loose | null): Loose => (isRecord(root?.deviceInfo) ? root.deviceInfo : {});

export const getItemDisplayValue = ({ value, valueShow }: Loose) => toDeviceDisplayText(firstText(value, valueShow));

/** Whether any of the names speaks of power. */
export const namesPower = (...names: unknown[]) => /功率|power/i.test(names.map((name) => name ?? '').join(''));
