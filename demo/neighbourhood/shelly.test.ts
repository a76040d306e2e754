/*
 * Drives the app's Shelly code against the simulated devices: find, connect, join the Wi-Fi, hand
 * over the broker's settings, restart, and be heard by the gateways. Each test gets new gateways,
 * devices and a phone, and sets the device's faults through its behaviour. Time is faked, so work
 * that waits on a timer has to go through finish or the clock has to be advanced by hand. What the
 * code logs is collected and searched for secrets after each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Advertisement, Peripheral } from '../../src/platform/bluetooth';
import { getShellyComponents, getShellyWifiStatus, isShellyWifiOnline, scanShellyWifi } from '../../src/protocols/shelly/calls';
import { resolveShellyCapability } from '../../src/protocols/shelly/capability';
import { isShellyBleDevice } from '../../src/protocols/shelly/gatt';
import { normalizeShellyMqttConfig } from '../../src/protocols/shelly/mqttSettings';
import { activateShellyMqtt, connectShellyToWifi, getShellySerial, normalizeShellyWifiList, readWifiChoice } from '../../src/protocols/shelly/setup';
import { probeShellyGetDeviceInfo, type ShellyProbe } from '../../src/protocols/shelly/transport';
import type { Behaviour } from './device';
import { createGateways } from '../gateways';
import { createShellies } from './shelly';
import { createTestPhone, finish } from './testPhone';

/**
 * Name, address and serial have to match those in createShellies: the device is looked up by name,
 * connected by address and known to the gateways by serial.
 */
const relay = { name: 'ShellyPlus1PM-A8032AB12345', id: 'A8:03:2A:B1:23:45', serial: 'shellyplus1pm-a8032ab12345' };
const meter = { name: 'ShellyProEM-08F9E0E5D790', id: '08:F9:E0:E5:D7:90', serial: 'shellyproem50-08f9e0e5d790' };
type Shelly = typeof relay;

/**
 * The password of 'Carter Home' among the simulated networks; with another one joining would fail.
 */
const password = 'magpie-at-dawn';
const home = { wifiName: 'Carter Home', wifiPwd: password };

let said: unknown[];
let gateways: ReturnType<typeof createGateways>;
let devices: ReturnType<typeof createShellies>;
let phone: Awaited<ReturnType<typeof createTestPhone>>;

beforeEach(async () => {
  // Comes before the phone is made, so that the timers of the radio and the line are under the
  // test's control from the start.
  vi.useFakeTimers();
  gateways = createGateways();
  devices = createShellies(gateways);
  phone = await createTestPhone(devices);
  said = [];
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation((...words) => void said.push(...words));
});
afterEach(() => {
  // Whatever happens, developers' logs hold neither the home's password nor a key.
  const account = gateways.register(relay.serial);
  const log = JSON.stringify(said);
  expect(log).not.toContain(password);
  // A stretch from within the key is enough to look for, so a log that cuts the key's ends off is
  // caught as well.
  expect(log).not.toContain(account.clientKey.slice(40, 80));
  vi.useRealTimers();
  vi.restoreAllMocks();
});

async function connect({ name, id }: Shelly, behaviour: Behaviour = {}) {
  // The default clears an earlier fault, which lets a test connect again to the same device after
  // a failure.
  devices.find((device) => device.name === name)!.behaviour = behaviour;
  const { central } = phone;
  const found = new Promise<Advertisement>((resolve) => {
    void central.startScan(null, (_error, device) => device && isShellyBleDevice(device) && device.id === id && resolve(device));
  });
  // Needs the clock to move, since the radio reports a device only after its first 400 ms.
  expect(await finish(found)).toMatchObject({ localName: name });
  await central.stopScan();
  const device = await central.connect(id, { timeoutMs: 12_000 });
  // At the first MTU of 23 a notification would be cut to 20 bytes; 512 leaves 509, so an answer
  // on the plain channel can come in one.
  await device.requestMtu(512);
  const probe = await finish(probeShellyGetDeviceInfo(device));
  return { device, probe };
}

async function joinHome(device: Peripheral, probe: ShellyProbe, choice = home) {
  const { results } = await finish(scanShellyWifi(device, probe));
  const network = readWifiChoice(choice, normalizeShellyWifiList(results));
  // A string in place of a network is the reason the choice was turned down, so it is thrown as an
  // error.
  if (typeof network === 'string') throw new Error(network);
  return finish(connectShellyToWifi(device, probe, network));
}

/** The whole way from a new device to one that the service hears. */
async function setUp(shelly: Shelly, behaviour: Behaviour = {}) {
  const { device, probe } = await connect(shelly, behaviour);
  const code = getShellySerial(probe.deviceInfo);
  expect(isShellyWifiOnline(await finish(getShellyWifiStatus(device, probe)))).toBe(false);
  const status = await joinHome(device, probe);
  expect(isShellyWifiOnline(status)).toBe(true);
  const account = gateways.register(code);
  expect(gateways.isHeard(code)).toBe(false);
  // The device uses its broker settings only from the next start on, so it must still be unheard
  // just before the restart.
  const onBeforeReboot = vi.fn(() => expect(gateways.isHeard(code)).toBe(false));
  const ended = vi.fn();
  device.onDisconnect(ended);
  const result = await finish(activateShellyMqtt(device, probe, normalizeShellyMqttConfig({ data: account }), { gatewayCode: code, onBeforeReboot }));
  // Long enough for the disconnection to be told, yet far short of the restart: 1500 ms to start
  // and 3000 ms to join make 4500 ms. The 6000 ms further down cover that.
  await vi.advanceTimersByTimeAsync(100);
  expect([onBeforeReboot.mock.calls.length, ended.mock.calls.length, gateways.isHeard(code)]).toEqual([1, 1, false]);
  expect(JSON.stringify(result)).not.toContain(account.password);
  await vi.advanceTimersByTimeAsync(6000);
  return { isHeard: gateways.isHeard(code), result };
}

describe.each([
  ['own service', relay, 'mos-rpc', 'switch'],
  ['plain channel', meter, 'generic-gatt', 'meter'],
] as const)('a Shelly with its %s', (_way, shelly, transport, kind) => {
  it('tells what it is', async () => {
    const { device, probe } = await connect(shelly);
    expect(probe).toMatchObject({ transport, deviceInfo: { id: shelly.serial } });
    const { components } = await finish(getShellyComponents(device, probe));
    // The meter has a 'switch:0' component too, and must still count as a meter.
    expect(resolveShellyCapability(components).kind).toBe(kind);
  });

  // The last case shows that reading the broker settings back is no condition for success: the
  // device never answers that call and is heard all the same.
  it.each<[string, Behaviour]>([
    ['at once', {}],
    ['late', { answers: 'late' }],
    ['twice', { answers: 'twice' }],
    ['not, when asked for its broker', { answers: 'never', answersAt: 'MQTT.GetConfig' }],
  ])('reaches the service when it answers %s', async (_how, behaviour) => {
    expect(await setUp(shelly, behaviour)).toMatchObject({ isHeard: true, result: { rebootRequested: true, restartRequired: true } });
  });

  // 'a wrong password' is long enough for the device to accept, so it fails only when joining.
  // 'tiny' is under 8 characters and refused at once, in a message that quotes it; the app has to
  // put asterisks in its place.
  it.each<[string, Behaviour, typeof home, object]>([
    [
      'gets a wrong password',
      {},
      { ...home, wifiPwd: 'a wrong password' },
      { message: expect.stringContaining('timeout after 15 attempts; lastStatus=disconnected') },
    ],
    ['finds the password too short', {}, { ...home, wifiPwd: 'tiny' }, { message: expect.stringMatching(/value '\*\*\*': too short/) }],
    ['drops the link', { dropsAt: 'WiFi.SetConfig' }, home, { code: 'SHELLY_BLE_DISCONNECTED' }],
    ['never answers', { answers: 'never', answersAt: 'WiFi.SetConfig' }, home, { message: expect.stringContaining('timeout') }],
  ])('fails to join the Wi-Fi when it %s', async (_what, behaviour, choice, failure) => {
    const { device, probe } = await connect(shelly, behaviour);
    // The rejection is turned into a value to look at. Should joining succeed, the status lands
    // here and does not match the failure.
    const error = (await joinHome(device, probe, choice).catch((thrown: unknown) => thrown)) as Error;
    expect(error).toMatchObject(failure);
    expect(error.message).not.toContain(choice.wifiPwd);
  });

  it.each<[string, Behaviour]>([
    ['drops the link at its key', { dropsAt: 'Shelly.PutTLSClientKey' }],
    ['never takes the settings', { answers: 'never', answersAt: 'MQTT.SetConfig' }],
    ['answers garbage to its key', { answers: 'wrongly', answersAt: 'Shelly.PutTLSClientKey' }],
  ])('is never heard when it %s, and can be set up again', async (_what, behaviour) => {
    await expect(setUp(shelly, behaviour)).rejects.toThrow();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(gateways.isHeard(shelly.serial)).toBe(false);
    await phone.central.destroy();
    // A new phone has a radio without links, but the devices are the same ones and keep what the
    // failed try stored.
    phone = await createTestPhone(devices);
    const { device, probe } = await connect(shelly);
    const account = gateways.register(shelly.serial);
    // The Wi-Fi is not joined again: these faults strike after joining, so the device still has
    // the network's name and password and uses them when it restarts.
    await finish(activateShellyMqtt(device, probe, account, { gatewayCode: shelly.serial }));
    await vi.advanceTimersByTimeAsync(6000);
    expect(gateways.isHeard(shelly.serial)).toBe(true);
  });
});

// A wrong answer lacks its last byte and is no longer valid JSON, but the relay has taken the
// settings by then and joins.
it.each<[string, Behaviour]>([
  ['in small pieces', { answers: 'in pieces' }],
  ['wrongly when it takes the Wi-Fi', { answers: 'wrongly', answersAt: 'WiFi.SetConfig' }],
])('puts up with a relay that answers %s', async (_how, behaviour) => {
  expect(await setUp(relay, behaviour)).toMatchObject({ isHeard: true });
});

it('finds no way to a device that answers nothing', async () => {
  // Without answersAt the silence covers every call, so the probe has to end with nulls and not
  // with an error.
  const { probe } = await connect(meter, { answers: 'never' });
  expect([probe.channel, probe.deviceInfo, probe.attempts.length]).toEqual([null, null, 3]);
});

it("gives no device another's key", async () => {
  const { device, probe } = await connect(meter);
  // The account is the relay's while the link is the meter's, so the mismatch has to be noticed
  // from what the device says of itself.
  const account = gateways.register(relay.serial);
  await expect(finish(activateShellyMqtt(device, probe, account, { gatewayCode: relay.serial }))).rejects.toThrow(/device mismatch/);
});
