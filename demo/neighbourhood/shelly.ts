import type { Gateways } from '../gateways';
import type { Behaviour, BluetoothSide, GattService, Link, SimulatedDevice } from './device';
import { joinWifi, networks } from './wifi';

/**
 * A relay of Shelly's second generation, new out of its box. It takes JSON calls {id, src, method, params} and answers
 * {id, src, dst, result} or {id, src, dst, error}. Settings are stored; those of the broker count from the next start on.
 */

const JOINING_MS = 3000;
const STARTING_MS = 1500;
const LATE_MS = 2000;
/** What a read gives at once, as if the phone had asked for no larger MTU. */
const PIECE = 20;

type Params = Record<string, unknown>;
type Component = { key: string; status: object; config: object };

class DeviceError extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

const asRecord = (value: unknown): Params => (typeof value === 'object' && value !== null ? (value as Params) : {});

/** The files that hold certificates and keys, by the calls that write them. */
const files = { 'Shelly.PutUserCA': 'ca', 'Shelly.PutTLSClientCert': 'cert', 'Shelly.PutTLSClientKey': 'key' } as const;

type Identity = { id: string; mac: string; app: string; components: Component[] };

/** The device's firmware: what it does with a call, whichever way the call came. */
function createFirmware({ id, mac, app, components }: Identity, gateways: Gateways, restart: () => void) {
  const wifi = { ssid: null as string | null, pass: '', status: 'disconnected' };
  const stored = { ca: '', cert: '', key: '' };
  let mqtt: Params = { enable: false, server: null, topic_prefix: id };
  let isRunning = true;

  function reachBroker() {
    if (wifi.status !== 'got ip' || mqtt.enable !== true || mqtt.ssl_ca !== 'user_ca.pem' || mqtt.use_client_cert !== true) return;
    const { server, user, pass, topic_prefix: topicPrefix } = mqtt as Record<string, string>;
    gateways.connect(id, { server: server!, user: user ?? null, pass: pass ?? null, topicPrefix: topicPrefix!, ...stored });
  }

  function join(andThen = () => {}) {
    if (wifi.ssid === null) return;
    const { ssid, pass } = wifi;
    wifi.status = 'connecting';
    setTimeout(() => {
      // Newer settings have a try of their own.
      if (wifi.ssid !== ssid || wifi.pass !== pass) return;
      wifi.status = joinWifi(ssid, pass) === 'joined' ? 'got ip' : 'disconnected';
      andThen();
    }, JOINING_MS);
  }

  const methods: Record<string, (params: Params) => unknown> = {
    'Shelly.GetDeviceInfo': () => ({ name: null, id, mac, slot: 0, gen: 2, app, ver: '1.4.4', auth_en: false, auth_domain: null }),
    'Shelly.GetComponents': () => ({ components, cfg_rev: 12, offset: 0, total: components.length }),
    'WiFi.GetStatus': () => ({ sta_ip: wifi.status === 'got ip' ? '192.168.1.57' : null, status: wifi.status, ssid: wifi.ssid, rssi: wifi.ssid ? -52 : 0 }),
    'WiFi.Scan': () => ({
      results: networks.map(({ name, security, level }, index) => ({
        ssid: name,
        bssid: `02:00:00:00:00:0${index}`,
        auth: security === 'OPEN' ? 0 : 3,
        channel: 6,
        rssi: level,
      })),
    }),
    'WiFi.SetConfig': ({ config }) => {
      const { ssid, pass, enable } = asRecord(asRecord(config).sta);
      if (typeof ssid !== 'string' || ssid === '') throw new DeviceError(-103, "Missing or bad argument 'ssid'!");
      if (typeof pass === 'string' && pass.length < 8) throw new DeviceError(-103, `Argument 'pass', value '${pass}': too short!`);
      Object.assign(wifi, enable === true ? { ssid, pass: pass ?? '' } : { ssid: null, pass: '', status: 'disconnected' });
      join();
      return { restart_required: false };
    },
    'MQTT.SetConfig': ({ config }) => {
      mqtt = { ...mqtt, ...asRecord(config) };
      return { restart_required: true };
    },
    'MQTT.GetConfig': () => Object.fromEntries(Object.entries(mqtt).filter(([name]) => name !== 'pass')),
    'Shelly.Reboot': () => {
      isRunning = false;
      gateways.lose(id);
      restart();
      setTimeout(() => {
        isRunning = true;
        join(reachBroker);
      }, STARTING_MS);
      return undefined;
    },
  };
  for (const [method, file] of Object.entries(files)) {
    methods[method] = ({ data, append }) => {
      if (typeof data !== 'string') throw new DeviceError(-103, "Missing or bad argument 'data'!");
      stored[file] = (append === true ? stored[file] : '') + data;
      return { len: stored[file].length };
    };
  }

  return {
    isRunning: () => isRunning,
    /** The answer to a call; null when there is none, as by a device that restarts. */
    answer(call: Buffer): Buffer | null {
      let request: Params;
      try {
        request = asRecord(JSON.parse(call.toString('utf8')));
      } catch {
        return Buffer.from('{"error":{"code":-32700,"message":"Parse error"}}');
      }
      const frame = { id: request.id, src: id, dst: request.src };
      try {
        const method = methods[String(request.method)];
        if (!method) throw new DeviceError(404, `No handler for ${String(request.method)}`);
        const result = method(asRecord(request.params));
        return result === undefined ? null : Buffer.from(JSON.stringify({ ...frame, result }));
      } catch (error) {
        if (!(error instanceof DeviceError)) throw error;
        return Buffer.from(JSON.stringify({ ...frame, error: { code: error.code, message: error.message } }));
      }
    },
  };
}

/** Hands a call to the firmware and its answer back, with whatever is wrong with the device today. */
type Serve = (call: Buffer, deliver: (answer: Buffer) => void) => void;

/** The names of the firmware's own service are their letters. */
const named = (letters: string) =>
  Buffer.from(letters)
    .toString('hex')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
const [DATA, ANSWER_LENGTH, CALL_LENGTH] = [named('_mOS_RPC_data___'), named('_mOS_RPC_rx_ctl_'), named('_mOS_RPC_tx_ctl_')];

/** The firmware's own way: the phone writes a call's length, then the call; it reads an answer's length, then the answer. */
function offerOwnService(serve: Serve, behaviour: () => Behaviour): GattService[] {
  let callLength = 0;
  let call = Buffer.alloc(0);
  let answer: Buffer = Buffer.alloc(0);
  const answers: Buffer[] = [];
  return [
    {
      uuid: named('_mOS_RPC_SVC_ID_'),
      characteristics: [
        {
          uuid: CALL_LENGTH,
          can: ['write'],
          write: (value) => {
            callLength = value.readUInt32BE();
            call = Buffer.alloc(0);
          },
        },
        {
          uuid: DATA,
          can: ['read', 'write'],
          write: (value) => {
            call = Buffer.concat([call, value]);
            if (callLength > 0 && call.length === callLength) serve(call, (text) => answers.push(text));
          },
          read: () => {
            const piece = answer.subarray(0, behaviour().answers === 'in pieces' ? PIECE : 512);
            answer = answer.subarray(piece.length);
            return piece;
          },
        },
        {
          uuid: ANSWER_LENGTH,
          can: ['read', 'notify'],
          read: () => {
            answer = answers.shift() ?? Buffer.alloc(0);
            const length = Buffer.alloc(4);
            length.writeUInt32BE(answer.length);
            return length;
          },
        },
      ],
    },
  ];
}

const CHANNEL = '0000ff51-0000-1000-8000-00805f9b34fb';

/** The other way: a call is one write and its answer one notification. Its neighbours are of no use for calls. */
function offerPlainChannel(serve: Serve, link: Link, behaviour: () => Behaviour): GattService[] {
  const tell = (answer: Buffer) => {
    if (behaviour().answers !== 'in pieces') return link.tell(CHANNEL, answer);
    for (let start = 0; start < answer.length; start += PIECE) link.tell(CHANNEL, answer.subarray(start, start + PIECE));
  };
  return [
    { uuid: '180f', characteristics: [{ uuid: '2a19', can: ['read', 'notify'], read: () => Buffer.from([100]) }] },
    { uuid: 'fff6', characteristics: [{ uuid: 'fff7', can: ['write', 'notify'] }] },
    { uuid: 'ff50', characteristics: [{ uuid: CHANNEL, can: ['write', 'notify'], write: (value) => serve(value, tell) }] },
  ];
}

type ShellyOptions = Identity & { name: string; address: string; speaks: 'own service' | 'plain channel'; gateways: Gateways };

export function createShelly({ name, address, speaks, gateways, ...identity }: ShellyOptions): SimulatedDevice {
  const links = new Set<Link>();
  const firmware = createFirmware(identity, gateways, () => {
    for (const link of links) link.drop();
    links.clear();
  });

  const accept = (link: Link): GattService[] => {
    links.add(link);
    const serve: Serve = (call, deliver) => {
      if (!firmware.isRunning()) return;
      const text = call.toString('utf8');
      const { dropsAt, answers, answersAt } = device.behaviour;
      if (dropsAt && text.includes(`"${dropsAt}"`)) {
        link.drop();
        return;
      }
      const answer = firmware.answer(call);
      const fault = !answersAt || text.includes(`"${answersAt}"`) ? answers : undefined;
      if (!answer || fault === 'never') return;
      if (fault === 'late') setTimeout(() => deliver(answer), LATE_MS);
      else deliver(fault === 'wrongly' ? answer.subarray(0, -1) : answer);
      if (fault === 'twice') deliver(answer);
    };
    const behaviour = () => device.behaviour;
    return speaks === 'own service' ? offerOwnService(serve, behaviour) : offerPlainChannel(serve, link, behaviour);
  };
  const bluetooth: BluetoothSide = { id: address, name, serviceUuids: [], rssi: -58, maxMtu: 517, accept };
  const device: SimulatedDevice = { name, behaviour: {}, bluetooth };
  return device;
}

const component = (key: string): Component => ({ key, status: { id: 0 }, config: { id: 0, name: null } });

/** A relay that speaks through the service of its own firmware, and a meter that speaks through a plain channel. */
export const createShellies = (gateways: Gateways): SimulatedDevice[] => [
  createShelly({
    name: 'ShellyPlus1PM-A8032AB12345',
    address: 'A8:03:2A:B1:23:45',
    speaks: 'own service',
    gateways,
    id: 'shellyplus1pm-a8032ab12345',
    mac: 'A8032AB12345',
    app: 'Plus1PM',
    components: ['ble', 'cloud', 'input:0', 'mqtt', 'switch:0', 'sys', 'wifi', 'ws'].map(component),
  }),
  createShelly({
    name: 'ShellyProEM-08F9E0E5D790',
    address: '08:F9:E0:E5:D7:90',
    speaks: 'plain channel',
    gateways,
    id: 'shellyproem50-08f9e0e5d790',
    mac: '08F9E0E5D790',
    app: 'ProEM50',
    components: ['em1:0', 'switch:0', 'wifi'].map(component),
  }),
];
