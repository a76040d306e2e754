import Constants from 'expo-constants';

export async function getAndroidId(): Promise<string | null> {
  return null;
}

export function getDeviceName(): string | null {
  return null;
}

export function getAppVersion(): string | null {
  return Constants.expoConfig?.version ?? null;
}

export function getAppBuild(): string | null {
  return null;
}
