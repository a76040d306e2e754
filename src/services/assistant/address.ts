import { isRecord } from '@/lib/read';
import { getApiBaseUrl } from '../serverArea';

const VERSION_LENGTH = 200;
const VERSION_TIMEOUT_MS = 1200;

const localHosts = ['localhost', '127.0.0.1', '::1', '[::1]'];
const privateAddress = /^(10(\.\d{1,3}){3}|192\.168(\.\d{1,3}){2}|172\.(1[6-9]|2\d|3[01])(\.\d{1,3}){2})$/;

export type Fetch = (address: string, options: RequestInit) => Promise<Response>;

const platformFetch: Fetch = (address, options) => fetch(address, options);

/** An address that the assistant's page may have; empty for every other one. Plain HTTP is for servers on a developer's desk. */
export function normalizeEnergyAgentH5Url(value: unknown, allowsLocalHttp = false): string {
  const text = typeof value === 'string' ? value.trim() : '';
  const url = text && URL.parse(text);
  if (!url) return '';
  if (url.protocol === 'https:') return text.endsWith('/') ? url.href : url.href.replace(/\/$/, '');
  const isLocal = localHosts.includes(url.hostname) || privateAddress.test(url.hostname);
  return url.protocol === 'http:' && allowsLocalHttp && isLocal ? url.href : '';
}

export function resolveEnergyAgentH5EntryUrl(value: unknown, allowsLocalHttp = false): string {
  const address = normalizeEnergyAgentH5Url(value, allowsLocalHttp);
  return address && !address.includes('#') ? `${address}#/home` : address;
}

/** The assistant's page of a server area; empty where there is none. */
export function getEnergyAgentH5Url(baseUrl = getApiBaseUrl(), allowsLocalHttp = false): string {
  const base = normalizeEnergyAgentH5Url(baseUrl, allowsLocalHttp).replace(/\/+$/, '');
  return base && resolveEnergyAgentH5EntryUrl(`${base}/ai/index.html#/chat`, allowsLocalHttp);
}

/** The version of the page that is published now; null when that can't be told in a moment. */
export async function fetchEnergyAgentH5Version(pageAddress: string, request: Fetch = platformFetch): Promise<string | null> {
  const controller = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<null>((resolve) => {
    timer = setTimeout(() => {
      resolve(null);
      controller.abort();
    }, VERSION_TIMEOUT_MS);
  });
  async function read(): Promise<string | null> {
    const address = new URL('version.json', pageAddress);
    address.searchParams.set('_check', String(Date.now()));
    const response = await request(address.href, {
      cache: 'no-store',
      credentials: 'omit',
      headers: { 'Cache-Control': 'no-cache' },
      signal: controller.signal,
    });
    const answer: unknown = response.ok ? await response.json() : null;
    const version = isRecord(answer) ? answer.version : null;
    return typeof version === 'string' && version.trim() !== '' && version.length <= VERSION_LENGTH ? version : null;
  }
  try {
    return await Promise.race([read(), tooLate]);
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

/** The address with a mark that no cache knows. */
export function withH5Reload(address: string, stamp: string): string {
  if (!address || !stamp) return address;
  const url = new URL(address);
  url.searchParams.set('appH5Reload', stamp);
  return url.href;
}
