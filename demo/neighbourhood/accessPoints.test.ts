import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { connectToDevice, isTcpAvailable } from '../../src/platform/deviceNetwork';
import { listWifi } from '../../src/platform/wifi';
import { configureBreaker, configureSocket } from '../../src/protocols/accessPoint/httpDevices';
import { openStorageModule } from '../../src/protocols/accessPoint/storageModule';
import type { WifiCredentials } from '../../src/protocols/wifiNetworks';
import { deviceNetConfigRequest } from '../../src/services/api/provisioning';
import type { Behaviour } from './device';
import { createGateways } from '../gateways';
import { createAccessPoints } from './accessPoints';
import { createPhoneWifi } from './phoneWifi';
import { createTestLine, finish } from './testPhone';

vi.mock('../../src/platform/neighbourhood/line', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  openLine: async () => createTestLine(wifi.actions),
}));

let gateways = createGateways();
let devices = createAccessPoints(gateways);
let wifi = createPhoneWifi(devices);

const behave = (name: string, behaviour: Behaviour) => {
  devices.find((device) => device.name === name)!.behaviour = behaviour;
};

const home = { ssid: 'Carter Home', password: 'magpie-at-dawn' };
const wrong = { ...home, password: 'a wrong one' };

let said: unknown[];

beforeEach(() => {
  vi.useFakeTimers();
  gateways = createGateways();
  devices = createAccessPoints(gateways);
  wifi = createPhoneWifi(devices);
  said = [];
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation((...words) => void said.push(...words));
});
afterEach(() => {
  expect(said.map((words) => (words instanceof Error ? words.message : JSON.stringify(words))).join()).not.toMatch(/magpie|a wrong one/);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const service = { siteTimezone: 'Australia/Sydney', serviceAddress: 'https://oc.example.com' };
const ways = {
  Breaker: { serial: 'CB63A2400178', configure: (wifi: WifiCredentials) => configureBreaker(deviceNetConfigRequest.configDuanluqiNet, wifi) },
  Socket: { serial: 'SS16A2400912', configure: (wifi: WifiCredentials) => configureSocket(deviceNetConfigRequest.configChazuoNet, wifi, service) },
};

describe.each(Object.entries(ways))('the %s', (name, { serial, configure }) => {
  it.each<[string, Behaviour, WifiCredentials, string, boolean]>([
    ['takes the Wi-Fi and reaches the service', {}, home, 'sent', true],
    ['finds out later that the password is wrong', {}, wrong, 'sent', false],
    ['answers after 12 seconds', { answers: 'late' }, home, 'timedOut', true],
    ['never answers', { answers: 'never' }, home, 'timedOut', false],
    ['answers garbage', { answers: 'wrongly' }, home, 'failed', false],
    ['is not there', { isOff: true }, home, 'failed', false],
  ])('%s', async (_what, behaviour, wifi, outcome, isHeard) => {
    behave(name, behaviour);
    expect(await finish(configure(wifi))).toBe(outcome);
    expect(gateways.isHeard(serial)).toBe(false);
    await vi.advanceTimersByTimeAsync(30_000);
    expect(gateways.isHeard(serial)).toBe(isHeard);
  });
});

describe('the storage module', () => {
  async function connect(behaviour: Behaviour) {
    behave('Storage module', behaviour);
    expect(await isTcpAvailable()).toBe(true);
    const onNetworks = vi.fn();
    const onLog = vi.fn((line: string) => void said.push(line));
    const session = openStorageModule(connectToDevice, { onConnection: () => {}, onNetworks, onLog });
    await vi.advanceTimersByTimeAsync(1000);
    return { session, onNetworks, getLog: () => onLog.mock.calls.map(([line]) => line) };
  }
  const isHeard = () => gateways.isHeard('ES05K2400034');

  it.each<[string, Behaviour]>([
    ['at once', {}],
    ['in pieces that cut letters', { answers: 'in pieces' }],
    ['twice', { answers: 'twice' }],
  ])('tells its networks and takes one of them when it answers %s', async (_how, behaviour) => {
    const { session, onNetworks } = await connect(behaviour);
    expect(onNetworks.mock.calls[0]![0]).toContainEqual({ name: 'Café Wattle', strength: -83 });
    expect([await finish(session.configure(wrong)), isHeard()]).toEqual(['refused', false]);
    await vi.advanceTimersByTimeAsync(100);
    expect([await finish(session.configure(home)), isHeard()]).toEqual(['done', true]);
  });

  it.each<[string, Behaviour, string]>([
    ['answers after 12 seconds', { answers: 'late', answersAt: '2' }, 'timedOut'],
    ['never answers', { answers: 'never', answersAt: '2' }, 'timedOut'],
    ['hangs up instead', { dropsAt: '2' }, 'timedOut'],
  ])('fails when it %s, and is reached again', async (_what, behaviour, outcome) => {
    const { session, onNetworks } = await connect(behaviour);
    expect(await finish(session.configure(home))).toBe(outcome);
    behave('Storage module', {});
    await vi.advanceTimersByTimeAsync(15_000);
    expect(onNetworks.mock.calls.at(-1)![0]).toHaveLength(4);
    expect(await finish(session.configure(home))).toBe('done');
  });

  it('is waited for until the phone has joined its Wi-Fi', async () => {
    const { session, onNetworks, getLog } = await connect({ isOff: true });
    await vi.advanceTimersByTimeAsync(9000);
    expect([await session.configure(home), getLog()]).toEqual(['notConnected', ['TCP createConnection', 'TCP closed', 'TCP closed']]);
    behave('Storage module', {});
    await vi.advanceTimersByTimeAsync(6000);
    expect(onNetworks).toHaveBeenCalledOnce();
    session.stop();
  });
});

it('lists the networks around the phone, unless the phone keeps them to itself', async () => {
  expect(await listWifi()).toMatchObject({ state: 'ready', networks: [{ name: 'Carter Home', strength: -48 }, {}, {}, {}] });
  wifi.setPhone({ list: 'refused' });
  expect(await listWifi()).toEqual({ state: 'refused' });
});
