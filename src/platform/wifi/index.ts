import { requestForegroundPermissionsAsync } from 'expo-location';
import WifiManager from 'react-native-wifi-reborn';
import { toNetworks } from './networks';
import type { WifiList } from './types';

export type * from './types';

/** The networks around the phone; asks for the location permission. Rejects when the phone can't tell them now, as with its location switched off. */
export async function listWifi(): Promise<WifiList> {
  const { granted, android } = await requestForegroundPermissionsAsync();
  if (!granted || android?.accuracy !== 'fine') return { state: 'refused' };
  // The module is missing in the development host.
  if (!WifiManager) return { state: 'unavailable' };
  return { state: 'ready', networks: toNetworks(await WifiManager.loadWifiList()) };
}
