import { requireDeletion, requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { editDeviceName } from '@/services/api/smartHome';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { command } from './command';
import { deviceListsKey, editListedDevice } from './deviceLists';
import { editSiteDevice, energyKey } from './energy';
import { energyDeviceKey, showDeviceName } from './energyDevices';
import { gatewaysKey } from './gateway';
import { scenesKey } from './scenes';
import { securityKey } from './security';

/** All that lists the devices of a site. */
export const deviceChanges = (siteId: string) => [deviceListsKey(siteId), energyKey(siteId), securityKey(siteId), scenesKey(siteId), gatewaysKey];

/** Gives any device of a site another name. */
export const renameDevice = command({
  send: async (siteId: string, deviceId: string, deviceName: string) =>
    void requireSuccess(await editDeviceName({ homeId: siteId, containerId: siteId, deviceId, deviceName })),
  shows(_done, siteId, deviceId, deviceName) {
    editListedDevice(siteId, deviceId, (device) => ({ ...device, deviceName, name: deviceName }));
    editSiteDevice(siteId, deviceId, (device) => ({ ...device, deviceName }));
    showDeviceName(deviceId, deviceName);
  },
  changes: (siteId, deviceId) => [...deviceChanges(siteId), energyDeviceKey(deviceId), ['smartHomeDevice', siteId, deviceId]],
});

/** Takes any device out of its site for good. */
export const deleteDevice = command({
  send: async (_siteId: string, deviceId: string) => requireDeletion(await deviceNetConfigRequest.deleteDevice({ deviceId })),
  shows(_done, siteId, deviceId) {
    editListedDevice(siteId, deviceId, () => null);
    editSiteDevice(siteId, deviceId, () => null);
    refreshSmartHomeDeviceList({ homeId: siteId, deviceId });
  },
  changes: deviceChanges,
});
