/*
 * Runs the app's own Wi-Fi channel code against the simulated hub, through a test phone and on
 * fake time. `connect` makes a fresh hub, finds it by scanning and returns the device with its
 * JSON channel; the tests then read the network list or send the settings and look at how the app
 * ends.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BLE_WIFI_SERVICE_UUID, pickBleJsonChannel, requestGetWifiList, writeUtf8JsonAndAwaitConnectWifiAck } from '../../src/protocols/wifiChannel/channel';
import type { Behaviour } from './device';
import { createHub } from './hub';
import { createTestPhone } from './testPhone';
import { networks } from './wifi';

const [{ name: ssid, password }] = networks as [(typeof networks)[0]];

beforeEach(() => {
  // The hub's waits and the app's time limits pass at once when the clock is moved on.
  vi.useFakeTimers();
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

async function connect(behaviour: Behaviour = {}, hasManyNeighbours = false) {
  const hub = createHub({ id: 'D8:3A:DD:3F:07:A2', name: 'Hub', rssi: -60, hasManyNeighbours });
  const { central } = await createTestPhone([hub]);
  const found = new Promise<string>((resolve) => central.startScan([BLE_WIFI_SERVICE_UUID], (_error, advertisement) => resolve(advertisement!.id)));
  await vi.advanceTimersByTimeAsync(1000);
  const device = await central.connect(await found, { timeoutMs: 10_000 });
  await device.requestMtu(512);
  // Set only after the connection stands, so a fault touches the exchange and not the way there.
  hub.behaviour = behaviour;
  return { device, channel: (await pickBleJsonChannel(device))! };
}

it('reads the networks that the hub sees', async () => {
  const { device, channel } = await connect();
  const ssids = networks.map(({ name, level, security }) => ({ ssid: name, signal: String(level), security }));
  expect(await requestGetWifiList(device, channel)).toEqual({ ok: true, ssids });
});

it('reads as many as one value holds', async () => {
  const { device, channel } = await connect({}, true);
  const { ok, ssids, reason } = await requestGetWifiList(device, channel);
  expect({ ok, reason }).toEqual({ ok: true, reason: 'wifi_list_truncated_partial' });
  // The twelve flats come after the usual networks, so a longer list shows that the entries before
  // the cut were kept.
  expect(ssids.length).toBeGreaterThan(networks.length);
  expect(ssids.at(-1)).toEqual({ ssid: expect.stringMatching(/^Flat \d+$/), signal: expect.stringMatching(/^-\d\d$/), security: 'WPA2' });
});

// The hub only looks whether `dropsAt` is set, so the word `settings` stands for no request name.
it.each<[string, object, Behaviour, string]>([
  ['the right password', {}, {}, 'taken'],
  ['a wrong password', { password: 'magpie-at-noon' }, {}, '设备配网失败，请检查 WiFi 与密码后重试'],
  ['a hub that takes its time', {}, { answers: 'late' }, 'taken'],
  ['a hub that says something else first', {}, { answers: 'wrongly' }, 'taken'],
  ['a hub that goes away', {}, { dropsAt: 'settings' }, '蓝牙已断开，请重新连接'],
  ['a hub that never answers', {}, { answers: 'never' }, '请先配网'],
])('ends truthfully with %s', async (_what, wifi, behaviour, expected) => {
  const { device, channel } = await connect(behaviour);
  const outcome = vi.fn();
  writeUtf8JsonAndAwaitConnectWifiAck(device, channel, { interface: 'wan', ssid, password, ...wifi }).then(
    () => outcome('taken'),
    (error: Error) => outcome(error.message),
  );
  // Ten minutes on the fake clock let late answers and repeated tries play out, so a second
  // outcome would be caught as well.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(outcome).toHaveBeenCalledExactlyOnceWith(expected);
});
