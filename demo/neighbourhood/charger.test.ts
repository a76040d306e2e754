import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { chargerProtocol } from '../../src/components/provisioning/chargerProtocol';
import { isChargerAdvertisement } from '../../src/protocols/charger/advertisement';
import { openCharger, writeChargerWifi, type ChargerTarget } from '../../src/protocols/charger/connection';
import { writeChargerOcppAddress } from '../../src/protocols/charger/ocpp';
import { createTargetSetup } from '../../src/protocols/charger/target';
import { getOcppBaseUrl } from '../../src/queries/addDevice';
import { createCharger } from './charger';
import type { Behaviour } from './device';
import { createTestPhone } from './testPhone';
import { networks } from './wifi';

vi.mock('../../src/queries/addDevice', () => ({ getOcppBaseUrl: vi.fn() }));

const id = 'C4:7F:51:0A:00:42';
const serial = 'SN-0042';
const target: ChargerTarget = { serialNumber: serial, bluetoothDevice: { id, name: 'ZOZ1.1-0042' } };
const server = 'wss://ocpp.example.com/charger';
const [{ name: ssid, password }] = networks as [(typeof networks)[0]];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/** Lets the clock run until something has come of it; gives the outcome, or the failure's words, and the seconds that it took. */
async function watch<Outcome>(work: Promise<Outcome>): Promise<{ outcome: Outcome | string; seconds: number }> {
  const startedAt = Date.now();
  let outcome: Outcome | string | undefined;
  work.then(
    (result) => (outcome = result ?? 'done'),
    (error: Error) => (outcome = error.message),
  );
  while (outcome === undefined) await vi.advanceTimersByTimeAsync(100);
  return { outcome, seconds: Math.round((Date.now() - startedAt) / 1000) };
}

async function stand({ version, features, ...behaviour }: Behaviour & { version?: string; features?: string[] } = {}) {
  const report = vi.fn();
  const device = createCharger({ id, name: 'ZOZ1.1-0042', serial, rssi: -50, version, features, report });
  device.behaviour = behaviour;
  const { central, radio } = await createTestPhone([device]);
  const connect = async () => (await watch(central.connect(id, { timeoutMs: 15_000 }))).outcome as Awaited<ReturnType<typeof central.connect>>;
  return { central, radio, device, report, connect, isCurrent: () => true };
}

/** A charger that is ready to learn the home's Wi-Fi. */
async function open(behaviour: Behaviour = {}) {
  const charger = await stand();
  const peripheral = await charger.connect();
  const { outcome } = await watch(openCharger(peripheral, charger));
  charger.device.behaviour = behaviour;
  if (!outcome || typeof outcome === 'string') throw new Error(String(outcome));
  return { ...charger, ...outcome, peripheral };
}

describe('getting to know a charger', () => {
  it('finds it among the devices around, asks who it is and which networks it sees', async () => {
    const { central, connect, isCurrent } = await stand();
    const found = vi.fn();
    await central.startScan(null, (_error, advertisement) => found(advertisement && isChargerAdvertisement(advertisement) && advertisement.id));
    await vi.advanceTimersByTimeAsync(1000);
    // A phone hears a device again and again.
    expect(found.mock.calls).toEqual([[id], [id]]);
    const { outcome } = await watch(openCharger(await connect(), { isCurrent }));
    expect(outcome).toMatchObject({
      info: { deviceId: serial, protocol: 'ble-json-rpc', version: '1.4.2', features: ['wifiScan', 'wifiSetConfig'] },
      wifi: { ok: true, ssids: networks.map(({ name, level, security }) => ({ ssid: name, signal: String(level), security })) },
    });
  });

  it.each<[string, Parameters<typeof stand>[0], unknown]>([
    ['answers in pieces', { answers: 'in pieces' }, { wifi: { ok: true } }],
    ['answers twice', { answers: 'twice' }, { wifi: { ok: true } }],
    ['answers after the first attempt is over', { answers: 'late' }, { wifi: { ok: true } }],
    ['never answers', { answers: 'never' }, 'RPC request 1 timed out after 10000ms'],
    ['answers what nobody asked', { answers: 'wrongly' }, 'RPC request 1 timed out after 10000ms'],
    ['goes away when asked', { dropsAt: 'Device.GetInfo' }, 'BLE disconnected while waiting for RPC response'],
    ['speaks a later language', { version: '2.0.0' }, '协议版本不兼容，请升级App或联系厂家'],
    ['sees no networks', { features: [] }, { wifi: null }],
    ['is slow to name the networks', { answers: 'never', answersAt: 'WiFi.Scan' }, { wifi: { ok: false, reason: 'RPC request 2 timed out after 35000ms' } }],
  ])('copes with one that %s', async (_what, behaviour, expected) => {
    const { connect, isCurrent } = await stand(behaviour);
    const { outcome } = await watch(openCharger(await connect(), { isCurrent }));
    if (typeof expected === 'string') expect(outcome).toBe(expected);
    else expect(outcome).toMatchObject(expected as object);
  });

  it('takes a charger that is lost while it looks for networks for no connected one', async () => {
    const { connect, isCurrent } = await stand({ dropsAt: 'WiFi.Scan' });
    const opened = vi.fn();
    openCharger(await connect(), { isCurrent }).then(opened, opened);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(opened).toHaveBeenCalledExactlyOnceWith(null);
  });

  it('reaches none that is switched off, and notices when one is', async () => {
    const { connect, device, radio } = await open();
    expect(await connect()).toMatchObject({ id });
    device.behaviour = { isOff: true };
    radio.switchOff(device);
    expect(await connect()).toBe('Operation timed out');
  });
});

describe('putting it on the Wi-Fi', () => {
  it('reports to the service once it has both its Wi-Fi and its server', async () => {
    const { client, isCurrent, report } = await open();
    expect((await watch(writeChargerOcppAddress(client, async () => ({ data: ` ${server} ` }), isCurrent))).outcome).toBe(true);
    expect(report).not.toHaveBeenCalled();
    expect((await watch(writeChargerWifi(client, { ssid: ` ${ssid} `, password }))).outcome).toBe('done');
    expect(report).toHaveBeenCalledExactlyOnceWith(server);
  });

  it.each<[string, object, Behaviour, string]>([
    ['a wrong password', { password: 'magpie-at-noon' }, {}, 'WiFi 认证失败或密码错误'],
    ['a password with blanks', { password: `${password} ` }, {}, 'WiFi 认证失败或密码错误'],
    ['a short password', { password: 'magpie' }, {}, 'WiFi 密码长度或格式不正确'],
    ['an unknown network', { ssid: 'Elsewhere' }, {}, '未找到该 WiFi 网络'],
    ['a lost link', {}, { dropsAt: 'WiFi.SetConfig' }, '配网过程中蓝牙断开，请重试'],
    ['silence', {}, { answers: 'never' }, '配网失败: RPC request 3 timed out after 60000ms'],
  ])('tells of %s', async (_what, wifi, behaviour, words) => {
    const { client, report } = await open(behaviour);
    expect((await watch(writeChargerWifi(client, { ssid, password, ...wifi }))).outcome).toBe(words);
    expect(report).not.toHaveBeenCalled();
  });

  it('names the server as soon as the charger has time', async () => {
    const { client, isCurrent } = await open();
    const wifi = watch(writeChargerWifi(client, { ssid, password }));
    const address = writeChargerOcppAddress(client, async () => ({ data: server }), isCurrent);
    await wifi;
    expect((await watch(address)).outcome).toBe(true);
  });

  it('names the server again with the Wi-Fi when the service did not tell it at first', async () => {
    const { connect, isCurrent, report } = await stand();
    const getUrl = vi.mocked(getOcppBaseUrl).mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ data: server });
    const peripheral = await connect();
    const { outcome } = await watch(chargerProtocol.open(peripheral, isCurrent));
    if (!outcome || typeof outcome === 'string') throw new Error(String(outcome));
    for (let time = 0; time < 2; time++) {
      await watch(chargerProtocol.writeWifi(peripheral, outcome, { ssid, password }));
      await vi.advanceTimersByTimeAsync(1000);
    }
    expect(report).toHaveBeenCalledWith(server);
    expect(getUrl).toHaveBeenCalledTimes(2);
  });

  it.each(['', 'the service is being maintained', 'https://example.com'])('names no server such as %j', async (data) => {
    const { client, isCurrent } = await open();
    expect(await writeChargerOcppAddress(client, async () => ({ data }), isCurrent)).toBe(false);
  });
});

describe('setting up the charger that a web page has confirmed', () => {
  /** The whole way, as a host sees it. */
  async function setUp(
    behaviour: Behaviour,
    { confirmed = target, wifi = {}, address = server }: { confirmed?: ChargerTarget; wifi?: object; address?: string } = {},
  ) {
    const { connect, isCurrent } = await stand(behaviour);
    const reports: unknown[] = [];
    const setup = createTargetSetup({
      target: confirmed,
      isOpen: () => true,
      getUrl: async () => ({ code: '200', data: address }),
      onConfigured: (result) => reports.push(result),
      onProvisioningError: (failure) => reports.push(failure),
      onProvisioningWriteStarted: () => reports.push('write'),
    });
    const peripheral = await connect();
    peripheral.onDisconnect(setup.loseLink);
    const run = async () => {
      const charger = await openCharger(peripheral, { target: confirmed, isCurrent, onIdentified: setup.verify }).catch(setup.failConnection);
      if (charger) await setup.configure(charger.client, { ssid, password, ...wifi });
    };
    await watch(run());
    // What happens afterwards reports nothing more.
    await watch(peripheral.end());
    await vi.advanceTimersByTimeAsync(1000);
    return { reports, setup };
  }

  it.each<[string, Behaviour, Parameters<typeof setUp>[1], unknown[]]>([
    ['success', {}, {}, ['write', 'write', { outcome: 'configuration_sent', serialNumber: serial, bluetoothDeviceId: id }]],
    ['another serial number', {}, { confirmed: { ...target, serialNumber: 'sn-0042' } }, [{ code: 'SERIAL_MISMATCH', retryable: false }]],
    ['another device', {}, { confirmed: { ...target, bluetoothDevice: { id: 'X', name: '' } } }, [{ code: 'HOST_FAILED', retryable: true }]],
    ['a charger that says nothing', { answers: 'never' }, {}, [{ code: 'HOST_FAILED', retryable: true }]],
    ['a link lost early', { dropsAt: 'WiFi.Scan' }, {}, [{ code: 'HOST_FAILED', retryable: true }]],
    ['a link lost while it joins', { dropsAt: 'WiFi.SetConfig' }, {}, ['write', { code: 'RESULT_UNKNOWN', retryable: false }]],
    ['no word on the Wi-Fi', { answers: 'never', answersAt: 'WiFi.SetConfig' }, {}, ['write', { code: 'RESULT_UNKNOWN', retryable: false }]],
    ['a wrong password', {}, { wifi: { password: 'magpie-at-noon' } }, ['write', { code: 'HOST_FAILED', retryable: false }]],
    ['a bad address', {}, { address: 'https://example.com' }, ['write', { code: 'HOST_FAILED', retryable: false, stage: 'ocpp' }]],
    ['a link lost at the address', { dropsAt: 'Config.Get' }, {}, ['write', 'write', { code: 'RESULT_UNKNOWN', retryable: false, stage: 'ocpp' }]],
  ])('reports %s once', async (_what, behaviour, options, expected) => {
    expect((await setUp(behaviour, options)).reports).toEqual(expected);
  });

  it('sends the Wi-Fi once only', async () => {
    const { setup, reports } = await setUp({}, { wifi: { password: 'magpie-at-noon' } });
    await expect(setup.configure(null, { ssid, password })).rejects.toThrow('HOST_FAILED');
    expect(reports).toHaveLength(2);
  });
});
