import { PermissionsAndroid, Platform } from 'react-native';
import type { BluetoothAccess } from '../bluetooth/types';
import { duringPrompt } from './prompt';

/** Asks for what finding devices and connecting to them needs. Before Android 12 the location stands for Bluetooth. */
export async function requestBluetoothAccess(): Promise<BluetoothAccess> {
  const { BLUETOOTH_SCAN, BLUETOOTH_CONNECT, ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION } = PermissionsAndroid.PERMISSIONS;
  const needed = Number(Platform.Version) >= 31 ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT, ACCESS_FINE_LOCATION] : [ACCESS_FINE_LOCATION];
  // Android 12 ignores who asks for the precise location without the rough one.
  const answers = await duringPrompt(() => PermissionsAndroid.requestMultiple([...needed, ACCESS_COARSE_LOCATION]));
  const missing = needed.filter((permission) => answers[permission] !== PermissionsAndroid.RESULTS.GRANTED);
  if (missing.length === 0) return 'granted';
  return missing.every((permission) => permission === ACCESS_FINE_LOCATION) ? 'noLocation' : 'refused';
}
