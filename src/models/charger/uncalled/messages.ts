/*
 * Appends further messages to those shown, keeping the first of each key.
 */
import type { ChargingPileMessage } from '../messages';

export function mergeChargingPileMessages(shown: readonly ChargingPileMessage[], more: readonly ChargingPileMessage[]): ChargingPileMessage[] {
  const keys = new Set(shown.map(({ key }) => key));
  // `keys.add` returns the truthy set, so repeats within `more` are dropped too.
  return [...shown, ...more.filter(({ key }) => !keys.has(key) && keys.add(key))];
}
