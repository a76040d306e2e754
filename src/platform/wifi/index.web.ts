import { openLine } from '../neighbourhood/line';
import { toNetworks } from './networks';
import type { WifiList } from './types';

export type * from './types';

type Answer = { state: 'ready'; heard: { SSID: string; level: number }[] } | { state: 'refused' | 'unavailable' };

/** Browsers tell no networks: these are the ones around the simulated devices. */
export async function listWifi(): Promise<WifiList> {
  const line = await openLine().catch(() => null);
  if (!line) return { state: 'unavailable' };
  const answer = await line.ask<Answer>('wifi.list').finally(line.close);
  return answer.state === 'ready' ? { state: 'ready', networks: toNetworks(answer.heard) } : answer;
}
