import i18n from '@/i18n';
import { localeOf } from '@/i18n/languages';
import { getConnectivity } from '@/platform/connectivity';
import { fetchFromDevice, whenWifiIsFree } from '@/platform/deviceNetwork';
import { clearAuthTokenFromStorage, getDeviceId } from './authStorage';
import { getAuthToken, isAuthTokenKnown, setAuthToken } from './authToken';
import { clearNetworkNotice, isQuietCall, showNetworkNotice, type NetworkNoticeMode } from './networkNotice';
import { AUTH_TYPE, ensureApiBaseUrlReady, ensureAuthTypeReady, getApiBaseUrl, getAuthType } from './serverArea';

export { getAuthToken, setAuthToken };

const DEFAULT_TIMEOUT_MS = 60_000;
const SLOW_CALL_MS = 10_000;

/** Every answer of the service. `code` "200" is success; `msg` is for the user. */
export type ApiEnvelope<T = unknown> = { code?: string; msg?: string; data?: T; success?: boolean };

export type PagedData<T> = { list?: T[]; records?: T[]; rows?: T[]; total?: number; pageNum?: number; pageSize?: number; pages?: number };

type QueryValue = string | number | boolean | null | undefined;

export type RequestOptions = {
  method?: string;
  /** Entries without a value are left out; an empty text is sent. */
  query?: Record<string, QueryValue>;
  body?: unknown;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  /** The call counts as cancelled as soon as this returns false. */
  isCurrent?: () => boolean;
  /** 60 seconds when absent; none for zero, less, or null. */
  timeoutMs?: number | null;
};

type RequestErrorFields = {
  status?: number;
  data?: unknown;
  cause?: unknown;
  isNetworkError?: boolean;
  isTimeout?: boolean;
  isParseError?: boolean;
  isUnauthorized?: boolean;
  isSessionOver?: boolean;
};

export class RequestError extends Error {
  readonly code: string;
  readonly status?: number;
  /** The decoded answer. It may hold names and addresses, so that no log prints it with the error. */
  readonly data?: unknown;
  readonly isNetworkError?: boolean;
  readonly isTimeout?: boolean;
  readonly isParseError?: boolean;
  readonly isUnauthorized?: boolean;
  /** The service no longer knows the sign-in that the call carried. The sign-out says so; the call's own failure says nothing more. */
  readonly isSessionOver?: boolean;

  constructor(code: string, message: string, { cause, data, ...fields }: RequestErrorFields = {}) {
    super(message, { cause });
    this.name = 'RequestError';
    this.code = code;
    Object.assign(this, fields);
    Object.defineProperty(this, 'data', { value: data, enumerable: false });
  }
}

/** The failure of a call that nobody waits for any more. */
export const cancelled = () => new RequestError('REQUEST_CANCELLED', 'Request cancelled');

export const isCancelled = (error: unknown) => error instanceof RequestError && error.code === 'REQUEST_CANCELLED';

export const isSessionOver = (error: unknown) => error instanceof RequestError && error.isSessionOver === true;

let preferences: { temperature: string | null; currency: string | null } = { temperature: null, currency: null };

/** The user's units, which travel as headers: the service answers in them, and no screen converts. */
export function setUserPreferences({ temperature, currency }: { temperature?: string | null; currency?: string | null }) {
  preferences = { temperature: temperature ?? null, currency: currency ?? null };
}

type UnauthorizedHandler = () => void | Promise<void>;
let onUnauthorized: UnauthorizedHandler | null = null;
let signOut: Promise<void> | null = null;

/** The session registers what a sign-out by the service does beyond forgetting the token. */
export function setOnUnauthorized(handler: UnauthorizedHandler | null) {
  onUnauthorized = handler;
}

/** One sign-out serves a whole burst of refused calls. */
function signOutOnce(): Promise<void> {
  signOut ??= (async () => {
    try {
      setAuthToken(null);
      await clearAuthTokenFromStorage();
      await onUnauthorized?.();
    } catch (error) {
      console.error(error);
    } finally {
      signOut = null;
    }
  })();
  return signOut;
}

const isWholeAddress = (path: string) => /^https?:\/\//i.test(path);

function buildUrl(path: string, query: Record<string, QueryValue> = {}): string {
  const address = isWholeAddress(path) ? path : getApiBaseUrl() + path;
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`);
  if (pairs.length === 0) return address;
  return address + (address.includes('?') ? '&' : '?') + pairs.join('&');
}

function encodeBody(body: unknown): { body?: BodyInit; contentType?: string } {
  if (body === undefined || body === null) return {};
  if (body instanceof FormData) return { body };
  if (typeof body === 'string') return { body, contentType: 'text/plain;charset=utf-8' };
  return { body: JSON.stringify(body), contentType: 'application/json' };
}

/** A header takes ASCII only, and a call with anything else never leaves; a phone's name may be in any script. */
const toHeader = (value: unknown) => String(value).replace(/[^\x20-\x7e]+/g, encodeURIComponent);

async function buildHeaders(own: Record<string, string>, contentType: string | undefined, token: string | null) {
  const headers: Record<string, string | null | undefined> = {
    'Content-Type': contentType,
    Authorization: token,
    deviceid: await getDeviceId(),
    'Accept-Language': localeOf(i18n.language),
    temperature: preferences.temperature && encodeURIComponent(preferences.temperature),
    currency: preferences.currency,
    ...own,
    authtype: getAuthType() === AUTH_TYPE.ENGINEER ? AUTH_TYPE.ENGINEER : AUTH_TYPE.USER,
  };
  return Object.fromEntries(Object.entries(headers).flatMap(([name, value]) => (value ? [[name, toHeader(value)]] : [])));
}

async function readBody(response: Response): Promise<unknown> {
  if (response.status === 204) return undefined;
  const isJson = response.headers.get('content-type')?.includes('application/json');
  let text: string;
  try {
    text = await response.text();
  } catch (cause) {
    throw new RequestError('RESPONSE_READ_ERROR', 'Failed to read response body', { status: response.status, isParseError: true, cause });
  }
  if (!isJson) return text;
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new RequestError('RESPONSE_PARSE_ERROR', 'Failed to parse JSON response', { status: response.status, isParseError: true, cause });
  }
}

/** Where in the app's own code a call came from, for the developer log. */
function findCallSite(): string {
  const frames = new Error().stack?.split('\n').slice(1) ?? [];
  const own = /\b(findCallSite|request|requestJson|postForm)\b|services\/request|node_modules/;
  return (
    frames
      .find((frame) => frame.trim() && !own.test(frame))
      ?.trim()
      .replace(/^at /, '') ?? 'unknown'
  );
}

async function noticeNetworkFailure(isCallCancelled: () => boolean) {
  const isOffline = await getConnectivity().then(
    ({ isConnected }) => isConnected === false,
    () => false,
  );
  if (!isOffline && !isCallCancelled()) showNetworkNotice('server');
}

/**
 * One call. A path that starts with "/" goes to the service; a whole address is asked of a device nearby, in whose
 * Wi-Fi the phone is: the device sees nothing but the address and can never sign the user out.
 */
export async function request<T = unknown>(path: string, options: RequestOptions = {}): Promise<T> {
  const { signal, isCurrent, method = 'GET' } = options;
  const timeoutMs = options.timeoutMs === undefined ? DEFAULT_TIMEOUT_MS : (options.timeoutMs ?? 0);
  const isCallCancelled = () => signal?.aborted === true || isCurrent?.() === false;
  const isQuiet = isQuietCall(signal);
  if (isCallCancelled()) throw cancelled();

  const startedAt = Date.now();
  const callSite = findCallSite();
  const toService = !isWholeAddress(path);
  // What a device nearby does says nothing about the service.
  const notice = (mode: NetworkNoticeMode) => toService && !isQuiet && showNetworkNotice(mode);
  const abort = new AbortController();
  let onAbort = () => {};
  const aborted = new Promise<never>((_resolve, reject) => {
    onAbort = () => {
      abort.abort();
      reject(cancelled());
    };
  });
  aborted.catch(() => {});
  signal?.addEventListener('abort', onAbort);

  let timer: ReturnType<typeof setTimeout> | undefined;
  let timedOut = false;

  const step = async <R>(work: Promise<R>): Promise<R> => {
    const result = await Promise.race([work, aborted]);
    if (isCallCancelled()) throw cancelled();
    return result;
  };

  const logSlow = (log: typeof console.warn, label: string, address: string) => {
    const limit = timeoutMs > 0 ? `${timeoutMs}ms` : '未设置';
    log(`${label}${method} ${address} 耗时 ${Date.now() - startedAt}ms（超时阈值 ${limit}）`, `调用方 ${callSite}`);
  };

  try {
    await step(ensureApiBaseUrlReady());
    await step(ensureAuthTypeReady());
    if (toService) await step(whenWifiIsFree());
    if (timeoutMs > 0) {
      timer = setTimeout(() => {
        timedOut = true;
        abort.abort();
      }, timeoutMs);
    }
    const url = buildUrl(path, options.query);
    // The query may hold names and passwords of the home network.
    const loggedAddress = url.split('?')[0]!;
    const token = toService ? getAuthToken() : null;
    const { body, contentType } = encodeBody(options.body);
    const headers = toService ? await step(buildHeaders(options.headers ?? {}, contentType, token)) : {};

    let response: Response;
    let data: unknown;
    try {
      response = await step(toService ? fetch(url, { method, headers, body, signal: abort.signal }) : fetchFromDevice(url, abort.signal));
      // Signing out must not depend on a body that may be empty or broken.
      const wasRefused = response.status === 401;
      data = await step(readBody(response).catch((error: unknown) => (wasRefused && !timedOut ? undefined : Promise.reject(error))));
    } catch (error) {
      if (isCallCancelled()) throw cancelled();
      if (timedOut) {
        logSlow(console.error, '【请求超时】', loggedAddress);
        notice('timeout');
        throw new RequestError('REQUEST_TIMEOUT', 'Request timed out', { isTimeout: true, isNetworkError: true, cause: error });
      }
      if (error instanceof RequestError) throw error;
      if (toService && !isQuiet) await noticeNetworkFailure(isCallCancelled);
      const message = (error instanceof Error && error.message) || 'Network request failed';
      throw new RequestError('NETWORK_ERROR', message, { isNetworkError: true, cause: error });
    }
    clearTimeout(timer);

    const { status } = response;
    if (toService && status < 500) clearNetworkNotice('server');
    if (toService && status < 500 && status !== 404) clearNetworkNotice('notFound');
    if (response.ok) {
      if (Date.now() - startedAt >= SLOW_CALL_MS) logSlow(console.warn, '【请求慢】', loggedAddress);
      return data as T;
    }
    // Only the present token can end: an answer to an earlier one says nothing about it, nor does any answer before the stored one was read.
    const isPresent = getAuthToken() === token && isAuthTokenKnown();
    if (status === 401 && toService && (isPresent || signOut !== null)) await signOutOnce();
    if (status === 404) notice('notFound');
    if (status >= 500) {
      console.error('【请求5xx】', loggedAddress, status, __DEV__ && toService ? data : '');
      notice('server');
    }
    const isUnauthorized = status === 401;
    throw new RequestError(isUnauthorized ? 'HTTP_UNAUTHORIZED' : `HTTP_${status}`, `HTTP ${status}`, {
      status,
      // A device may repeat the password that it was sent.
      data: toService ? data : undefined,
      isUnauthorized,
      isSessionOver: isUnauthorized && token !== null,
    });
  } catch (error) {
    throw isCallCancelled() ? cancelled() : error;
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', onAbort);
  }
}

/** The name under which the endpoint functions call the service. */
export const requestJson = request;

export function postForm<T = unknown>(path: string, form: FormData, headers?: Record<string, string>): Promise<T> {
  return request<T>(path, { method: 'POST', body: form, headers });
}
