import { requestForegroundPermissionsAsync } from 'expo-location';
import WifiManager from 'react-native-wifi-reborn';
import { duringPrompt } from '../permissions/prompt';
import { toNetworks } from './networks';
import type { WifiList } from './types';

export type * from './types';

/** The networks around the phone; asks for the location permission. Rejects when the phone can't tell them now, as with its location switched off. */
export async function listWifi(): Promise<WifiList> {
  // Android puts the app in the background for this, also when the permission is there already.
  const { granted, android } = await duringPrompt(requestForegroundPermissionsAsync);
  if (!granted || android?.accuracy !== 'fine') return { state: 'refused' };
  // The module is missing in the development host.
  if (!WifiManager) return { state: 'unavailable' };
  return { state: 'ready', networks: toNetworks(await WifiManager.loadWifiList()) };
}
