/*
 * Runs the Wi-Fi channel against a fake peripheral on a fake clock: the choice of characteristics,
 * the write of the settings with the wait for the device's word, and the reasons given when no
 * list can be read. `send` starts a setup and notes its end in `outcome` instead of handing back
 * the promise, so a test can play the device in between and then see how it ended. The clock
 * stands still until a test moves it, so a step of zero milliseconds is used to let pending
 * promises run before the outcome is checked.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createFakePeripheral } from '../peripheral.fixture';
import { BLE_WIFI_SERVICE_UUID, pickBleJsonChannel, requestGetWifiList, writeUtf8JsonAndAwaitConnectWifiAck } from './channel';

beforeEach(() => {
  // The wait for an acknowledgement lasts 600,000 ms by default, which a test can pass at once on
  // this clock.
  vi.useFakeTimers();
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

const [write, notify, read] = [{ isWritableWithResponse: true }, { isNotifiable: true }, { isReadable: true }];
/**
 * With both kinds of write on offer the channel takes the one without response, so `either` leads
 * to `writeWithResponse: false` and `write` to true.
 */
const either = { ...write, isWritableWithoutResponse: true };

// A characteristic that writes and notifies beats an earlier one that only writes, so 'B' wins
// over 'a'. The list comes from another characteristic than the written one, preferably one that
// can't be written: 'c' wins over the earlier 'b'. Indicating doesn't count as notifying.
it.each([
  [
    'one that does both',
    [
      { uuid: 'a', ...write },
      { uuid: 'B', ...either, ...notify, ...read },
      { uuid: 'c', ...read },
    ],
    { writeUuid: 'B', notifyUuid: 'B', writeWithResponse: false, readWifiUuid: 'c' },
  ],
  [
    'two that share the work',
    [
      { uuid: 'a', ...notify, ...read },
      { uuid: 'b', ...write },
    ],
    { writeUuid: 'b', notifyUuid: 'a', writeWithResponse: true, readWifiUuid: 'a' },
  ],
  [
    'a list beside a readable setting',
    [
      { uuid: 'a', ...either },
      { uuid: 'b', ...either, ...read },
      { uuid: 'c', ...read },
    ],
    { writeUuid: 'a', notifyUuid: null, readWifiUuid: 'c' },
  ],
  [
    'one that only indicates',
    [
      { uuid: 'a', ...write },
      { uuid: 'b', isIndicatable: true },
    ],
    { writeUuid: 'a', notifyUuid: null, readWifiUuid: null },
  ],
  ['none that can be written', [{ uuid: 'a', ...notify, ...read }], null],
])('chooses among %s', async (_what, characteristics, channel) => {
  const picked = await pickBleJsonChannel(createFakePeripheral(characteristics).peripheral);
  // A partial match, because the rows leave out `writeWithoutResponse` and some also
  // `writeWithResponse`.
  if (channel) expect(picked).toMatchObject({ serviceUuid: BLE_WIFI_SERVICE_UUID, ...channel });
  else expect(picked).toBeNull();
});

/**
 * The accent, the quotes and the blanks around the password would show a fault in encoding,
 * escaping or trimming.
 */
const body = { interface: 'wan', ssid: 'Café "5"', password: ' magpie-at-dawn ' };

async function send(device = createFakePeripheral([{ uuid: 'a', ...either, ...notify }])) {
  const channel = (await pickBleJsonChannel(device.peripheral))!;
  const outcome = vi.fn();
  // Not awaited, since it settles only when the device answers, fails or runs out of time, which
  // the tests bring about later.
  writeUtf8JsonAndAwaitConnectWifiAck(device.peripheral, channel, body).then(
    () => outcome('taken'),
    (error: Error) => outcome(error.message),
  );
  await vi.advanceTimersByTimeAsync(0);
  return { ...device, outcome };
}

it('writes the settings in one piece, and passes over what means nothing', async () => {
  const { written, tell, outcome, listeners } = await send();
  expect(written.map(({ bytes, withResponse }) => [Buffer.from(bytes).toString(), withResponse])).toEqual([
    ['{"interface":"wan","ssid":"Café \\"5\\"","password":" magpie-at-dawn "}', false],
  ]);
  // Neither 2 nor an empty value is a verdict, so the wait goes on, here until one millisecond
  // before its limit.
  tell('a', 2);
  tell('a');
  await vi.advanceTimersByTimeAsync(599_999);
  expect(outcome).not.toHaveBeenCalled();
  // The first byte decides: 1 followed by 0 still means taken.
  tell('a', 1, 0);
  await vi.advanceTimersByTimeAsync(0);
  expect(outcome).toHaveBeenCalledExactlyOnceWith('taken');
  expect(listeners.size).toBe(0);
});

type Sent = Awaited<ReturnType<typeof send>>;
it.each([
  ['refuses', ({ tell }: Sent) => tell('a', 0), '设备配网失败，请检查 WiFi 与密码后重试'],
  ['says nothing', () => vi.advanceTimersByTimeAsync(600_000), '请先配网'],
  ['goes away', ({ disconnect }: Sent) => disconnect(), '蓝牙已断开，请重新连接'],
  ['can not be heard any more', ({ listeners }: Sent) => listeners.get('a')!(new Error('GATT 133'), ''), '蓝牙监听错误：GATT 133'],
])('fails when the device %s', async (_what, happen, message) => {
  const sent = await send();
  // A cancelled subscription isn't an answer. If it settled the wait, `outcome` would hold its
  // message instead of the one expected below.
  sent.listeners.get('a')!(new Error('Operation was cancelled'), '');
  await happen(sent);
  await vi.advanceTimersByTimeAsync(0);
  expect(sent.outcome).toHaveBeenCalledExactlyOnceWith(message);
});

it('takes an answer that comes before the write is acknowledged', async () => {
  const device = createFakePeripheral([{ uuid: 'a', ...either, ...notify }]);
  // Answers from within the write, before its promise resolves. This works because the channel
  // listens before it writes; the other order would lose the answer.
  device.peripheral.write = async () => device.tell('a', 1);
  expect((await send(device)).outcome).toHaveBeenCalledExactlyOnceWith('taken');
});

it('stops listening when the write fails', async () => {
  const device = createFakePeripheral([{ uuid: 'a', ...either, ...notify }]);
  device.peripheral.write = () => Promise.reject(new Error('GATT 133'));
  const { outcome, listeners } = await send(device);
  expect(outcome).toHaveBeenCalledExactlyOnceWith('GATT 133');
  // The wait is ended on failure too, though no answer ever came to end it.
  expect(listeners.size).toBe(0);
});

// The missing notify characteristic is found before the write, so the device doesn't get settings
// whose outcome nobody could learn.
it('writes nothing to a device that could not answer', async () => {
  const { outcome, written } = await send(createFakePeripheral([{ uuid: 'a', ...either }]));
  expect(outcome).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('当前链路无 Notify 特征'));
  expect(written).toEqual([]);
});

it('keeps the password out of the log', async () => {
  await send();
  // Turned into JSON so that a password nested in a logged object is found as well.
  expect(JSON.stringify([vi.mocked(console.log).mock.calls, vi.mocked(console.warn).mock.calls])).not.toContain('magpie');
});

// In the first row the one readable characteristic is also the one written to, so it is passed
// over and its content is never read. An error with an empty message falls back to 'read_failed'.
it.each([
  [[{ uuid: 'a', ...either, ...notify, ...read }], '["Home"]', 'no_readable_wifi_characteristic'],
  [
    [
      { uuid: 'a', ...either },
      { uuid: 'b', ...read },
    ],
    new Error('GATT 137'),
    'GATT 137',
  ],
  [
    [
      { uuid: 'a', ...either },
      { uuid: 'b', ...read },
    ],
    new Error(''),
    'read_failed',
  ],
])('tells why there is no list', async (characteristics, content, reason) => {
  const { peripheral } = createFakePeripheral(characteristics);
  peripheral.read = async () => {
    if (content instanceof Error) throw content;
    return btoa(content);
  };
  const channel = (await pickBleJsonChannel(peripheral))!;
  expect(await requestGetWifiList(peripheral, channel)).toEqual({ ok: false, ssids: [], reason });
});
