/*
 * Renames or deletes a device of any kind and carries the result into the cached answers that hold
 * it. In each command `send` talks to the service, `shows` edits what is cached, and `changes`
 * names the keys that the command affects. The three take the same arguments in the same order, so
 * a change to one signature concerns the others.
 */
import type { SmartHomeDeviceDetail } from '@/models/smartHome/deviceAnswer';
import { requireDeletion, requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { editDeviceName } from '@/services/api/smartHome';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { putAnswers } from './changes';
import { command } from './command';
import { deviceListsKey, editListedDevice } from './deviceLists';
import { editSiteDevice, energyKey } from './energy';
import { energyDeviceKey, showDeviceName } from './energyDevices';
import { editSubDevice, gatewaysKey } from './gateway';
import { scenesKey } from './scenes';
import { editGuardedDevice, securityKey } from './security';
import { smartHomeDeviceKey } from './smartHomeDevice';

/** All that lists the devices of a site. */
export const deviceChanges = (siteId: string) => [deviceListsKey(siteId), energyKey(siteId), securityKey(siteId), scenesKey(siteId), gatewaysKey];

/** Changes a device wherever it is listed; null takes it out. */
function editDevice(siteId: string, deviceId: string, change: <T extends object>(device: T) => T | null) {
  // The four kinds of list hold records of different shapes, so `change` must work on any object
  // and keep the fields it doesn't know.
  for (const edit of [editListedDevice, editSiteDevice, editGuardedDevice, editSubDevice]) edit(siteId, deviceId, change);
}

/** Gives any device of a site another name. */
export const renameDevice = command({
  // The site's id goes out twice, as `homeId` and as `containerId`.
  send: async (siteId: string, deviceId: string, deviceName: string) =>
    void requireSuccess(await editDeviceName({ homeId: siteId, containerId: siteId, deviceId, deviceName })),
  shows(_done, siteId, deviceId, deviceName) {
    // Listed records can carry a name in either field, so both are set; otherwise the old one
    // could still show.
    const names = { deviceName, name: deviceName };
    editDevice(siteId, deviceId, (device) => ({ ...device, ...names }));
    showDeviceName(deviceId, deviceName);
    // In the detail the name sits one level down, in `deviceInfo`; both spreads are needed to keep
    // everything beside it.
    const rename = (detail: SmartHomeDeviceDetail) => ({ ...detail, deviceInfo: { ...detail.deviceInfo, ...names } });
    putAnswers(smartHomeDeviceKey(siteId, deviceId), rename, 'state');
  },
  changes: (siteId, deviceId) => [...deviceChanges(siteId), energyDeviceKey(deviceId), smartHomeDeviceKey(siteId, deviceId)],
});

/** Takes any device out of its site for good. */
export const deleteDevice = command({
  // The site isn't part of the request, but `shows` and `changes` need it to find the lists.
  send: async (_siteId: string, deviceId: string) => requireDeletion(await deviceNetConfigRequest.deleteDevice({ deviceId })),
  shows(_done, siteId, deviceId) {
    editDevice(siteId, deviceId, () => null);
    refreshSmartHomeDeviceList({ homeId: siteId, deviceId });
  },
  changes: deviceChanges,
});
