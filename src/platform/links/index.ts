import { Linking } from 'react-native';

/** Opens an address in the browser or the app that handles it; rejects when nothing does. */
export async function openLink(address: string): Promise<void> {
  await Linking.openURL(address);
}

export async function openSystemSettings(): Promise<void> {
  await Linking.openSettings();
}

export async function openBluetoothSettings(): Promise<void> {
  await Linking.sendIntent('android.settings.BLUETOOTH_SETTINGS').catch(openSystemSettings);
}
