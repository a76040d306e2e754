export type DevicePermissionKind = 'location' | 'camera' | 'bluetooth' | 'microphone' | 'notifications';

/** What one permission action did; "settings-required": only the system settings can grant it now. */
export type PermissionConfigureResult = 'requested' | 'settings' | 'settings-required';

type PermissionState = { granted: boolean; canAskAgain: boolean };

export type PermissionSource = {
  getPermission: () => Promise<PermissionState>;
  requestPermission: () => Promise<PermissionState>;
};
