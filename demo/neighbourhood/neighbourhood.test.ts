/*
 * Drives the app's Bluetooth and device network code against a running demo server, from sign-in
 * to simulated device. The set-up starts the server, points the app's settings at it and signs in
 * as an installer; the tests then share that server, its devices and the token. What a test
 * changes on the phone or in the stored token it therefore puts back, or the next one would start
 * from it.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { BleJsonRpcClient } from '../../src/protocols/charger/client';
import { writeChargerWifi } from '../../src/protocols/charger/connection';
import { writeChargerOcppAddress } from '../../src/protocols/charger/ocpp';
import { startDemo } from '../server';
import type { SimulatedDevice } from './device';

const settings = {
  EXPO_PUBLIC_CIPHER_IV: 'iv34567890123456',
  EXPO_PUBLIC_CAMERA_BINDING_KEY: 'ck34567890123456',
  EXPO_PUBLIC_INSTALLER_KEY: 'ik34567890123456',
};

/**
 * The long forms of `fff0` and `fff1`: the parrot offers the short ones, and the app is expected
 * to see these.
 */
const [service, echo] = ['0000fff0-0000-1000-8000-00805f9b34fb', '0000fff1-0000-1000-8000-00805f9b34fb'];
const written: string[] = [];
/** Says back what it hears, and drops the link at "bye". */
const parrot: SimulatedDevice = {
  name: 'Parrot',
  behaviour: {},
  bluetooth: {
    id: 'C0:FF:EE:00:00:01',
    name: 'Parrot',
    serviceUuids: ['fff0'],
    rssi: -60,
    maxMtu: 100,
    accept: (link) => [
      {
        uuid: 'fff0',
        characteristics: [
          {
            uuid: 'fff1',
            can: ['read', 'write', 'notify'],
            read: () => Buffer.from('parrot'),
            write: (value) => {
              written.push(value.toString());
              if (value.toString() === 'bye') link.drop();
              else link.tell('fff1', value);
            },
          },
        ],
      },
    ],
  },
};

let token: string;
let demo: Awaited<ReturnType<typeof startDemo>>;
let createCentral: typeof import('../../src/platform/bluetooth').createCentral;

beforeAll(async () => {
  for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  // Port 0 lets the system pick a free one; the real address is read from `demo.address`.
  demo = await startDemo({ port: 0, settings });
  // Joins after the start, which works because the neighbourhood keeps looking in this same array.
  demo.neighbourhood.devices.push(parrot);
  for (const area of ['OC', 'AS', 'NA', 'PREVIEW']) vi.stubEnv(`EXPO_PUBLIC_AREA_${area}`, demo.address);
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value);
  // Imported only now, so that these modules load with the stubbed settings in place.
  ({ createCentral } = await import('../../src/platform/bluetooth'));
  const { encrypt } = await import('../../src/services/installerCipher');
  const { account, password } = demo.accounts.find(({ kind }) => kind === 'installer')!;
  const response = await fetch(`${demo.address}/ssoService/login/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ loginCode: account, password: encrypt(password), type: 1 }),
  });
  token = (await response.json()).data.token;
  // The app's calls to the bridge are signed with what is stored under this key.
  localStorage.setItem('APP_AUTH_TOKEN', token);
});
afterAll(() => demo.close());

/**
 * The app's Bluetooth interface carries values as base64 text, so both directions need turning.
 */
const toText = (value: string) => Buffer.from(value, 'base64').toString();
const toValue = (text: string) => Buffer.from(text).toString('base64');

describe('the browser reaches simulated devices over the bridge', () => {
  it('finds, reads, writes and listens, and learns that the link ended', async () => {
    const central = await createCentral();
    const found = await new Promise((resolve) => central.startScan([service], (_error, advertisement) => resolve(advertisement)));
    expect(found).toMatchObject({ id: 'C0:FF:EE:00:00:01', localName: 'Parrot', serviceUuids: [service] });
    await central.stopScan();

    const device = await central.connect('C0:FF:EE:00:00:01', { timeoutMs: 1000 });
    // 23 is the ATT default that holds until another MTU is agreed on; asking for 512 then gives
    // 100, the parrot's `maxMtu`.
    expect(device.mtu).toBe(23);
    await device.requestMtu(512);
    expect(device.mtu).toBe(100);
    await device.discover();
    // Asked in capitals to show that the case of a UUID doesn't matter.
    expect(await device.listCharacteristics(service.toUpperCase())).toEqual([
      { uuid: echo, isReadable: true, isWritableWithResponse: true, isWritableWithoutResponse: false, isNotifiable: true, isIndicatable: false },
    ]);
    expect(toText(await device.read(service, echo))).toBe('parrot');

    const order: string[] = [];
    const stop = await device.listen(service, echo, (_error, value) => order.push(`told ${toText(value)}`));
    await device.write(service, echo, toValue('hello'), true);
    order.push('acknowledged');
    // The parrot echoes while it handles the write, yet the acknowledgement must come first. The
    // echo arrives on its own later, hence the wait.
    await vi.waitFor(() => expect(order).toEqual(['acknowledged', 'told hello']));
    stop();

    // Listens before the write, since the parrot drops the link while handling "bye" and the write
    // itself then fails.
    const ended = new Promise((resolve) => device.onDisconnect(resolve));
    await expect(device.write(service, echo, toValue('bye'), true)).rejects.toMatchObject({ code: 'disconnected' });
    expect(await ended).toMatchObject({ code: 'disconnected' });
    await central.destroy();
    await expect(central.getState()).rejects.toMatchObject({ code: 'destroyed' });
  });

  it('reaches nothing without a sign-in', async () => {
    // A token that the server never gave out; the right one goes back afterwards for the tests
    // below.
    localStorage.setItem('APP_AUTH_TOKEN', 'guessed');
    await expect(createCentral()).rejects.toMatchObject({ code: 'unavailable' });
    localStorage.setItem('APP_AUTH_TOKEN', token);
  });

  it('notices when a device is switched off, and when the phone’s radio is', async () => {
    const central = await createCentral();
    const states: string[] = [];
    central.onStateChange((state) => states.push(state));
    const device = await central.connect('C0:FF:EE:00:00:01', { timeoutMs: 1000 });
    const isLost = new Promise((resolve) => device.onDisconnect(resolve));
    const post = (path: string, body: object) =>
      fetch(`${demo.address}/neighbourhood/${path}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: token },
        body: JSON.stringify(body),
      });
    // The parrot stays off from here on; the later tests use other devices.
    await post('device', { name: 'Parrot', behaviour: { isOff: true } });
    expect(await isLost).toMatchObject({ code: 'disconnected' });
    // A device that is off looks like one out of reach: the attempt runs out of time instead of
    // being refused.
    await expect(central.connect('C0:FF:EE:00:00:01', { timeoutMs: 10 })).rejects.toMatchObject({ code: 'timedOut' });
    await post('phone', { state: 'poweredOff', isAllowed: false });
    // The first state is the one reported on subscribing, the second follows from the post.
    await vi.waitFor(() => expect(states).toEqual(['poweredOn', 'poweredOff']));
    expect(await central.requestAccess()).toBe('refused');
    await expect(central.startScan(null, () => {})).rejects.toMatchObject({ code: 'unauthorized' });
    // The phone's state lives in the shared server, so the next test needs the radio back on.
    await post('phone', { state: 'poweredOn', isAllowed: true });
    await central.destroy();
  });

  it('puts a charger in touch with the service', async () => {
    const post = async (path: string, body: object) => {
      const headers = { 'Content-Type': 'application/json', Authorization: token };
      const response = await fetch(demo.address + path, { method: 'POST', headers, body: JSON.stringify(body) });
      return (await response.json()) as { data: unknown };
    };
    // Asks the service, not the charger, whether this serial number has made itself known.
    const isHeard = async () => (await post('/quon/quonPlatform/deviceInsert/distributionNetworkCheck', { deviceSN: 'ZDEV07K2604120000042' })).data;
    const central = await createCentral();
    const client = new BleJsonRpcClient(await central.connect('C4:7F:51:0A:00:42', { timeoutMs: 1000 }));
    await client.connect();
    await writeChargerWifi(client, { ssid: 'Carter Home', password: 'magpie-at-dawn' });
    // On the Wi-Fi but without a server address the charger has nowhere to report to; the address
    // below completes the pair.
    expect(await isHeard()).toBe(false);
    expect(
      await writeChargerOcppAddress(
        client,
        async () => ({ data: 'wss://ocpp.example.com/charger' }),
        () => true,
      ),
    ).toBe(true);
    expect(await isHeard()).toBe(true);
    await central.destroy();
  });

  it("speaks with devices over their own Wi-Fi, and with nothing else at the caller's address", async () => {
    const { connectToDevice, fetchFromDevice } = await import('../../src/platform/deviceNetwork');
    const told: Uint8Array[] = [];
    const onEnd = vi.fn();
    const connection = await connectToDevice({ host: '192.168.4.1', port: 333, timeoutMs: 1000 }, { onData: (bytes) => told.push(bytes), onEnd });
    connection.write(Buffer.from('{"protoId":1}'));
    // The answer may come in several pieces. Until they are complete `JSON.parse` throws, and
    // `waitFor` tries again.
    await vi.waitFor(() => expect(JSON.parse(Buffer.concat(told).toString())).toMatchObject({ protoId: 1, wifiinfo: [{ name: 'Carter Home' }, {}, {}, {}] }));
    connection.end();
    expect(onEnd).toHaveBeenCalledOnce();
    const answer = await fetchFromDevice('http://10.10.10.1/save_all?ssid=Nowhere&wifi_password=x');
    expect([answer.status, await answer.text()]).toEqual([200, 'Saved']);
    // The demo server does listen at this address, but no simulated access point has it, so the
    // request is never passed on.
    await expect(fetchFromDevice(`${demo.address}/health`)).rejects.toThrow('no answer');
  });
});
