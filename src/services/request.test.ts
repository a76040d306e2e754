/*
 * Runs `request` against a real HTTP server on the loopback interface, so that headers, status
 * codes, aborts and broken connections pass through an actual fetch. A test puts its answer into
 * `handle`, makes calls, then checks the headers that arrived, the error, the notice or the
 * sign-out handler. The server's address is made the service's base address, so "/x" is a call to
 * the service, while the same address written out whole stands for a device nearby. Token,
 * handler, notice, units and kind of account are module state that outlives a test: the first
 * three are reset before each one, the others by the tests that change them.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { inspect } from 'node:util';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { clearNetworkNotice, getNetworkNoticeState, SERVER_NOTICE_DEBOUNCE_MS } from './networkNotice';
import { request, RequestError, setAuthToken, setOnUnauthorized, setUserPreferences } from './request';
import { setUserApiBaseUrl, switchAuthType } from './serverArea';

vi.mock('@/platform/deviceNetwork', () => ({
  whenWifiIsFree: async () => {},
  fetchFromDevice: (address: string, signal: AbortSignal) => fetch(address, { signal }),
}));

// The curly apostrophe lies outside ASCII, so the name shows whether a header value is escaped:
// `toHeader` turns it into %E2%80%99 and leaves the space alone.
vi.mock('@/platform/device', () => ({ getAndroidId: async () => null, getDeviceName: () => 'Ann’s phone' }));

type Handler = (request: IncomingMessage, response: ServerResponse) => void;

let handle: Handler = () => {};
/**
 * Looks `handle` up anew for each request; passing `handle` itself would tie the server to the
 * empty first handler.
 */
const server = createServer((incoming, response) => handle(incoming, response));
let address = '';

const json =
  (status: number, body: string): Handler =>
  (_request, response) =>
    void response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' }).end(body);
const ok = json(200, '{"code":"200"}');

/**
 * Turns a rejection into a value to inspect. A call that succeeds gives null, so an expected error
 * code then fails the test.
 */
const failure = (call: Promise<unknown>) =>
  call.then(
    () => null,
    (error: RequestError) => error,
  );

const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

beforeAll(async () => {
  // Port 0 lets the system pick a free port, which can be read only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  // The closing slash is cut off on the way in. Setting the address also marks it as chosen, so
  // that the load of a stored address during the first call leaves it in place.
  await setUserApiBaseUrl(`${address}/`);
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  setAuthToken(null);
  setOnUnauthorized(null);
  // Also cancels a server notice still waiting for its delay, which a 500 in one test would
  // otherwise raise in the middle of the next.
  clearNetworkNotice();
});
afterEach(() => vi.restoreAllMocks());

describe('what a call sends', () => {
  it('carries the token, the kind of account and the units to the service only', async () => {
    const seen: IncomingMessage['headers'][] = [];
    handle = (incoming, response) => {
      seen.push(incoming.headers);
      ok(incoming, response);
    };
    setAuthToken('secret');
    setUserPreferences({ temperature: '℃', currency: 'AUD' });
    await switchAuthType();
    // The `authtype` given here must lose: `buildHeaders` sets its own after the caller's headers,
    // so "engineer" arrives.
    await request('/x', { headers: { authtype: 'user', 'X-Own': '1' } });
    // The scheme in capitals still has to be recognised as a whole address.
    await request(`${address.replace('http', 'HTTP')}/device`);
    await fetch(address);
    await switchAuthType();
    setUserPreferences({});

    const [service, device, plain] = seen;
    expect(service).toMatchObject({
      authorization: 'secret',
      authtype: 'engineer',
      temperature: '%E2%84%83',
      currency: 'AUD',
      deviceid: 'android-Ann%E2%80%99s phone',
      'x-own': '1',
    });
    // A bare fetch is the measure: equal headers mean that `request` added nothing for the device.
    expect(device).toEqual(plain);
  });

  it('reaches the service also when the currency came as a number', async () => {
    let currency: unknown;
    handle = (incoming, response) => {
      currency = incoming.headers.currency;
      ok(incoming, response);
    };
    setUserPreferences({ currency: 36 as unknown as string });
    await request('/x').finally(() => setUserPreferences({}));
    expect(currency).toBe('36');
  });

  it('drops query entries without a value and keeps empty ones', async () => {
    let url = '';
    handle = (incoming, response) => {
      url = incoming.url!;
      ok(incoming, response);
    };
    // The path already has a "?", so the pairs follow with "&"; `b` and `d` vanish, while `c`
    // stays as "c=".
    await request('/x?y=2', { query: { a: 1, b: null, c: '', d: undefined, e: 'ü &' } });
    expect(url).toBe('/x?y=2&a=1&c=&e=%C3%BC%20%26');
  });
});

describe('how a call fails', () => {
  it('keeps the answer out of the log', async () => {
    handle = json(500, '{"email":"ann@example.com"}');
    const error = await failure(request('/x'));
    expect(error?.data).toEqual({ email: 'ann@example.com' });
    // `data` is defined as not enumerable: reading it directly works, but `inspect` passes over
    // it.
    expect(inspect(error)).not.toContain('ann@');
  });

  it.each<[string, Handler, Partial<RequestError>]>([
    ['a refusal', json(403, '{"msg":"no"}'), { code: 'HTTP_403', status: 403, data: { msg: 'no' }, isUnauthorized: false }],
    ['broken JSON', json(500, '{'), { code: 'RESPONSE_PARSE_ERROR', status: 500, isParseError: true }],
    ['a broken connection', (_request, response) => response.destroy(), { code: 'NETWORK_ERROR', isNetworkError: true }],
  ])('%s', async (_name, handler, expected) => {
    handle = handler;
    expect(await failure(request('/x'))).toMatchObject(expected);
  });

  it('times out, tells so, and logs the address without its query', async () => {
    // Never answers, so that only the 30 ms timer can end the call.
    handle = () => {};
    const error = await failure(request('/x', { query: { password: 'home-wifi' }, timeoutMs: 30 }));
    expect(error).toMatchObject({ code: 'REQUEST_TIMEOUT', isTimeout: true, isNetworkError: true });
    expect(getNetworkNoticeState().mode).toBe('timeout');
    const logged = vi.mocked(console.error).mock.calls.flat().join(' ');
    expect(logged).toContain(`【请求超时】GET ${address}/x`);
    expect(logged).not.toContain('home-wifi');
  });

  it('is cancelled at once, without a notice', async () => {
    handle = () => {};
    const abort = new AbortController();
    const call = failure(request('/x', { signal: abort.signal }));
    setTimeout(() => abort.abort(), 20);
    expect((await call)?.code).toBe('REQUEST_CANCELLED');
    // Here the call is out of date from the start and fails before anything is sent.
    expect((await failure(request('/x', { isCurrent: () => false })))?.code).toBe('REQUEST_CANCELLED');
    expect(getNetworkNoticeState().visible).toBe(false);
  });

  it('raises the notices of the service and lets a good answer take them back', async () => {
    handle = json(404, '{}');
    await failure(request('/x'));
    expect(getNetworkNoticeState().mode).toBe('notFound');
    handle = ok;
    await request('/x');
    expect(getNetworkNoticeState().visible).toBe(false);

    handle = json(503, '{}');
    await failure(request('/x'));
    expect(getNetworkNoticeState().visible).toBe(false);
    // A server notice appears only after the debounce of 600 ms, hence hidden right after the 503
    // and visible after 650 ms.
    await pause(SERVER_NOTICE_DEBOUNCE_MS + 50);
    expect(getNetworkNoticeState().mode).toBe('server');

    handle = ok;
    await request('/x');
    expect(getNetworkNoticeState().visible).toBe(false);
    // Now the good answer comes within the debounce and cancels the waiting timer, so nothing
    // appears even after 650 ms.
    handle = json(503, '{}');
    await failure(request('/x'));
    handle = ok;
    await request('/x');
    await pause(SERVER_NOTICE_DEBOUNCE_MS + 50);
    expect(getNetworkNoticeState().visible).toBe(false);
  });

  it('blames the service for nothing that a device nearby does', async () => {
    for (const status of [404, 503]) {
      handle = json(status, '{}');
      await failure(request(`${address}/device`));
    }
    // Relies on nothing listening on port 1: the connection fails without any status, the third
    // way in which a device can let a call down.
    await failure(request('http://127.0.0.1:1/device'));
    await pause(SERVER_NOTICE_DEBOUNCE_MS + 50);
    expect(getNetworkNoticeState().visible).toBe(false);
  });
});

describe('a token that the service no longer knows', () => {
  // An empty body labelled as JSON can't be parsed; for a 401 `request` ignores that, so the
  // sign-out still happens.
  const refuse = json(401, '');

  it('signs out once for a burst of calls', async () => {
    // The 50 ms keep the sign-out running while the other refusals arrive. By then the token is
    // null and no longer matches theirs, so they join through the pending `signOut` instead of
    // starting another.
    const signedOut = vi.fn(() => pause(50));
    setOnUnauthorized(signedOut);
    setAuthToken('old');
    handle = refuse;
    const errors = await Promise.all([1, 2, 3].map(() => failure(request('/x'))));
    expect(errors.map((error) => error?.code)).toEqual(Array(3).fill('HTTP_UNAUTHORIZED'));
    expect(errors.every((error) => error?.isSessionOver)).toBe(true);
    expect(signedOut).toHaveBeenCalledTimes(1);

    // The first sign-out has finished, so a refusal of the new token must start a second one.
    setAuthToken('next');
    await failure(request('/x'));
    expect(signedOut).toHaveBeenCalledTimes(2);
  });

  it('ends by no answer to an older token, to a device nearby or to a call made before signing in', async () => {
    const signedOut = vi.fn();
    setOnUnauthorized(signedOut);
    setAuthToken('old');
    handle = (incoming, response) => {
      // The token changes while the call is under way, so the 401 answers "old" when "new" is
      // present and must not end the new session.
      setAuthToken('new');
      refuse(incoming, response);
    };
    await failure(request('/x'));
    handle = refuse;
    await failure(request(`${address}/device`));
    setAuthToken(null);
    handle = (incoming, response) => {
      setAuthToken('newest');
      refuse(incoming, response);
    };
    // The call left with no token, so there was no session to be over, although the answer is
    // still a 401.
    expect(await failure(request('/x'))).toMatchObject({ isUnauthorized: true, isSessionOver: false });
    expect(signedOut).not.toHaveBeenCalled();
  });
});
