import { requireSuccess } from './answers';
import { deviceNetConfigRequest } from './api/provisioning';
import type { ApiEnvelope, RequestOptions } from './request';

const CHECK_MS = 5000;

export const isYes = (data: unknown) => data === true || (data !== null && Number(data) === 1);

/** Whether the service knows the serial number already. */
export async function checkDeviceExists(deviceSN: string, siteId: string, options?: RequestOptions): Promise<boolean> {
  if (!deviceSN) return false;
  return isYes(requireSuccess(await deviceNetConfigRequest.checkDeviceExists({ deviceSN, ...(siteId && { containerId: siteId }) }, options)));
}

type Add = () => Promise<ApiEnvelope<unknown>>;

/** Adds a device whose serial number was free before: if the service knows it after a failure, only the answer was lost. */
export async function addCheckedDevice(deviceSN: string, siteId: string, add: Add): Promise<unknown> {
  try {
    return requireSuccess(await add());
  } catch (error) {
    if (await checkDeviceExists(deviceSN, siteId, { timeoutMs: CHECK_MS }).catch(() => false)) return undefined;
    throw error;
  }
}

/** Adds devices by their serial number. It remembers which one was free: a later try may find what an earlier one has added. */
export function createDeviceAdding() {
  let free = '';
  return async (deviceSN: string, siteId: string, add: Add): Promise<unknown> => {
    const own = `${siteId}:${deviceSN}`;
    if (free !== own && !(await checkDeviceExists(deviceSN, siteId, { timeoutMs: CHECK_MS }).catch(() => true))) free = own;
    return free === own ? addCheckedDevice(deviceSN, siteId, add) : requireSuccess(await add());
  };
}
