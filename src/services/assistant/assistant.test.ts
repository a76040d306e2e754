/*
 * Tests the assistant's parts against a made-up service: its page address and published version,
 * the checks on charger requests, the set-up calls and the warm-up. serve takes the place of
 * fetch; it hands out prepared answers and records what was sent, so a test can check both the
 * result and the requests behind it. Time is faked throughout, which lets waits pass at once and
 * measures expiry times against a fixed now. Calls that wait on a timer are therefore started
 * first, then the clock is moved, and only then is the result awaited.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { fetchEnergyAgentH5Version, getEnergyAgentH5Url, normalizeEnergyAgentH5Url, resolveEnergyAgentH5EntryUrl, withH5Reload, type Fetch } from './address';
import { parseBluetoothDeviceSelection, parseChargerProvisioningRequest } from './chargerProvisioning';
import { createChargerProvisioningClient } from './provisioningClient';
import { sampleRequest, sampleTarget } from './provisioning.fixture';
import { createEnergyAgentWarmup } from './warmup';

// Expiry times in the tests are set against this moment: 08:00:05 is five seconds ahead and 08:31
// thirty-one minutes.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-10-01T08:00:00Z') }));
afterEach(() => void vi.useRealTimers());

const PAGE = 'https://oc.example.com:8443/ai/index.html#/chat';
type Sent = { address: string; options: RequestInit };
type Answer = { status?: number; body?: unknown; text?: string } | 'never' | 'offline';

/** A service that gives these answers in turn. */
function serve(...answers: Answer[]) {
  const sent: Sent[] = [];
  const request: Fetch = async (address, options) => {
    sent.push({ address, options });
    // The last answer stays in the list and is repeated, so one answer serves any number of calls;
    // at least one has to be given.
    const answer = answers.length > 1 ? answers.shift()! : answers[0]!;
    // This promise ignores the abort signal, so the code under test must stop waiting by itself.
    if (answer === 'never') return new Promise(() => {});
    if (answer === 'offline') throw new TypeError('Network request failed');
    // Each call needs a new Response, as a body can be read only once. text is sent as it stands,
    // which allows answers that are not JSON.
    return new Response(answer.text ?? JSON.stringify(answer.body ?? null), { status: answer.status ?? 200 });
  };
  return { sent, request };
}

describe("the assistant's address", () => {
  // An empty base is not undefined, so the default base address does not step in and the result is
  // empty. Trailing slashes are cut before the page's path is added.
  it.each([
    ['https://oc.example.com:8443//', 'https://oc.example.com:8443/ai/index.html#/chat'],
    ['https://oc.example.com/oc', 'https://oc.example.com/oc/ai/index.html#/chat'],
    ['http://oc.example.com', ''],
    ['', ''],
  ])('of %s', (base, page) => {
    expect(getEnergyAgentH5Url(base)).toBe(page);
  });

  // Parsing adds a slash to a bare host, and it is taken off again unless the text had one. 172.31
  // is the last private block of its range, so 172.32 is refused, as is a name that merely begins
  // with 10.
  it.each([
    [' https://a.example.com ', false, 'https://a.example.com'],
    ['https://a.example.com/', false, 'https://a.example.com/'],
    ['http://192.168.1.20:8080/x', true, 'http://192.168.1.20:8080/x'],
    ['http://172.31.0.1/', true, 'http://172.31.0.1/'],
    ['http://192.168.1.20:8080/x', false, ''],
    ['http://172.32.0.1/', true, ''],
    ['http://10.evil.example/', true, ''],
    ['http://a.example.com/', true, ''],
    ['javascript:alert(1)', true, ''],
    [7, true, ''],
  ])('%s, plain HTTP allowed: %s', (value, allows, address) => {
    expect(normalizeEnergyAgentH5Url(value, allows)).toBe(address);
  });

  // The second mark replaces the first instead of joining it, and stands before the # as part of
  // the query.
  it('opens at home unless it says otherwise, and can be marked for a reload', () => {
    expect([resolveEnergyAgentH5EntryUrl('https://a.example.com/x'), resolveEnergyAgentH5EntryUrl(PAGE)]).toEqual(['https://a.example.com/x#/home', PAGE]);
    expect([withH5Reload(PAGE, ''), withH5Reload(withH5Reload(PAGE, '1'), '2')]).toEqual([
      PAGE,
      'https://oc.example.com:8443/ai/index.html?appH5Reload=2#/chat',
    ]);
  });
});

describe('the published version', () => {
  // Blanks around a version are kept, as trimming only serves to detect an empty one. The limit is
  // 200 characters, so 201 fail.
  it.each([
    ['a version', { body: { version: ' 1.2 ' } }, ' 1.2 '],
    ['blanks', { body: { version: '  ' } }, null],
    ['a text without end', { body: { version: 'v'.repeat(201) } }, null],
    ['a web page', { text: '<html>' }, null],
    ['a failure', { status: 500, body: { version: '1' } }, null],
    ['nothing', 'offline' as const, null],
  ])('is read from %s', async (_what, answer, version) => {
    const { request, sent } = serve(answer);
    expect(await fetchEnergyAgentH5Version(PAGE, request)).toBe(version);
    // version.json takes the place of index.html and the # part falls away. The clock stands
    // still, so Date.now() gives the same number here as in the call.
    expect(sent[0]!.address).toBe(`https://oc.example.com:8443/ai/version.json?_check=${Date.now()}`);
  });

  it('is not waited for', async () => {
    const { request, sent } = serve('never');
    const version = fetchEnergyAgentH5Version(PAGE, request);
    // Exactly the time limit of the version check; a shorter step would leave the await below
    // hanging.
    await vi.advanceTimersByTimeAsync(1200);
    expect([await version, sent[0]!.options.signal!.aborted]).toEqual([null, true]);
  });
});

describe('a request to set up a charger', () => {
  // Replaces single fields of a request that is itself accepted, so a refusal comes down to the
  // changed field.
  const change = (fields: object) => ({ ...sampleRequest, ...fields });
  // 120 emoji take 240 UTF-16 units and still pass, while 121 letters do not, so the limit counts
  // characters and not string length. The session id becomes part of the service's path, where
  // '../admin' would lead elsewhere.
  it.each([
    ['as agreed', sampleRequest, true],
    ['with a label of 120 emoji', change({ target: { label: '🔌'.repeat(120), reference: 'r' } }), true],
    ['with a label of 121 characters', change({ target: { label: 'x'.repeat(121), reference: 'r' } }), false],
    ['without a label', change({ target: { label: '', reference: 'r' } }), false],
    ['with one key more', change({ extra: 1 }), false],
    ['of revision 0', change({ revision: 0 }), false],
    ['of revision 1.5', change({ revision: 1.5 }), false],
    ['for another capability', change({ capabilityId: 'QUON.charger.provision.zoz.v1' }), false],
    ['with a short challenge', change({ challenge: 'c'.repeat(42) }), false],
    ['with an end in another zone', change({ expiresAt: '2026-10-01T08:30:00+02:00' }), false],
    ['with an end too exact', change({ expiresAt: '2026-10-01T08:30:00.1234Z' }), false],
    ['with an end on no day', change({ expiresAt: '2026-02-30T08:30:00Z' }), false],
    ['with a path for a session', change({ sessionId: '../admin' }), false],
    ['as a list', [sampleRequest], false],
  ])('%s', (_how, value, isTaken) => {
    expect(parseChargerProvisioningRequest(value)).toEqual(isTaken ? value : null);
  });

  // rssi is dropped from the result. An empty name is accepted but an empty id is not, and U+0085
  // is an unprintable control character.
  it.each([
    [
      { id: 'A4:C1', name: '', rssi: -60 },
      { id: 'A4:C1', name: '' },
    ],
    [{ id: 'A4 C1', name: '' }, null],
    [{ id: 'A4', name: 'x\u0085' }, null],
    [{ id: '', name: 'x' }, null],
    [{ id: 'A4', name: 'x'.repeat(121) }, null],
    [[], null],
  ])('takes %j for a device', (value, device) => {
    expect(parseBluetoothDeviceSelection(value)).toEqual(device);
  });
});

describe("a charger's set-up with the service", () => {
  const operation = { operationToken: 'o'.repeat(43), expiresAt: '2026-10-01T08:05:00Z', target: sampleTarget };
  const open = (answer: Answer, page = PAGE, token = 'Bearer secret') => {
    const { request, sent } = serve(answer);
    return { client: createChargerProvisioningClient({ sourceUrl: page, accessToken: token }, request), sent };
  };
  // Turns a rejection into its message, so error codes can be compared like results. It also
  // attaches the handler at once, before a test moves the clock or aborts.
  const outcome = (call: Promise<unknown>) => call.catch((error: Error) => error.message);

  it('starts, completes and gives the receipt', async () => {
    // The surplus field in target must not reach the result, hence the comparison with the plain
    // operation.
    const started = open({ body: { ...operation, target: { ...sampleTarget, extra: 1 } } });
    expect(await started.client.start(sampleRequest)).toEqual(operation);
    const [{ address, options }] = started.sent as [Sent];
    expect(address).toBe('https://oc.example.com:8443/api/v1/sessions/session-1/charger-provisioning/start');
    // With redirect 'error' fetch fails on a redirect, so the token does not travel on to another
    // address.
    expect(options).toMatchObject({ method: 'POST', redirect: 'error', headers: { Authorization: 'Bearer secret', 'X-Energy-Interaction-Protocol': '1' } });
    const completed = open({ body: { receiptRef: 'r'.repeat(43) } });
    expect(await completed.client.complete(sampleRequest, operation)).toEqual({ receiptRef: 'r'.repeat(43) });
    expect(JSON.parse(completed.sent[0]!.options.body as string).result).toEqual({
      outcome: 'configuration_sent',
      serialNumber: sampleTarget.serialNumber,
      bluetoothDeviceId: sampleTarget.bluetoothDevice.id,
    });
  });

  // An answer that can be read but is refused gives HOST_FAILED; one that is no JSON or never
  // arrives gives NETWORK_FAILED.
  it.each([
    ['ends after the request', { body: { ...operation, expiresAt: '2026-10-01T08:31:00Z' } }, 'HOST_FAILED'],
    ['names an unknown kind of charger', { body: { ...operation, target: { ...sampleTarget, hostProfile: 'x' } } }, 'HOST_FAILED'],
    ['names a blurred serial number', { body: { ...operation, target: { ...sampleTarget, serialNumber: 'Z1 ' } } }, 'HOST_FAILED'],
    ['refuses the token', { status: 401 }, 'HOST_FAILED'],
    ['is a web page', { text: '<html>' }, 'NETWORK_FAILED'],
    ['does not come', 'offline' as const, 'NETWORK_FAILED'],
  ])('fails when the answer %s', async (_how, answer, code) => {
    expect(await outcome(open(answer).client.start(sampleRequest))).toBe(code);
  });

  it.each([
    ['an insecure page', 'http://oc.example.com/ai/', 'secret'],
    ['a page with a password in its address', 'https://a:b@oc.example.com/ai/', 'secret'],
    ['nobody signed in', PAGE, ''],
  ])('sends nothing for %s', async (_whom, page, token) => {
    const { client, sent } = open({ body: operation }, page, token);
    // The empty list shows that the refusal comes before any request.
    expect([await outcome(client.start(sampleRequest)), sent]).toEqual(['HOST_FAILED', []]);
  });

  // The order matters: moving the clock five seconds ends the first call while it waits and leaves
  // soon already over, so the next start gives EXPIRED without a request. cancel is still sent for
  // an expired request.
  it('gives up when the request is over, and tells a cancelled call from a lost one', async () => {
    const soon = { ...sampleRequest, expiresAt: '2026-10-01T08:00:05Z' };
    const late = outcome(open('never').client.start(soon));
    await vi.advanceTimersByTimeAsync(5000);
    expect(await late).toBe('NETWORK_FAILED');
    const { client, sent } = open({ body: {} });
    expect([await outcome(client.start(soon)), sent]).toEqual(['EXPIRED', []]);
    await client.cancel(soon, operation);
    expect(sent).toHaveLength(1);
    const controller = new AbortController();
    const cancelled = outcome(open('never').client.start(sampleRequest, controller.signal));
    controller.abort();
    expect(await cancelled).toBe('CANCELLED');
  });
});

describe('the warm-up', () => {
  const given = {
    token: 'Bearer secret',
    deviceId: 'phone',
    businessApiBaseUrl: 'https://oc.example.com',
    h5Url: PAGE,
    authType: 'user' as const,
    acceptLanguage: 'en-US',
    timeZone: 'Australia/Sydney',
  };
  const ready = { body: { activeSystemCode: 'BUSINESS' } };
  const prepared = { body: { activeSystemCode: 'BUSINESS', status: 'ready', runtime: { state: 'ready' }, toolsEnabled: true } };

  // A 503 from the first address is no refusal here, as its body names the expected system, and
  // prepare is still asked. A copy of given with equal contents gets the very same promise, and a
  // later call sends nothing more.
  it('prepares the back end once for the same user', async () => {
    const { request, sent } = serve({ ...ready, status: 503 }, prepared);
    const warmup = createEnergyAgentWarmup(request);
    const [first, second] = [warmup.prepare(given), warmup.prepare({ ...given })];
    expect(first).toBe(second);
    expect([await first, await warmup.prepare(given)]).toEqual([true, true]);
    // The calls go to the origin of h5Url, with its port 8443, and not to businessApiBaseUrl,
    // which names no port.
    expect(sent.map(({ address }) => address)).toEqual(['https://oc.example.com:8443/api/v1/ready', 'https://oc.example.com:8443/api/v1/runtime/prepare']);
    expect(sent[1]!.options.headers).toMatchObject({ authorization: 'Bearer secret', 'x-client-time-zone': 'Australia/Sydney' });
  });

  // An attempt asks ready first and prepare after it. Where ready fails, three attempts make 3
  // calls; where ready succeeds but prepare does not report a ready runtime, they make 3 × 2 = 6.
  it.each([
    ['once where it is refused', { status: 403 }, 1],
    ['once where another system answers', { body: { activeSystemCode: 'OTHER' } }, 1],
    ['three times where nothing answers', 'offline' as const, 3],
    ['three times where no runtime is ready', ready, 6],
  ])('asks %s', async (_how, answer, calls) => {
    const { request, sent } = serve(answer);
    const result = createEnergyAgentWarmup(request).prepare(given);
    // Long enough for the pauses between attempts to pass.
    await vi.advanceTimersByTimeAsync(20_000);
    expect([await result, sent.length]).toEqual([false, calls]);
  });

  it('ends with the session', async () => {
    const { request, sent } = serve('never');
    const warmup = createEnergyAgentWarmup(request);
    const result = warmup.prepare(given);
    warmup.clear();
    // The clock is not moved in this test, so the false comes from clear and not from a time
    // limit.
    expect([await result, sent[0]!.options.signal!.aborted]).toEqual([false, true]);
    expect(await warmup.prepare({ ...given, token: ' ' })).toBe(false);
  });
});
