import { toDeviceDisplayText } from '@/lib/displayText';
import { firstText, isRecord, readRecords, type Loose } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { getDeviceActionTree } from '@/services/api/energyDevice';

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

/** What the answer holds counts, whatever its code; a refusal that holds nothing throws. */
export async function fetchDeviceActionTree(query: DeviceDetailQuery, actionType: string, level: 0 | 1): Promise<Loose | null> {
  const answer = await getDeviceActionTree({
    containerId: query.homeId,
    parentId: query.parentId,
    actionType,
    factoryType: query.factoryType,
    deviceType: query.deviceTypeId,
    deviceId: query.deviceId,
    level,
  });
  if (isRecord(answer?.data)) return answer.data;
  requireSuccess(answer);
  return null;
}

/** What a device shows: its states and its measured values. */
export const loadDeviceLedger = (query: DeviceDetailQuery) => fetchDeviceActionTree(query, 'device_ledger', 0);

export const getNodeItems = (node: Loose | null | undefined) => readRecords([node?.actionItem, node?.actionItemValue].find(Array.isArray));

export const getNodeChildren = (node: Loose | null | undefined) => readRecords(node?.actionChildList);

export const getDeviceInfo = (root: Loose | null): Loose => (isRecord(root?.deviceInfo) ? root.deviceInfo : {});

export const getItemDisplayValue = ({ value, valueShow }: Loose) => toDeviceDisplayText(firstText(value, valueShow));

/** Whether any of the names speaks of power. */
export const namesPower = (...names: unknown[]) => /功率|power/i.test(names.map((name) => name ?? '').join(''));
