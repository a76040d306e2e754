import * as Application from 'expo-application';
import Constants from 'expo-constants';
import * as Device from 'expo-device';

export async function getAndroidId(): Promise<string | null> {
  return Application.getAndroidId();
}

export function getDeviceName(): string | null {
  return Device.deviceName ?? Device.modelName;
}

/** The version of the installed package, else the one that the app is configured with. */
export function getAppVersion(): string | null {
  return Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? null;
}

export function getAppBuild(): string | null {
  return Application.nativeBuildVersion;
}
