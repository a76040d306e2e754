import type { Gateways } from '../gateways';
import type { AccessPointSide, Connection, HttpAnswer, SimulatedDevice } from './device';
import { joinWifi, networks } from './wifi';

/** Devices that open a Wi-Fi of their own until they know the home's. */

const JOINING_MS = 1500;
/** Longer than anybody waits. */
const LATE_MS = 12_000;

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

type HttpDevice = {
  name: string;
  serial: string;
  address: string;
  path: string;
  /** What the query must hold beside the network's name. */
  fields: { password: string; others: string[] };
  answer: HttpAnswer;
};

/** Takes its settings from a page address, says yes at once, and only then finds out whether they are any good. */
function createHttpDevice({ name, serial, address, path, fields, answer }: HttpDevice, gateways: Gateways): SimulatedDevice {
  const report = gateways.introduce(serial);
  const get: AccessPointSide['get'] = async (target) => {
    const { answers } = device.behaviour;
    if (answers === 'late' || answers === 'never') await wait(LATE_MS);
    if (answers === 'never') return null;
    if (answers === 'wrongly') return { status: 200, type: 'application/json', body: '{"code":' };
    const { pathname, searchParams } = new URL(target, 'http://device');
    if (pathname !== path) return { status: 404, type: 'text/html', body: 'Not found' };
    if (![fields.password, 'ssid', ...fields.others].every((field) => searchParams.has(field))) return { status: 400, type: 'text/html', body: target };
    void wait(JOINING_MS).then(() => {
      if (joinWifi(searchParams.get('ssid')!, searchParams.get(fields.password)!) === 'joined') report();
    });
    return answer;
  };
  const device: SimulatedDevice = { name, behaviour: {}, accessPoint: { address, port: 80, get } };
  return device;
}

/** The Wi-Fi module of an energy storage: each message is one JSON text, request 1 for its networks and 2 for its settings. */
function createStorageModule(serial: string, gateways: Gateways): SimulatedDevice {
  const report = gateways.introduce(serial);

  async function respond(message: Buffer, { send, drop }: Connection) {
    const { protoId, wifiinfo } = JSON.parse(message.toString('utf8'));
    const { answers, answersAt, dropsAt } = device.behaviour;
    if (dropsAt === String(protoId)) return drop();
    const fault = !answersAt || answersAt === String(protoId) ? answers : undefined;
    let answer: object = { protoId, wifiinfo: networks.map(({ name, level }) => ({ name, strength: level })) };
    if (protoId === 2) {
      await wait(JOINING_MS);
      const hasJoined = joinWifi(wifiinfo.wifissid, wifiinfo.passwd) === 'joined';
      if (hasJoined) report();
      answer = { protoId, code: hasJoined ? 0 : 1, wifiinfo };
    }
    if (fault === 'never') return;
    if (fault === 'late') await wait(LATE_MS);
    const text = Buffer.from(JSON.stringify(answer));
    // An odd length cuts letters that take two bytes.
    const size = fault === 'in pieces' ? 7 : text.length;
    for (let start = 0; start < text.length; start += size) send(text.subarray(start, start + size));
    if (fault === 'twice') send(text);
  }
  const device: SimulatedDevice = {
    name: 'Storage module',
    behaviour: {},
    accessPoint: { address: '192.168.4.1', port: 333, accept: (connection) => (message) => void respond(message, connection) },
  };
  return device;
}

export const createAccessPoints = (gateways: Gateways): SimulatedDevice[] => [
  createHttpDevice(
    {
      name: 'Breaker',
      serial: 'CB63A2400178',
      address: '10.10.10.1',
      path: '/save_all',
      fields: { password: 'wifi_password', others: [] },
      answer: { status: 200, type: 'text/html', body: 'Saved' },
    },
    gateways,
  ),
  createHttpDevice(
    {
      name: 'Socket',
      serial: 'SS16A2400912',
      address: '192.168.4.1',
      path: '/cfg_wifi_set',
      fields: { password: 'pass', others: ['host', 'port'] },
      answer: { status: 204, type: '', body: '' },
    },
    gateways,
  ),
  createStorageModule('ES05K2400034', gateways),
];
