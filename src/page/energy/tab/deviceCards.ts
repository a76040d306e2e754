import { energyDevicePages, type DeviceCategory, type DeviceOverviewItem } from '@/models/energyDevices/deviceOverview';

export type CategoryKey = DeviceCategory | 'all';

type Say = (key: string) => string;

/** The service may send the bare code of these types in place of a name. */
const ownNames: Partial<Record<CategoryKey, { key: string; codes: string[] }>> = {
  chargingPile: { key: 'device-v2.chargingPile', codes: ['', 'chargingPile', 'charging_pile'] },
  smartPanel: { key: 'device-v2.smartPanel.title', codes: ['', 'smartPanel'] },
};

export function getCategoryLabel(category: CategoryKey, name: string, say: Say): string {
  if (category === 'all') return say('device-v2.all');
  const own = ownNames[category];
  return own?.codes.includes(name) ? say(own.key) : name;
}

/** Types of one name share a group; groups stand in the order of their first device. */
export function groupByCategoryName(devices: DeviceOverviewItem[]): { name: string; devices: DeviceOverviewItem[] }[] {
  const groups = new Map<string, DeviceOverviewItem[]>();
  for (const device of devices) groups.set(device.categoryName, [...(groups.get(device.categoryName) ?? []), device]);
  return [...groups].map(([name, ofName]) => ({ name, devices: ofName }));
}

export const getStatusColor = (onlineStatus: number | undefined) => (onlineStatus === 1 ? '#52c41a' : '#8c8c8c');

export function getOnlineStatusText(onlineStatus: number | undefined, say: Say): string {
  if (onlineStatus === 1) return say('load.online');
  return onlineStatus === 0 ? say('load.offline') : '--';
}

export const getWorkStatusColor = (workStatus: number) => (workStatus < 0 ? '#fa8c16' : '#4da3ff');

export const getWorkStatusText = (workStatus: number, say: Say) => say(workStatus > 0 ? 'device-v2.discharging' : 'device-v2.charging');

/** What the page of an energy device learns from its card. Other openers tell less: the home's picture gives no `sn`. */
type DevicePageParams = Record<
  'deviceName' | 'deviceId' | 'deviceTypeId' | 'deviceTypeName' | 'factoryType' | 'sn' | 'homeId' | 'parentId' | 'alarmStatus',
  string
>;

export function getDevicePage(device: DeviceOverviewItem) {
  const { deviceName, deviceId, deviceTypeId, categoryName, factoryType, sn, homeId, parentId = '', alarmStatus } = device;
  const params: DevicePageParams = {
    deviceName,
    deviceId,
    deviceTypeId,
    deviceTypeName: categoryName,
    factoryType,
    sn,
    homeId,
    parentId,
    alarmStatus: String(alarmStatus ?? ''),
  };
  return { pathname: `/page/devices-v2/devices/${energyDevicePages[device.category]}`, params } as const;
}
