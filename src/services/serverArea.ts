/*
 * Holds the service address and the kind of account that calls use, and keeps both in the secure
 * store. The address starts as the one the phone's region or time zone suggests and gives way to a
 * stored or newly set one. The getters answer at once with the present value, so a caller that
 * depends on the stored one awaits the matching `ensure` function first; its load runs once and is
 * shared. Listeners get no value and read the new one through the getter.
 */
import { getAddressSetting } from '@/lib/settings';
import { getDeviceLocale } from '@/platform/locale';
import { secureStore } from '@/platform/storage';

type ServerAreaCode = 'OC' | 'AS' | 'NA' | 'preview';
export type ServerArea = { domain: string; domainArea: ServerAreaCode };

export const AUTH_TYPE = { USER: 'user', ENGINEER: 'engineer' } as const;
export type AuthType = (typeof AUTH_TYPE)[keyof typeof AUTH_TYPE];

export const APP_API_PREFIX = '/quon';
export const FILE_VIEW_URL = '/file-service/file/view?id=';

const BASE_URL_KEY = 'APP_API_BASE_URL';
const AUTH_TYPE_KEY = 'APP_AUTH_TYPE';

/** The first entry serves when the phone suggests none. */
export const SERVER_AREA_LIST: readonly ServerArea[] = [
  { domainArea: 'OC', domain: getAddressSetting('EXPO_PUBLIC_AREA_OC') },
  { domainArea: 'AS', domain: getAddressSetting('EXPO_PUBLIC_AREA_AS') },
  { domainArea: 'NA', domain: getAddressSetting('EXPO_PUBLIC_AREA_NA') },
  { domainArea: 'preview', domain: getAddressSetting('EXPO_PUBLIC_AREA_PREVIEW') },
];

const areasByRegion: Record<string, ServerAreaCode> = { AU: 'OC', CN: 'AS', US: 'NA' };
const areasByContinent: Record<string, ServerAreaCode> = { Australia: 'OC', Asia: 'AS', America: 'NA' };

/**
 * Paths begin with a slash, so one at the end of the address is cut off; anything but text becomes
 * ''.
 */
const normalizeAddress = (value: unknown) => (typeof value === 'string' ? value.trim().replace(/\/$/, '') : '');

/** The area that the phone's region suggests, else its time zone, else none. */
function detectApiArea(): ServerAreaCode | '' {
  const phone = getDeviceLocale();
  const byRegion = areasByRegion[phone.region?.toUpperCase() ?? ''];
  if (byRegion) return byRegion;
  const { timeZone } = phone;
  // "Australia/Sydney" gives "Australia" and so OC; "Europe/Paris", or a zone without a slash such
  // as "UTC", suggests no area.
  const continent = timeZone?.includes('/') ? timeZone.split('/')[0]! : '';
  return areasByContinent[continent] ?? '';
}

function getDefaultAddress(): string {
  const detected = detectApiArea();
  return normalizeAddress((SERVER_AREA_LIST.find(({ domainArea }) => domainArea === detected) ?? SERVER_AREA_LIST[0])?.domain);
}

const listeners = new Set<() => void>();
let baseUrl = getDefaultAddress();
let baseUrlLoad: Promise<void> | null = null;
/**
 * True once an address was set or a listed one was found in the store; until then the address is
 * only a suggestion.
 */
let isBaseUrlChosen = false;

function changeBaseUrl(address: string) {
  if (address === baseUrl) return;
  baseUrl = address;
  // Goes through a copy, so that a listener may subscribe or unsubscribe others without changing
  // this round.
  for (const listener of [...listeners]) listener();
}

/**
 * A failed read counts as nothing stored. The load promise is kept, so a rejection would otherwise
 * fail every later call that awaits it.
 */
const readStored = (key: string) => secureStore.getItem(key).catch(() => null);
const writeStored = (key: string, value: string) => secureStore.setItem(key, value).catch(() => undefined);

export const getApiBaseUrl = () => baseUrl;

export function ensureApiBaseUrlReady(): Promise<void> {
  baseUrlLoad ??= readStored(BASE_URL_KEY).then((value) => {
    // A choice made meanwhile counts.
    if (isBaseUrlChosen) return;
    const stored = normalizeAddress(value);
    // A stored address that is not in the list is passed over, and the phone's suggestion is used.
    isBaseUrlChosen = stored !== '' && SERVER_AREA_LIST.some(({ domain }) => domain === stored);
    changeBaseUrl(isBaseUrlChosen ? stored : getDefaultAddress());
  });
  return baseUrlLoad;
}

export async function setUserApiBaseUrl(address: string): Promise<void> {
  const normalized = normalizeAddress(address);
  // Set before anything is awaited, so that a load still reading the store finds it and does not
  // overwrite the new address.
  isBaseUrlChosen = true;
  changeBaseUrl(normalized);
  await writeStored(BASE_URL_KEY, normalized);
}

/** The present area knows the session: from now on the app stays with it, wherever the phone is taken. */
export async function keepApiBaseUrl(): Promise<void> {
  if (!isBaseUrlChosen) await setUserApiBaseUrl(baseUrl);
}

export function subscribeApiBaseUrl(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

let authType: AuthType = AUTH_TYPE.USER;
let authTypeLoad: Promise<void> | null = null;
const authTypeListeners = new Set<() => void>();

function changeAuthType(next: AuthType) {
  if (next === authType) return;
  authType = next;
  for (const listener of [...authTypeListeners]) listener();
}

export const getAuthType = () => authType;

export function subscribeAuthType(listener: () => void): () => void {
  authTypeListeners.add(listener);
  return () => authTypeListeners.delete(listener);
}

export function ensureAuthTypeReady(): Promise<void> {
  // Whatever is stored, nothing included, counts as a user unless it is exactly "engineer".
  authTypeLoad ??= readStored(AUTH_TYPE_KEY).then((stored) => changeAuthType(stored === AUTH_TYPE.ENGINEER ? AUTH_TYPE.ENGINEER : AUTH_TYPE.USER));
  return authTypeLoad;
}

/** Toggles between the two kinds and yields the new one. */
export async function switchAuthType(): Promise<AuthType> {
  // The toggle needs the stored kind as its starting point, and a load that finished later would
  // undo it.
  await ensureAuthTypeReady();
  changeAuthType(authType === AUTH_TYPE.USER ? AUTH_TYPE.ENGINEER : AUTH_TYPE.USER);
  await writeStored(AUTH_TYPE_KEY, authType);
  return authType;
}
