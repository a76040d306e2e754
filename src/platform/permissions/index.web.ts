import type { DevicePermissionKind, PermissionConfigureResult } from './types';

export type * from './types';

/** A browser asks by itself when a page first uses a device. */
export async function configureDevicePermission(_kind: DevicePermissionKind): Promise<PermissionConfigureResult> {
  return 'asked-on-use';
}
