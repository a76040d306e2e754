import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { Characteristic, Peripheral } from '@/platform/bluetooth/types';
import { createFakePeripheral } from '../peripheral.fixture';
import { isShellyWifiOnline, waitShellyWifiGotIp } from './calls';
import { resolveShellyCapability } from './capability';
import { buildProbeChannels, findMosRpcChannel, isShellyBleDevice, type ShellyCharacteristicInfo } from './gatt';
import { activateShellyMqttMtls, buildShellyMtlsMqttConfig, normalizePem, normalizeShellyTopicPrefix, uploadShellyPem } from './mqtt';
import { normalizeShellyMqttConfig } from './mqttSettings';
import * as rpc from './rpc';
import { normalizeShellyWifiList, readWifiChoice } from './setup';
import { callShellyRpc, probeShellyGetDeviceInfo, type ShellyProbe } from './transport';

const SERVICE = '5f6d4f53-5f52-5043-5f53-56435f49445f';
const DATA = '5f6d4f53-5f52-5043-5f64-6174615f5f5f';
const RX = '5f6d4f53-5f52-5043-5f72-785f63746c5f';
const TX = '5f6d4f53-5f52-5043-5f74-785f63746c5f';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Lets all waits pass and gives the result, or the failure's message. */
async function settle<Result>(work: Promise<Result>): Promise<Result | string> {
  const outcome = work.catch((error: Error) => error.message);
  await vi.runAllTimersAsync();
  return outcome;
}

type Value = string | number[] | Error;
const encode = (value: Exclude<Value, Error>) => Buffer.from(value as string).toString('base64');

const can = (uuid: string, abilities: string): Omit<ShellyCharacteristicInfo, 'serviceUuid'> => ({
  uuid,
  isReadable: abilities.includes('r'),
  isWritableWithResponse: abilities.includes('w'),
  isWritableWithoutResponse: abilities.includes('o'),
  isNotifiable: abilities.includes('n'),
  isIndicatable: abilities.includes('i'),
});

/** A device whose every value is laid down: reads take the next one, the last one for ever; each write makes it tell all of `told`. */
function createDevice({ table = {}, reads = {}, told = [] }: { table?: Record<string, Characteristic[]>; reads?: Record<string, Value[]>; told?: Value[] }) {
  const { peripheral, written, listeners, disconnect } = createFakePeripheral([], 512);
  const write = peripheral.write;
  Object.assign(peripheral, {
    listServices: async () => Object.keys(table),
    listCharacteristics: async (service) => table[service]!,
    read: async (_service, characteristic) => {
      const queue = reads[characteristic] ?? [];
      const value = (queue.length > 1 ? queue.shift() : queue[0]) ?? '';
      if (value instanceof Error) throw value;
      return encode(value);
    },
    write: async (...given) => {
      await write(...given);
      for (const value of told)
        for (const listener of listeners.values()) listener(value instanceof Error ? value : null, value instanceof Error ? '' : encode(value));
    },
  } satisfies Partial<Peripheral>);
  const getWrites = () => written.map(({ characteristic, bytes, withResponse }) => [characteristic, Buffer.from(bytes), withResponse] as const);
  return { device: peripheral, getWrites, listeners, disconnect };
}

const own = [can(DATA, 'rw'), can(RX, 'rn'), can(TX, 'w')].map((characteristic) => ({ serviceUuid: SERVICE, ...characteristic }));
const mosProbe: ShellyProbe = {
  deviceInfo: null,
  channel: null,
  transport: 'mos-rpc',
  mosRpc: findMosRpcChannel(own),
  services: own,
  channels: [],
  attempts: [],
};
const channel = { serviceUuid: 'ff50', writeUuid: 'ff51', notifyUuid: 'ff52', writeWithResponse: false };
const plainProbe: ShellyProbe = {
  ...mosProbe,
  transport: 'generic-gatt',
  mosRpc: null,
  channel,
  services: [{ serviceUuid: 'ff50', ...can('ff53', 'r') }],
};

const lengthOf = (text: string) => [0, 0, 0, text.length];
const request = rpc.buildShellyWifiGetStatusRequest({ id: 4 });

it.each([
  [rpc.buildShellyGetDeviceInfoRequest({ id: 1 }), '{"id":1,"src":"quon-app","method":"Shelly.GetDeviceInfo"}'],
  [rpc.buildShellyGetDeviceInfoRequest({ id: 2, ident: false }), '{"id":2,"src":"quon-app","method":"Shelly.GetDeviceInfo","params":{"ident":false}}'],
  [rpc.buildShellyGetComponentsRequest({ id: 3, keys: [] }), '{"id":3,"src":"quon-app","method":"Shelly.GetComponents"}'],
  [
    rpc.buildShellyGetComponentsRequest({ id: 4, dynamicOnly: true, include: ['status'], offset: 0 }),
    '{"id":4,"src":"quon-app","method":"Shelly.GetComponents","params":{"offset":0,"include":["status"],"dynamic_only":true}}',
  ],
  [rpc.buildShellyWifiScanRequest({ id: 5 }), '{"id":5,"src":"quon-app","method":"WiFi.Scan"}'],
  [
    rpc.buildShellyWifiSetConfigRequest({ id: 6, ssid: 'Café', password: '' }),
    '{"id":6,"src":"quon-app","method":"WiFi.SetConfig","params":{"config":{"sta":{"ssid":"Café","enable":true,"pass":""}}}}',
  ],
  [
    rpc.buildShellyWifiSetConfigRequest({ id: 7, ssid: 'Open' }),
    '{"id":7,"src":"quon-app","method":"WiFi.SetConfig","params":{"config":{"sta":{"ssid":"Open","enable":true}}}}',
  ],
  [
    rpc.buildShellyPemUploadRequest({ id: 8, method: 'Shelly.PutUserCA', data: 'a\n', append: false }),
    '{"id":8,"src":"quon-app","method":"Shelly.PutUserCA","params":{"data":"a\\n","append":false}}',
  ],
  [
    rpc.buildShellyMqttSetConfigRequest({ id: 9, config: { enable: true } }),
    '{"id":9,"src":"quon-app","method":"MQTT.SetConfig","params":{"config":{"enable":true}}}',
  ],
  [rpc.buildShellyMqttGetConfigRequest({ id: 10 }), '{"id":10,"src":"quon-app","method":"MQTT.GetConfig"}'],
  [rpc.buildShellyRebootRequest({ id: 11 }), '{"id":11,"src":"quon-app","method":"Shelly.Reboot"}'],
])('%o goes out as %s', (built, text) => {
  expect(rpc.encodeShellyRpcRequest(built)).toBe(text);
});

describe("the firmware's own service", () => {
  it('takes the length, then the request', async () => {
    const answer = '{"id":4,"result":{"status":"got ip"}}';
    const { device, getWrites } = createDevice({ reads: { [RX]: [lengthOf(answer)], [DATA]: [answer] } });
    expect(await settle(callShellyRpc(device, mosProbe, request))).toEqual({ status: 'got ip' });
    expect(getWrites()).toEqual([
      [TX, Buffer.from([0, 0, 0, 51]), true],
      [DATA, Buffer.from('{"id":4,"src":"quon-app","method":"WiFi.GetStatus"}'), true],
    ]);
  });

  const wordless = '{"id":4,"error":{"code":-103,"message":""}}';
  const restart = '{"id":3,"result":{"restart_required":false}}';
  it.each<[string, rpc.ShellyRpcRequest, Value[], Value[], unknown]>([
    ['an answer in pieces, with a surplus', request, [[0, 0, 0, 12, 9]], ['{"result', '', '":1}xxx'], 1],
    ['nothing, then an answer', request, [[0, 0, 0, 0], [1, 2, 3], new Error('busy'), lengthOf('{"params":2}')], ['{"params":2}'], 2],
    ['the answer to an earlier call first', request, [lengthOf(restart), lengthOf('{"id":"4","result":null}')], [restart, '{"id":"4","result":null}'], null],
    ['nothing at all', request, [[0, 0, 0, 0]], [], 'Shelly mOS RPC response timeout: WiFi.GetStatus; lastFrame=invalid response length 0'],
    ['too short a length', request, [[0, 1, 2]], [], expect.stringMatching(/length failed: .* requires 4 bytes, got 3$/)],
    [
      'half an answer',
      request,
      [lengthOf(restart)],
      ['{"id"', ''],
      `Shelly mOS RPC response timeout: WiFi.GetStatus; lastFrame=incomplete response: 5/${restart.length}`,
    ],
    ['an answer that is cut', request, [[0, 0, 0, 5]], ['{"id"'], expect.stringContaining('lastFrame=invalid JSON: ')],
    ['only another answer', request, [lengthOf(restart)], [restart], expect.stringContaining('lastFrame=id mismatch: expected 4, actual 3')],
    ['the same for a setting', rpc.buildShellyWifiSetConfigRequest({ id: 4, ssid: 'A' }), [lengthOf(restart)], [restart], { restart_required: false }],
    ['an error without words', request, [lengthOf(wordless)], [wordless], 'Shelly RPC error: -103'],
    ['no result', request, [[0, 0, 0, 8]], ['{"id":4}'], 'Shelly RPC response has no result'],
  ])('reads %s', async (_what, asked, lengths, data, expected) => {
    const { device } = createDevice({ reads: { [RX]: lengths, [DATA]: data } });
    expect(await settle(callShellyRpc(device, mosProbe, asked))).toEqual(expected);
  });

  const withPassword = (password: string) => rpc.buildShellyWifiSetConfigRequest({ id: 4, ssid: 'A', password });
  const key = rpc.buildShellyPemUploadRequest({ id: 4, method: 'Shelly.PutTLSClientKey', data: '-----BEGIN PRIVATE KEY-----\nMIIE\n', append: false });
  it.each([
    ['the password', withPassword('sec"ret'), `Argument 'pass', value 'sec"ret': too short`, "Argument 'pass', value '***': too short"],
    ['a password at its end', withPassword('secret '), 'bad value secret ', 'bad value ***'],
    ['the beginning of a key', key, "Invalid argument 'data': -----BEGIN PRIVATE KEY-----\nMI", 'Shelly RPC error: -103'],
  ])('keeps a refusal from quoting %s', async (_what, asked, message, told) => {
    const refusal = JSON.stringify({ id: 4, error: { code: -103, message } });
    const { device } = createDevice({ reads: { [RX]: [lengthOf(refusal)], [DATA]: [refusal] } });
    expect(await settle(callShellyRpc(device, mosProbe, asked))).toBe(told);
  });

  it('takes one call after the other', async () => {
    const [refusal, answer] = ['{"error":{"message":"busy"}}', '{"result":2}'];
    const { device, getWrites } = createDevice({ reads: { [RX]: [[0, 0, 0, 0], lengthOf(refusal), lengthOf(answer)], [DATA]: [refusal, answer] } });
    const calls = Promise.allSettled([callShellyRpc(device, mosProbe, request), callShellyRpc(device, mosProbe, request)]);
    await vi.advanceTimersByTimeAsync(200);
    expect(getWrites()).toHaveLength(2);
    expect(await settle(calls)).toMatchObject([{ reason: new Error('busy') }, { value: 2 }]);
  });

  it('gives up at once when the link ends', async () => {
    const { device, disconnect } = createDevice({ reads: { [RX]: [[0, 0, 0, 0]] } });
    const call = waitShellyWifiGotIp(device, mosProbe).catch((error: unknown) => error);
    await vi.advanceTimersByTimeAsync(1000);
    disconnect();
    expect(await call).toMatchObject({ code: 'SHELLY_BLE_DISCONNECTED' });
  });
});

describe('a channel that was found by trying', () => {
  const yes = '{"id":4,"result":1}';
  it.each<[string, Value[], Value[], unknown]>([
    ['the first notification that fits', ['', 'noise', '{"id":3,"result":0}', yes, '{"id":4,"result":2}'], [], 1],
    ['past a cancelled subscription', [new Error('Operation was cancelled'), yes], [], 1],
    ['an event without an id', ['{"method":"NotifyStatus","params":{"a":1}}'], [], { a: 1 }],
    ['what can be read when nothing is told', [], ['', '{"id":3}', yes], 1],
    ['what can be read when the subscription fails', [new Error('no')], [yes], 1],
    ['no answer in pieces', [yes.slice(0, 9), yes.slice(9)], [], 'Shelly RPC notify timeout'],
    ["the subscription's own failure", [new Error('not allowed')], [], 'not allowed'],
  ])('takes %s', async (_what, told, readable, expected) => {
    const { device, getWrites, listeners } = createDevice({ told, reads: { ff53: readable } });
    expect(await settle(callShellyRpc(device, plainProbe, request))).toEqual(expected);
    expect(getWrites()).toEqual([['ff51', Buffer.from('{"id":4,"src":"quon-app","method":"WiFi.GetStatus"}'), false]]);
    expect(listeners.size).toBe(0);
  });

  it('is looked for with three questions for each way to write, and answers under the id of the one that it took', async () => {
    const table = { ff50: [can('ff51', 'wn')], '0000FFF6-0000-1000-8000-00805F9B34FB': [can('fff7', 'wn')] };
    const { device, listeners } = createDevice({ table });
    device.write = async (_service, _characteristic, value) => {
      const { id, params } = JSON.parse(Buffer.from(value, 'base64').toString());
      if (params?.ident === false) listeners.get('ff51')!(null, encode(`{"id":${id},"result":{"id":"shelly-1"}}`));
    };
    const probe = (await settle(probeShellyGetDeviceInfo(device))) as ShellyProbe;
    expect(probe).toMatchObject({ transport: 'generic-gatt', deviceInfo: { id: 'shelly-1' }, channel: { writeUuid: 'ff51', notifyUuid: 'ff51' } });
    expect(probe.attempts.map(({ message }) => message)).toEqual([
      'Shelly.GetDeviceInfo(): Shelly RPC notify timeout',
      'Shelly.GetDeviceInfo ident=false: success',
    ]);
  });
});

it('pairs characteristics that may carry calls', () => {
  const characteristics = [
    { serviceUuid: 'A', ...can('1', 'wo') },
    { serviceUuid: SERVICE, ...can(DATA, 'rw') },
    { serviceUuid: '0000FFF6-0000-1000-8000-00805F9B34FB', ...can('9', 'wn') },
    { serviceUuid: 'A', ...can('2', 'n') },
    { serviceUuid: 'A', ...can('3', 'oi') },
  ];
  expect(buildProbeChannels(characteristics).map(({ writeUuid, notifyUuid, writeWithResponse }) => [writeUuid, notifyUuid, writeWithResponse])).toEqual([
    ['1', '2', true],
    ['1', '2', false],
    ['3', '3', false],
    [DATA, null, true],
  ]);
  expect(findMosRpcChannel(characteristics)).toMatchObject({ complete: false, dataUuid: DATA, txCtlUuid: null });
  expect(findMosRpcChannel([characteristics[0]!])).toBeNull();
});

it.each([
  [{ localName: 'ShellyPlus1', name: null }, true],
  [{ localName: ' ', name: 'SHELLY ' }, true],
  [{ localName: 'Lamp', name: 'Shelly' }, false],
  [{ localName: null, name: null }, false],
])('recognises %o: %s', (names, isShelly) => expect(isShellyBleDevice(names)).toBe(isShelly));

it.each([
  [['switch:0', 'input:0'], 'switch', ['switch', 'input']],
  [['em:0', 'temperature:0'], 'meter', ['em', 'temperature']],
  [['temperature:0', 'humidity:0', 'switch:0'], 'temperatureHumiditySensor', ['temperature', 'humidity', 'switch']],
  [['cover:0'], 'sensor', ['cover']],
  [['sys', 'wifi', 'ble'], 'unknown', ['sys', 'wifi', 'ble']],
  [[' Switch:1 ', 'switch:0', '', null], 'switch', ['switch']],
])('takes a device with %o for a %s', (keys, kind, componentTypes) => {
  expect(resolveShellyCapability(keys.map((key) => ({ key })))).toMatchObject({ kind, componentTypes });
});

it.each([
  [{ status: 'GOT IP ', sta_ip: '10.0.0.7' }, true],
  [{ status: 'got ip', sta_ip: '0.0.0.0' }, false],
  [{ status: 'got ip', sta_ip: null }, false],
  [{ status: 'connecting', sta_ip: '10.0.0.7' }, false],
])('%o is online: %s', (status, isOnline) => {
  expect(isShellyWifiOnline(status)).toBe(isOnline);
});

it('lists the networks of a device by strength, and asks for the password of all but open ones', () => {
  const scan = [
    { ssid: 'b', rssi: 0 },
    { ssid: ' Home ', rssi: -70, auth: 3 },
    { ssid: 'HOME', rssi: -50, auth: 0 },
    { ssid: ' ' },
    { ssid: 'a', rssi: 'x' },
    { ssid: 'Far', rssi: '-90' },
  ];
  const networks = normalizeShellyWifiList(scan);
  expect(networks.map(({ ssid, rssi }) => [ssid, rssi])).toEqual([
    ['HOME', -50],
    ['Far', -90],
    ['a', -999],
    ['b', 0],
  ]);
  expect(readWifiChoice({ wifiName: ' HOME ', wifiPwd: '' }, networks)).toEqual({ ssid: 'HOME' });
  expect(readWifiChoice({ wifiName: 'Home' }, networks)).toBe('noPassword');
  expect(readWifiChoice({ wifiName: ' Far', wifiPwd: ' p ' }, networks)).toEqual({ ssid: 'Far', password: ' p ' });
  expect(readWifiChoice({ wifiName: '  ', wifiPwd: 'p' }, networks)).toBe('noName');
});

describe('the wait for an address', () => {
  it('tells what was last seen when it ends', async () => {
    const answer = '{"result":{"status":"connecting","sta_ip":null}}';
    const { device, getWrites } = createDevice({ reads: { [RX]: [lengthOf(answer)], [DATA]: [answer] } });
    const onLog = vi.fn();
    expect(await settle(waitShellyWifiGotIp(device, mosProbe, { attempts: 3, onLog }))).toBe(
      'Shelly WiFi connection timeout after 3 attempts; lastStatus=connecting; lastIp=--',
    );
    expect([getWrites().length, onLog.mock.calls.at(-1)]).toEqual([
      6,
      [expect.objectContaining({ type: 'wifi-status', attempt: 3, maxAttempts: 3, staIp: '' })],
    ]);
  });

  it('asks nothing when no attempt is left', async () => {
    expect(await settle(waitShellyWifiGotIp(createDevice({}).device, mosProbe, { attempts: 0 }))).toBe(
      'Shelly WiFi connection timeout after 0 attempts; lastStatus=unknown; lastIp=--',
    );
  });
});

it.each([
  ['a\\r\\nb\\nc\r\nd\re  ', 'a\nb\nc\nd\ne\n'],
  [' \\n ', ''],
  [null, ''],
])('writes the PEM %j as %j', (given, pem) => {
  expect(normalizePem(given)).toBe(pem);
});

it.each([
  ['/site/123/', '', 'shelly/site/123'],
  ['shelly/site/123', '', 'shelly/site/123'],
  ['Shelly/a', '', 'shelly/Shelly/a'],
  [' ', 'gw01', 'shelly/gw01'],
  ['//', 'gw01', ''],
])('puts the topic "%s" (else "%s") at "%s"', (prefix, fallback, topic) => {
  expect(normalizeShellyTopicPrefix(prefix, fallback)).toBe(topic);
});

it.each<[unknown, object | string]>([
  [
    { data: { mqtt: { server: 'MQTTS://broker.example.com:8883/a', cert: 'C\\n', key: ' ' } } },
    { host: 'broker.example.com', port: '8883', clientCert: 'C\n' },
  ],
  [
    { broker_host: ' b ', brokerPort: 1883, pass: 'p', login: 'u' },
    { host: 'b', port: 1883, password: 'p', userName: 'u' },
  ],
  [
    { config: { enable: true }, data: { host: 'h', port: 1, prefix: 'gw' } },
    { host: 'h', port: 1, topicPrefix: 'gw' },
  ],
  [{ host: 'h' }, 'MQTT参数缺少服务器地址'],
  [null, 'MQTT参数缺少服务器地址'],
])('reads the account in %j', (answer, expected) => {
  if (typeof expected === 'string') expect(() => normalizeShellyMqttConfig(answer)).toThrow(expected);
  else expect(normalizeShellyMqttConfig(answer)).toEqual(expected);
});

const account = { host: ' mqtt.example.com ', port: ' 8883 ', ca: 'CA', clientCert: 'CERT', clientKey: 'KEY' };

describe('the account at the broker', () => {
  it('is written in the order and the words of the device', () => {
    const config = { ...account, username: 'u', pass: 'p', topic_prefix: 'gw01/' };
    expect(JSON.stringify(buildShellyMtlsMqttConfig(config))).toBe(
      '{"enable":true,"server":"mqtt.example.com:8883","user":"u","pass":"p","enable_rpc":true,"enable_control":true,"status_ntf":true,' +
        '"ssl_ca":"user_ca.pem","use_client_cert":true,"topic_prefix":"shelly/gw01"}',
    );
    expect(buildShellyMtlsMqttConfig(account)).toMatchObject({ user: null, pass: null });
    expect(buildShellyMtlsMqttConfig(account)).not.toHaveProperty('topic_prefix');
  });

  it.each([
    [{ port: 0 }, 'Shelly MQTT credentials missing valid host/port'],
    [{ port: 'x' }, 'Shelly MQTT credentials missing valid host/port'],
    [{ host: ' ' }, 'Shelly MQTT credentials missing valid host/port'],
    [{ clientKey: '\\n' }, 'Shelly MQTT credentials missing mTLS certificates'],
  ])('is refused with %o before anything is sent', async (fault, message) => {
    const { device, getWrites } = createDevice({});
    expect(await settle(activateShellyMqttMtls(device, mosProbe, { ...account, ...fault }, { gatewayCode: 'A' }))).toBe(message);
    expect(getWrites()).toEqual([]);
  });

  it('goes to no other device than the one that it was made for', async () => {
    const answer = '{"result":{"id":"shelly-2","mac":"22"}}';
    const { device, getWrites } = createDevice({ reads: { [RX]: [lengthOf(answer)], [DATA]: [answer] } });
    expect(await settle(activateShellyMqttMtls(device, mosProbe, account, { gatewayCode: 'shelly-1' }))).toMatch(
      /mismatch: .* shelly-1, connected is shelly-2$/,
    );
    expect(
      getWrites()
        .map(([, value]) => value.toString())
        .join(),
    ).not.toContain('CA');
  });
});

it('sends a file in slices, and stops when the device holds another length', async () => {
  const answers = ['{"result":{"len":400}}', '{"result":{"len":800}}', '{"result":{"len":999}}'];
  const { device, getWrites } = createDevice({ reads: { [RX]: [lengthOf(answers[0]!)], [DATA]: answers } });
  expect(await settle(uploadShellyPem(device, mosProbe, 'Shelly.PutUserCA', 'User CA', 'x'.repeat(999)))).toBe(
    'User CA: Shelly len=999, expected accumulated len=1000',
  );
  const slices = getWrites()
    .filter(([characteristic]) => characteristic === DATA)
    .map(([, value]) => JSON.parse(value.toString()).params);
  expect(slices).toEqual([
    { data: 'x'.repeat(400), append: false },
    { data: 'x'.repeat(400), append: true },
    { data: `${'x'.repeat(199)}\n`, append: true },
  ]);
  // A phone writes at most 509 bytes at once.
  expect(Math.max(...getWrites().map(([, value]) => value.length))).toBeLessThan(509);
});
