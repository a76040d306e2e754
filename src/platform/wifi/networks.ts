import type { WifiNetwork } from './types';

/** One entry for each name, strongest first: a network with several access points is heard several times. */
export function toNetworks(heard: { SSID: string; level: number }[]): WifiNetwork[] {
  const strengths = new Map<string, number>();
  for (const { SSID, level } of heard) strengths.set(SSID, Math.max(level, strengths.get(SSID) ?? -Infinity));
  return [...strengths].map(([name, strength]) => ({ name, strength })).sort((one, other) => other.strength - one.strength);
}
