/*
 * Checks the JSON-RPC client against a fake Bluetooth peripheral, from connecting to the loss of
 * the link. A shared helper connects a client and returns it together with the fake's controls, so
 * that a test can read the written frames and play the charger's part by sending frames back. Time
 * is faked, so timeouts and pauses pass by advancing the clock. A request writes its frames across
 * several awaits, so tests let it settle before they answer, disconnect or look at what was
 * written.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { decodeText, encodeText } from '@/lib/bytes';
import { createFakePeripheral } from '../peripheral.fixture';
import { BLE_RPC_EVENT_UUID, BLE_RPC_REQUEST_UUID, BLE_RPC_RESPONSE_UUID, BleJsonRpcClient, type ClientOptions } from './client';

/**
 * The request UUID stands in capitals to show that matching ignores case. The order matters to the
 * connecting tests: slice(1) drops the request characteristic, slice(0, 2) the response one.
 */
const offered = [
  { uuid: BLE_RPC_REQUEST_UUID.toUpperCase(), isWritableWithResponse: true },
  { uuid: BLE_RPC_EVENT_UUID, isNotifiable: true },
  { uuid: BLE_RPC_RESPONSE_UUID, isIndicatable: true },
];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/**
 * The client is already connected when this returns. Options are spread after the source, so a
 * test could replace it; an mtu of null stands for a link that reports none.
 */
async function open(options: ClientOptions = {}, mtu: number | null = 512) {
  const charger = createFakePeripheral(offered, mtu);
  const client = new BleJsonRpcClient(charger.peripheral, { source: 'app-test', ...options });
  await client.connect();
  /** A whole message in one frame. */
  const say = (message: object, uuid = BLE_RPC_RESPONSE_UUID) => charger.tell(uuid, 1, 3, 0, 0, ...encodeText(JSON.stringify(message)));
  return { ...charger, client, say };
}

/** Lets what is under way go on without time passing. */
const settle = () => vi.advanceTimersByTimeAsync(0);

it('writes a request byte for byte and gives the whole answer', async () => {
  const { client, written, say } = await open();
  const asked = client.request('Device.GetInfo');
  // The client starts to wait for an answer after its last frame is written. An answer given
  // before this line would match no pending request and be dropped.
  await settle();
  expect(written).toEqual([
    {
      characteristic: BLE_RPC_REQUEST_UUID,
      bytes: Uint8Array.from([1, 3, 0, 0, ...encodeText('{"id":1,"src":"app-test","method":"Device.GetInfo","params":{}}')]),
      withResponse: true,
    },
  ]);
  say({ id: 1, result: { status: 'Accepted' } });
  expect(await asked).toEqual({ id: 1, result: { status: 'Accepted' } });
});

// A missing or zero report is raised to 23, and so is a wanted 20. A wanted 100 wins over the
// reported 185.
it.each([
  [null, undefined, 23],
  [0, undefined, 23],
  [185, undefined, 185],
  [185, 20, 23],
  [185, 100, 100],
])('a link that reports %o, with %o wanted, uses an MTU of %d', async (reported, mtu, expected) => {
  const { client, written, peripheral } = await open({ mtu }, reported);
  expect(client.attMtu).toBe(expected);
  // With 300 letters in the value, the message exceeds one frame even at 185, so the longest write
  // is a full one: 185 - 3 = 182 bytes, header included. Nobody answers, hence the catch.
  void client.request('Config.Set', { key: 'CsmsUrl', value: 'x'.repeat(300) }).catch(() => undefined);
  await settle();
  expect(Math.max(...written.map(({ bytes }) => bytes.length))).toBe(expected - 3);
  // A link may agree on another MTU later. Without an override the getter follows it to 247; with
  // one it stays where it was.
  peripheral.mtu = 247;
  expect(client.attMtu).toBe(mtu === undefined ? 247 : expected);
});

it('asks again with the same bytes, past answers that belong to nothing', async () => {
  const { client, written, say } = await open();
  const asked = client.request('WiFi.Scan', {}, { timeout: 10_000 });
  // The first attempt ends here and the pause of 1000 ms begins. No answer is awaited during it,
  // so the one sent next is dropped although its id is right.
  await vi.advanceTimersByTimeAsync(10_000);
  say({ id: 1, result: 'between the attempts' });
  await vi.advanceTimersByTimeAsync(999);
  expect(written).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  // The frames are encoded once per request, so the second attempt carries the same id and source.
  expect(written[1]).toEqual(written[0]);
  say({ id: 7, result: 'for somebody else' });
  say({ id: 1, result: 'the answer' });
  expect(await asked).toMatchObject({ result: 'the answer' });
});

// One retry takes 10,000 + 1000 + 10,000 = 21,000 ms; without retries the first timeout is final.
it.each([
  [1, 21_000],
  [0, 10_000],
])('gives up after %d more attempts', async (retries, after) => {
  const { client } = await open();
  const failed = vi.fn();
  client.request('Config.Get', {}, { retries }).catch(failed);
  await vi.advanceTimersByTimeAsync(after - 1);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  const failure = { name: 'RequestTimeoutError', code: 'timedOut', message: 'RPC request 1 timed out after 10000ms' };
  expect(failed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(failure));
});

it('takes one request at a time, and spends the number of the refused one', async () => {
  const { client, say, written } = await open();
  const first = client.request('WiFi.Scan');
  // The id is taken before the busy check, so this refusal uses up number 2 and the next request
  // gets 3.
  await expect(client.request('Config.Set')).rejects.toMatchObject({ name: 'ProtocolError', message: 'BLE RPC busy: another request is in progress' });
  await settle();
  say({ id: 1, result: {} });
  await first;
  void client.request('Config.Get').catch(() => undefined);
  await settle();
  // The refused request wrote nothing, so the second write belongs to the third request. Its first
  // 4 bytes are the frame header.
  expect(decodeText(written[1]!.bytes.subarray(4))).toContain('"id":3');
});

it('fails what waits when the link is lost, and everything after', async () => {
  const { client, disconnect, written } = await open();
  const asked = client.request('WiFi.SetConfig');
  // Without this the link would be lost during the write, and the request would fail with the
  // message for a closed link instead of the one for a lost answer.
  await settle();
  disconnect();
  await expect(asked).rejects.toMatchObject({ name: 'ConnectionClosedError', message: 'BLE disconnected while waiting for RPC response' });
  await expect(client.request('Device.GetInfo')).rejects.toThrow('BLE device is not connected');
  expect([client.isConnected, written.length]).toEqual([false, 1]);
});

it('hands on errors of the charger, or the answer that holds them', async () => {
  const { client, say } = await open();
  const answer = { id: 1, error: { code: -32601, message: 'method not found: X' } };
  const raised = client.request('X');
  await settle();
  say(answer);
  await expect(raised).rejects.toMatchObject({ name: 'RpcError', code: -32601, message: 'method not found: X', response: answer });
  // The same kind of answer is now returned instead of thrown. Its id must be 2, as the first
  // request used 1.
  const given = client.request('X', {}, { raiseRpcError: false });
  await settle();
  say({ ...answer, id: 2 });
  expect(await given).toEqual({ ...answer, id: 2 });
});

it('tells events from answers, and drops what is garbled', async () => {
  const eventCallback = vi.fn();
  const { client, say, tell } = await open({ eventCallback });
  const asked = client.request('WiFi.SetConfig');
  await settle();
  const event = { src: 'SN1', method: 'WiFi.Status', params: { state: 'connecting' } };
  say(event);
  // What comes over the event characteristic is an event even with the id of the waiting request,
  // which therefore stays unanswered.
  say({ id: 1, method: 'WiFi.Status' }, BLE_RPC_EVENT_UUID);
  tell(BLE_RPC_RESPONSE_UUID, 1, 1, 0, 0, 0x7b);
  // Number 5 follows number 0 where 1 was due, so the half message is thrown away. The whole
  // answer after it still gets through.
  tell(BLE_RPC_RESPONSE_UUID, 1, 2, 0, 5, 0x7d);
  say({ id: 1, result: {} });
  await asked;
  expect(eventCallback.mock.calls).toEqual([[event], [{ id: 1, method: 'WiFi.Status' }]]);
});

it('fails a request at once whose answer can’t be heard, as a phone may tell of that only afterwards', async () => {
  const { client, listeners } = await open();
  // The expectation is attached before the failure occurs, so the rejection has a handler from the
  // start.
  const asked = expect(client.request('Device.GetInfo')).rejects.toThrow('Not permitted');
  await settle();
  listeners.get(BLE_RPC_RESPONSE_UUID)!(new Error('Not permitted'), '');
  await asked;
  // The error is remembered: later requests fail with it too, without waiting for a timeout.
  await expect(client.request('WiFi.Scan')).rejects.toThrow('Not permitted');
});

describe('connecting', () => {
  it.each([
    ['no request characteristic', offered.slice(1), `required GATT UUID is missing: ${BLE_RPC_REQUEST_UUID}`],
    ['no response characteristic', offered.slice(0, 2), `required GATT UUID is missing: ${BLE_RPC_RESPONSE_UUID}`],
    [
      'requests without acknowledgement',
      [{ uuid: BLE_RPC_REQUEST_UUID, isWritableWithoutResponse: true }, ...offered.slice(1)],
      'C304 request characteristic is not writable with response',
    ],
  ])('refuses a device with %s', async (_what, characteristics, message) => {
    await expect(new BleJsonRpcClient(createFakePeripheral(characteristics).peripheral).connect()).rejects.toThrow(message);
  });

  it('refuses a device that never starts to report', async () => {
    const { peripheral } = createFakePeripheral(offered);
    const stop = vi.fn();
    // Listening succeeds after 12 seconds, 2 more than the client waits. The late subscription
    // must then be stopped, or it would go on with no owner.
    peripheral.listen = () => new Promise((resolve) => setTimeout(() => resolve(stop), 12_000));
    const connected = expect(new BleJsonRpcClient(peripheral).connect()).rejects.toThrow(`subscribe timeout: ${BLE_RPC_RESPONSE_UUID}`);
    await vi.advanceTimersByTimeAsync(12_000);
    await connected;
    expect(stop).toHaveBeenCalledOnce();
  });
});

it('shows no password to whoever reads along', async () => {
  const lines: string[] = [];
  const { client, say } = await open({ debugLogCallback: (line) => lines.push(line) });
  // The password also sits in a list under a key with other capitals, so masking has to work at
  // depth and regardless of case.
  const asked = client.request('WiFi.SetConfig', { ssid: 'Home', password: 'magpie-at-dawn', list: [{ PassWord: 'magpie-at-dawn' }] });
  await settle();
  say({ id: 1, result: { status: 'Accepted', password: 'magpie-at-dawn' } });
  await asked;
  expect(lines.map((line) => line.split('\n')[0])).toEqual(['connected: source=app-test, ATT_MTU=512', 'TX WiFi.SetConfig', 'RX WiFi.SetConfig']);
  expect(lines.join()).toContain('"password": "***"');
  expect(lines.join()).not.toContain('magpie');
});
