/*
 * Keeps the sign-in token, the user and the remembered logins in the secure store, and works out
 * the phone's id. Reading goes through `read` and `readRecord`, which turn a failing store or
 * unusable content into null, so a start goes on as signed out instead of failing.
 * `initAuthFromStorage` also passes the token on to the client's memory; the functions that save
 * or clear touch only the store.
 */
import { getAndroidId, getDeviceName } from '@/platform/device';
import { secureStore } from '@/platform/storage';
import { setAuthToken } from './authToken';
import type { AuthType } from './serverArea';

/** The signed-in user, as the phone keeps it for the next start. */
export type StoredUserInfo = {
  userId: string | number | null;
  loginCode: string | null;
  username: string | null;
  token: string | null;
  email: string;
  phone: string;
  name: string | null;
  loginEnable: number;
  loginX: number;
  loginY: number;
  loginLocation: string;
  loginIp: string;
  loginDate: string;
  avatar: string;
  country: string;
  temperature: string;
  currency: string;
};

export type RememberedLogin = { username: string; password: string };

const TOKEN_KEY = 'APP_AUTH_TOKEN';
const USER_KEY = 'APP_USER_INFO';
const REMEMBERED_KEY = 'APP_REMEMBERED_LOGINS';

const read = (key: string) => secureStore.getItem(key).catch(() => null);
/**
 * A failed write resolves like a successful one, so callers can't learn from it whether the value
 * was kept.
 */
const write = (key: string, value: string) => secureStore.setItem(key, value).catch(() => undefined);

/**
 * Null for a missing entry, for broken JSON and for JSON that is no plain record, such as a list
 * or a number. The fields themselves are not checked.
 */
async function readRecord(key: string): Promise<Record<string, unknown> | null> {
  try {
    const parsed: unknown = JSON.parse((await read(key)) ?? 'null');
    return parsed && typeof parsed === 'object' && !Array.isArray(parsed) ? (parsed as Record<string, unknown>) : null;
  } catch {
    return null;
  }
}

export const saveAuthTokenToStorage = (token: string) => write(TOKEN_KEY, token);

async function loadAuthTokenFromStorage(): Promise<string | null> {
  // An entry that could only be overwritten when it was cleared counts as no token here.
  return (await read(TOKEN_KEY)) || null;
}

export const saveUserInfoToStorage = (user: { [Field in keyof StoredUserInfo]?: StoredUserInfo[Field] | null }) => write(USER_KEY, JSON.stringify(user));

async function loadUserInfoFromStorage(): Promise<Partial<StoredUserInfo> | null> {
  return readRecord(USER_KEY) as Promise<Partial<StoredUserInfo> | null>;
}

/** A token that can't be deleted is overwritten: the next start must not be signed in again. */
export async function clearAuthTokenFromStorage(): Promise<void> {
  // Each deletion catches its own failure, so one that fails doesn't stop the other or reject the
  // whole.
  await Promise.all([secureStore.deleteItem(TOKEN_KEY).catch(() => write(TOKEN_KEY, '')), secureStore.deleteItem(USER_KEY).catch(() => undefined)]);
}

/** Reads the stored sign-in at start and hands its token to the client. */
export async function initAuthFromStorage() {
  const [token, user] = await Promise.all([loadAuthTokenFromStorage(), loadUserInfoFromStorage()]);
  // Called for null too: that marks the token as known, and others can then tell "signed out" from
  // "not read yet".
  setAuthToken(token);
  return { token, user };
}

const readRememberedLogins = async () => (await readRecord(REMEMBERED_KEY)) ?? {};

/**
 * Null unless both parts are text, so a damaged entry never fills in half a login.
 */
export async function loadRememberedLogin(authType: AuthType): Promise<RememberedLogin | null> {
  const entry = (await readRememberedLogins())[authType] as Partial<RememberedLogin> | null | undefined;
  const { username, password } = entry ?? {};
  return typeof username === 'string' && typeof password === 'string' ? { username, password } : null;
}

export async function saveRememberedLogin(authType: AuthType, login: RememberedLogin): Promise<void> {
  // One stored record holds a login for each `authType`; spreading the old record first replaces
  // this one and keeps the others.
  await write(REMEMBERED_KEY, JSON.stringify({ ...(await readRememberedLogins()), [authType]: login }));
}

export async function clearRememberedLogin(authType: AuthType): Promise<void> {
  // Takes this login out and writes back the rest; when none is left, the whole entry is deleted.
  const { [authType]: _forgotten, ...others } = await readRememberedLogins();
  if (Object.keys(others).length > 0) await write(REMEMBERED_KEY, JSON.stringify(others));
  else await secureStore.deleteItem(REMEMBERED_KEY).catch(() => undefined);
}

let deviceId: Promise<string> | null = null;

/** The phone's id, computed once for each run. */
export function getDeviceId(): Promise<string> {
  // The promise is kept, not its value, so callers that ask at the same time share one lookup.
  // Without an Android id or a device name the result is "android-android".
  deviceId ??= getAndroidId()
    .catch(() => null)
    .then((androidId) => androidId || `android-${getDeviceName() || 'android'}`);
  return deviceId;
}
