import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { loadDeviceSettingDetail, type DeviceSettingQuery } from '@/models/energyDevices/settingForm';
import { useLiveQuery } from './useLiveQuery';

/** What belongs to one device; `about` tells its parts apart. */
const deviceKey = (about: string, { deviceId, homeId, parentId, deviceTypeId, factoryType }: DeviceDetailQuery) => [
  'energyDevice',
  deviceId,
  about,
  { homeId, parentId, deviceTypeId, factoryType },
];

/** A form of settings as the device holds them now. */
export const useDeviceSettings = (query: DeviceSettingQuery) =>
  useLiveQuery({
    key: [...deviceKey('settings', query), query.targetActionType, query.settingKey],
    read: () => loadDeviceSettingDetail(query),
    remembers: false,
  });
