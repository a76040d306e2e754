export type DevicePermissionKind = 'location' | 'camera' | 'bluetooth' | 'microphone' | 'notifications';

/**
 * What one permission action did; "settings-required": only the system settings can grant it now;
 * "asked-on-use": nothing to do ahead, the platform asks when a feature first needs it.
 */
export type PermissionConfigureResult = 'requested' | 'settings' | 'settings-required' | 'asked-on-use';

type PermissionState = { granted: boolean; canAskAgain: boolean };

export type PermissionSource = {
  getPermission: () => Promise<PermissionState>;
  requestPermission: () => Promise<PermissionState>;
};
