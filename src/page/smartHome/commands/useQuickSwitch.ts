/*
 * Switches one device straight from its list card. The device's controls are read first, then
 * combined with the card's own record into a command, its payload and the on/off state before and
 * after. Afterwards the state can be read again from the list that the card belongs to.
 */
import { toText } from '@/lib/text';
import { isSmartHomeDeviceOffline } from '@/models/smartHome/deviceRoute';
import { readDeviceId } from '@/models/smartHome/records';
import { readListedDevice, type RoomOrType } from '@/queries/deviceLists';
import { readDeviceControls } from '@/queries/smartHomeDevice';
import type { SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { buildSmartHomeDeviceControlPayload, resolveDeviceOnOffStatus, resolveSwitchControlCommand } from './switching';
import { useDeviceCommands } from './useDeviceCommands';

/** The power buttons on the cards of a list: one device at a time. */
export function useQuickSwitch(siteId: string, group: RoomOrType) {
  const { busyDeviceId, run } = useDeviceCommands(siteId);

  async function switchDevice(device: SmartHomeDeviceRecord) {
    const deviceId = readDeviceId(device);
    if (!siteId || !deviceId) return;
    await run({
      deviceId,
      isOffline: isSmartHomeDeviceOffline(device),
      prepare: async () => {
        const detail = await readDeviceControls({ siteId, deviceId, deviceTypeId: toText(device.deviceTypeId ?? device.devTypeId) });
        const command = resolveSwitchControlCommand(device, detail);
        const plan = command && buildSmartHomeDeviceControlPayload({ siteId, deviceId, deviceInfo: device, deviceAttrInfo: detail, command });
        // Neither a command nor a payload is certain: if one can't be made, null stands for having
        // nothing to send.
        if (!plan) return null;
        // The expected state is split off, so it serves as targetStatus and never becomes part of
        // the payload.
        const { nextOnOffStatus, ...payload } = plan;
        return {
          payload,
          currentStatus: resolveDeviceOnOffStatus(device, detail),
          targetStatus: nextOnOffStatus,
          readStatus: async () => {
            // Looks the device up in the list by its id, so the state comes from the list's record
            // alone, without the controls read above.
            const read = await readListedDevice(siteId, group, deviceId);
            return read && resolveDeviceOnOffStatus(read);
          },
        };
      },
    });
  }

  return { switchingDeviceId: busyDeviceId, switchDevice };
}
