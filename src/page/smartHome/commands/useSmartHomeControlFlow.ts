import { useLayoutEffect, useRef } from 'react';
import { isRecord } from '@/lib/read';
import { isMissing } from '@/lib/text';
import type { SmartHomeDeviceDetail } from '@/models/smartHome/deviceAnswer';
import { resolveOnlineActive } from '../device/deviceDetail';
import { buildSmartHomeDeviceControlPayload, type SmartHomeControlCommand } from './switching';
import { useDeviceCommands } from './useDeviceCommands';

/** What each page of a kind of device is given. */
export type SmartHomeDevicePageProps = SmartHomeDeviceDetail & {
  siteId: string;
  deviceId: string;
  /** Reads the device again; the page shows what it gives. */
  onDeviceDetailRefresh: () => Promise<SmartHomeDeviceDetail>;
};

type Options = SmartHomeDevicePageProps & {
  /** Reads the state that a command is to change. */
  resolveControlStatus?: (detail: SmartHomeDeviceDetail) => unknown;
  onControlStatusChanged?: () => void;
};

type ControlRequest = {
  command?: { [Field in keyof SmartHomeControlCommand]?: unknown } | string | number | null;
  /** The state on the page when the user acted, and the one that the command should bring. */
  currentStatus?: unknown;
  targetStatus?: unknown;
  /** Goes out at once also while an earlier command waits for the device. */
  interrupts?: boolean;
};

/** Sends the commands of a device's own page. A command that the control password guards passes that gate first. */
export function useSmartHomeControlFlow(options: Options) {
  const { siteId, deviceId } = options;
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const { busyDeviceId, run } = useDeviceCommands(`${siteId} ${deviceId}`);

  async function executeControl({ command, currentStatus, targetStatus, interrupts }: ControlRequest) {
    const { resolveControlStatus, ...device } = latest.current;
    await run({
      deviceId,
      isOffline: resolveOnlineActive(device.deviceInfo, device.deviceAttrInfo) === false,
      interrupts,
      prepare: () => {
        const plan = buildSmartHomeDeviceControlPayload({ ...device, command: isRecord(command) || isMissing(command) ? command : { value: command } });
        if (!plan) return null;
        const { nextOnOffStatus: _, ...payload } = plan;
        const readStatus = resolveControlStatus && (async () => resolveControlStatus(await latest.current.onDeviceDetailRefresh()));
        return { payload, currentStatus, targetStatus, readStatus };
      },
      onSettled: (hasFollowed) => hasFollowed && latest.current.onControlStatusChanged?.(),
    });
  }

  return { controlling: busyDeviceId !== null, executeControl };
}
