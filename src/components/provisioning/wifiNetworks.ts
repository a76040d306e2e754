import { isEmpty, toFiniteNumber } from '@/lib/read';
import type { WifiNetwork } from '@/platform/wifi/types';
import type { DeviceWifiNetwork } from '@/protocols/wifiNetworks';

/** In dBm, for a network whose strength nobody told. */
const USUAL_STRENGTH = -65;

/** A device's own list in its order, each name once. */
export function normalizeBleSsids(ssids: DeviceWifiNetwork[]): WifiNetwork[] {
  const known = new Map<string, WifiNetwork>();
  for (const { ssid, signal } of ssids) {
    const name = ssid.trim();
    const strength = isEmpty(signal) ? USUAL_STRENGTH : toFiniteNumber(signal, USUAL_STRENGTH);
    if (name && !known.has(name.toLowerCase())) known.set(name.toLowerCase(), { name, strength });
  }
  return [...known.values()];
}
