/*
 * Switches a device of a list on or off from its card. switchDevice gives the run of
 * useDeviceCommands all it needs: a prepare step that reads the device's details and works out the
 * command, and within its result a readStatus that reads the device again through the list. The
 * device's id from there comes back as switchingDeviceId, for the list to mark the card.
 */
import { toText } from '@/lib/text';
import { normalizeSmartHomeActionDetail, readDeviceId } from '@/models/smartHome/records';
import { isSmartHomeDeviceOffline } from '@/models/smartHome/deviceRoute';
import { buildSmartHomeDeviceControlPayload, resolveDeviceOnOffStatus, resolveSwitchControlCommand } from '@/models/smartHome/switching';
import { requireSuccess } from '@/services/answers';
import { getDevDetail, type SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { useDeviceCommands } from './useDeviceCommands';

type Options = {
  homeId: string;
  /** Reads the list again in which the device stands. */
  readDevices: (device: SmartHomeDeviceRecord) => Promise<SmartHomeDeviceRecord[]>;
  /** The device as it was read anew; the list shows it in place of the old entry. */
  onDeviceRead: (device: SmartHomeDeviceRecord) => void;
};

/** The power buttons on the cards of a list: one device at a time. */
export function useQuickSwitch({ homeId, readDevices, onDeviceRead }: Options) {
  const { busyDeviceId, run } = useDeviceCommands(homeId);

  async function switchDevice(device: SmartHomeDeviceRecord) {
    const deviceId = readDeviceId(device);
    // Without a home or a device id there is nothing to address, and the tap ends here.
    if (!homeId || !deviceId) return;
    await run({
      deviceId,
      isOffline: isSmartHomeDeviceOffline(device),
      // The list's record alone is not enough for a command: the details are read first, and the
      // command is worked out from both.
      prepare: async () => {
        const deviceType = toText(device.deviceTypeId ?? device.devTypeId);
        const tree = await getDevDetail({ actionType: 'device_control', containerId: homeId, deviceId, deviceType, level: 1 });
        const detail = normalizeSmartHomeActionDetail(requireSuccess(tree));
        const command = resolveSwitchControlCommand(device, detail);
        const plan = command && buildSmartHomeDeviceControlPayload({ homeId, deviceId, deviceInfo: device, deviceAttrInfo: detail, command });
        // No command that fits, or no payload for it, ends in null in place of a plan.
        if (!plan) return null;
        // The status that the command should lead to is taken out of the payload and handed over
        // as targetStatus beside it.
        const { nextOnOffStatus, ...payload } = plan;
        return {
          payload,
          currentStatus: resolveDeviceOnOffStatus(device, detail),
          targetStatus: nextOnOffStatus,
          // Reads the whole list again, not the details, so the card is renewed along the way. A
          // device that is no longer in the list gives undefined, and its card is left as it was.
          readStatus: async () => {
            const read = (await readDevices(device)).find((one) => readDeviceId(one) === deviceId);
            if (read) onDeviceRead(read);
            return read && resolveDeviceOnOffStatus(read);
          },
        };
      },
    });
  }

  return { switchingDeviceId: busyDeviceId, switchDevice };
}
