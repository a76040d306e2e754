import { getRandomValues } from 'expo-crypto';

/** The phone's script engine has no secure random source of its own; cipher libraries look for this one. */
export function installRandomSource() {
  if (!globalThis.crypto?.getRandomValues) Object.assign(globalThis, { crypto: { getRandomValues } });
}
