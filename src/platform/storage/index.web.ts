/*
 * Backs both stores with the browser's local storage, save for the listed keys, which the secure
 * store diverts to a map.
 */
import type { KeyValueStore } from './types';

const persistent: KeyValueStore = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  deleteItem: async (key) => localStorage.removeItem(key),
};

/** A browser has no keystore: remembered passwords last as long as the page. */
const keptInMemory = new Set(['APP_REMEMBERED_LOGINS']);
const memory = new Map<string, string>();

export const secureStore: KeyValueStore = {
  getItem: async (key) => (keptInMemory.has(key) ? (memory.get(key) ?? null) : persistent.getItem(key)),
  setItem: async (key, value) => (keptInMemory.has(key) ? void memory.set(key, value) : persistent.setItem(key, value)),
  deleteItem: async (key) => (keptInMemory.has(key) ? void memory.delete(key) : persistent.deleteItem(key)),
};

/**
 * Shares its entries with `secureStore`: a key outside the set names the same value in both.
 */
export const plainStore = persistent;
