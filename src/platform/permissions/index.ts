import { Camera } from 'expo-camera';
import * as Location from 'expo-location';
import { PermissionsAndroid, Platform } from 'react-native';
import { openSystemSettings } from '../links';
import { getNotificationPermissionsAsync, requestNotificationPermissionsAsync } from '../push';
import { requestPermissionOrOpenSettings } from './request';
import type { DevicePermissionKind, PermissionConfigureResult, PermissionSource } from './types';

export type * from './types';

const sources: Record<Exclude<DevicePermissionKind, 'bluetooth'>, PermissionSource> = {
  notifications: { getPermission: getNotificationPermissionsAsync, requestPermission: requestNotificationPermissionsAsync },
  location: { getPermission: Location.getForegroundPermissionsAsync, requestPermission: Location.requestForegroundPermissionsAsync },
  camera: { getPermission: Camera.getCameraPermissionsAsync, requestPermission: Camera.requestCameraPermissionsAsync },
  microphone: { getPermission: Camera.getMicrophonePermissionsAsync, requestPermission: Camera.requestMicrophonePermissionsAsync },
};

/** Android asks for Bluetooth by its own name since version 12, and for the location before. */
async function configureAndroidBluetooth(): Promise<PermissionConfigureResult> {
  const { BLUETOOTH_SCAN, BLUETOOTH_CONNECT, ACCESS_FINE_LOCATION } = PermissionsAndroid.PERMISSIONS;
  const needed = Number(Platform.Version) >= 31 ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT] : [ACCESS_FINE_LOCATION];
  const granted = await Promise.all(needed.map((permission) => PermissionsAndroid.check(permission)));
  const missing = needed.filter((_, index) => !granted[index]);
  if (missing.length === 0) {
    await openSystemSettings();
    return 'settings';
  }
  const answers = Object.values(await PermissionsAndroid.requestMultiple(missing));
  return answers.includes(PermissionsAndroid.RESULTS.NEVER_ASK_AGAIN) ? 'settings-required' : 'requested';
}

export function configureDevicePermission(kind: DevicePermissionKind): Promise<PermissionConfigureResult> {
  return kind === 'bluetooth' ? configureAndroidBluetooth() : requestPermissionOrOpenSettings(sources[kind]);
}
