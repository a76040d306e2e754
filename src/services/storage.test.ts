import { beforeEach, expect, it, vi } from 'vitest';
import type { StoredUserInfo } from './authStorage';

const phone = vi.hoisted(() => ({ region: null as string | null, timeZone: null as string | null }));
vi.mock('@/platform/locale', () => ({ getDeviceLocale: () => ({ language: 'en', ...phone }) }));

/** Every start of the app reads its storage anew. */
async function start() {
  vi.resetModules();
  return { ...(await import('./authStorage')), ...(await import('./authToken')), ...(await import('./serverArea')) };
}

beforeEach(() => {
  localStorage.clear();
  Object.assign(phone, { region: null, timeZone: null });
});

it.each([
  ['AU', 'Asia/Shanghai', 'https://oc.example.com'],
  ['GB', 'America/Chicago', 'https://na.example.com'],
  ['cn', null, 'https://as.example.com:8443'],
  ['GB', 'Europe/London', 'https://oc.example.com'],
])('a phone in %s with zone %s talks to %s', async (region, timeZone, expected) => {
  Object.assign(phone, { region, timeZone });
  expect((await start()).getApiBaseUrl()).toBe(expected);
});

it('takes a stored area only when it is still listed', async () => {
  localStorage.setItem('APP_API_BASE_URL', ' https://na.example.com/ ');
  const first = await start();
  await first.ensureApiBaseUrlReady();
  expect(first.getApiBaseUrl()).toBe('https://na.example.com');

  localStorage.setItem('APP_API_BASE_URL', 'https://gone.example.com');
  const second = await start();
  await second.ensureApiBaseUrlReady();
  expect(second.getApiBaseUrl()).toBe('https://oc.example.com');
});

it('a session keeps its area when the phone is taken elsewhere, and a choice made by hand counts more', async () => {
  Object.assign(phone, { region: 'NZ', timeZone: 'Pacific/Auckland' });
  const home = await start();
  await home.ensureApiBaseUrlReady();
  await home.keepApiBaseUrl();
  phone.timeZone = 'Asia/Tokyo';
  const abroad = await start();
  await abroad.ensureApiBaseUrlReady();
  expect(abroad.getApiBaseUrl()).toBe('https://oc.example.com');
  await abroad.setUserApiBaseUrl('https://na.example.com');
  await abroad.keepApiBaseUrl();
  expect(localStorage.getItem('APP_API_BASE_URL')).toBe('https://na.example.com');
});

it('keeps the sign-in and its kind across a restart, and forgets it at sign-out', async () => {
  const app = await start();
  await app.switchAuthType();
  await app.saveAuthTokenToStorage('token');
  await app.saveUserInfoToStorage({ userId: 42 } as StoredUserInfo);

  const restarted = await start();
  expect(await restarted.initAuthFromStorage()).toEqual({ token: 'token', user: { userId: 42 } });
  expect(restarted.getAuthToken()).toBe('token');
  await restarted.ensureAuthTypeReady();
  expect(restarted.getAuthType()).toBe('engineer');

  await restarted.clearAuthTokenFromStorage();
  expect(await (await start()).initAuthFromStorage()).toEqual({ token: null, user: null });
});

it('never starts signed in again when the token can’t be deleted', async () => {
  const app = await start();
  await app.saveAuthTokenToStorage('token');
  vi.spyOn(localStorage, 'removeItem').mockImplementation(() => {
    throw new Error('locked');
  });
  await app.clearAuthTokenFromStorage();
  vi.restoreAllMocks();
  expect((await (await start()).initAuthFromStorage()).token).toBeNull();
});

it('remembers one login for each kind of account', async () => {
  const app = await start();
  await app.saveRememberedLogin('user', { username: 'a', password: '1' });
  await app.saveRememberedLogin('engineer', { username: 'b', password: '2' });
  expect(await app.loadRememberedLogin('user')).toEqual({ username: 'a', password: '1' });
  await app.clearRememberedLogin('user');
  expect(await app.loadRememberedLogin('user')).toBeNull();
  expect(await app.loadRememberedLogin('engineer')).toEqual({ username: 'b', password: '2' });
  expect(localStorage.getItem('APP_REMEMBERED_LOGINS')).toBeNull();
});
