/*
 * Plays an EV charger that a phone sets up over Bluetooth with JSON requests cut into numbered
 * frames. `take` joins the frames into a request, `answer` runs the named method and applies the
 * faults in `device.behaviour`, and `say` cuts the reply into frames again. The Wi-Fi and the
 * server belong to the charger and outlast a link, while half-gathered frames and finished
 * requests belong to one link. Once both are set, in either order, `reach` calls `report`.
 */
import type { Fields } from '../call';
import type { GattService, Link, SimulatedDevice } from './device';
import { joinWifi, networks } from './wifi';

const [SERVICE, REQUEST, EVENT, RESPONSE] = ['a002', 'c304', 'c305', 'c306'];
const VERSION = 1;
/**
 * Bits of the flag byte: a message that fits one frame carries 3, a frame in the middle 0.
 */
const [FIRST, LAST] = [1, 2];
const LONGEST_MESSAGE = 1024;
const SCAN_MS = 900;
const JOIN_MS = 1200;
const DROP_MS = 300;
/** Longer than a phone waits for most answers. */
const LATE_MS = 11_000;

type Profile = {
  id: string;
  name: string;
  serial: string;
  rssi: number;
  version?: string;
  features?: string[];
  /** The charger is on a Wi-Fi and knows its server, and tells it so. */
  report: (server: string) => void;
};

/** An EV charger that waits to be put on the Wi-Fi and pointed at its server. */
export function createCharger({ id, name, serial, rssi, version = '1.4.2', features = ['wifiScan', 'wifiSetConfig'], report }: Profile): SimulatedDevice {
  let isOnWifi = false;
  let server = '';
  // Called after either setting succeeds and does nothing until both are there; a later change
  // reports again.
  const reach = () => void (isOnWifi && server && report(server));

  const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

  const methods: Record<string, (params: Fields, announce: (method: string, params: object) => void) => object | Promise<object>> = {
    'Device.GetInfo': () => ({ status: 'Accepted', deviceId: serial, protocol: 'ble-json-rpc', version, features }),
    'Device.Reboot': () => ({ status: 'Accepted' }),
    'WiFi.Scan': async ({ limit }) => {
      await pause(SCAN_MS);
      const aps = networks.map(({ name: ssid, level, security }) => ({ ssid, rssi: level, security }));
      return { status: 'Accepted', aps: aps.slice(0, Number(limit)) };
    },
    'WiFi.SetConfig': async ({ ssid, password, ipv4Mode }, announce) => {
      const refuse = (reason: string) => ({ status: 'Rejected', reason });
      // Counted in bytes, not characters: eleven Chinese characters of three bytes each make 33
      // and are refused.
      if (!ssid || Buffer.byteLength(String(ssid)) > 32) return refuse('InvalidSsid');
      // An empty password passes, for an open network; one to seven characters don't.
      if (typeof password !== 'string' || (password !== '' && password.length < 8)) return refuse('InvalidPassword');
      if (ipv4Mode !== 'dhcp') return refuse('DhcpFailed');
      announce('WiFi.Status', { state: 'connecting' });
      await pause(JOIN_MS);
      const outcome = joinWifi(String(ssid), password);
      if (outcome !== 'joined') return refuse(outcome === 'wrong password' ? 'AuthFailed' : 'ApNotFound');
      isOnWifi = true;
      reach();
      return { status: 'Accepted' };
    },
    'Config.Set': ({ key, value }) => {
      if (key !== 'CsmsUrl') return { status: 'NotSupported', key };
      if (!/^wss?:\/\/[^/]/.test(String(value))) return { status: 'Rejected', key };
      server = String(value);
      reach();
      return { status: 'Accepted', key };
    },
    'Config.Get': ({ key }) => (key === 'CsmsUrl' ? { status: 'Accepted', key, value: server } : { status: 'NotSupported', key }),
  };

  function accept(link: Link): GattService[] {
    let gathered: Buffer | null = null;
    let expected = 0;
    /** A phone that got no answer asks again under the same name and number; the work is done once. */
    const done = new Map<string, Promise<object>>();

    function say(characteristic: string, message: object) {
      const bytes = Buffer.from(JSON.stringify(message));
      // Three bytes go to the ATT header and four to the frame's own, so an MTU of 247 leaves 240
      // and one of 23 leaves 16. With 16, a message of 40 bytes starts frames at 0, 16 and 32,
      // with flags 1, 0, 2 and numbers 0, 1, 2.
      const room = (device.behaviour.answers === 'in pieces' ? 23 : link.mtu) - 3 - 4;
      for (let start = 0, number = 0; start < bytes.length; start += room, number++) {
        const frame = Buffer.alloc(4);
        frame.writeUInt8(VERSION, 0);
        frame.writeUInt8((start === 0 ? FIRST : 0) + (start + room >= bytes.length ? LAST : 0), 1);
        frame.writeUInt16BE(number, 2);
        link.tell(characteristic, Buffer.concat([frame, bytes.subarray(start, start + room)]));
      }
    }

    async function answer({ id: number, src, method, params }: Fields) {
      // Without `answersAt` the default is the method at hand, so the fault strikes every request.
      const { dropsAt, answers, answersAt = method } = device.behaviour;
      const fault = answersAt === method ? answers : undefined;
      // Comes before the method runs, so a dropped request changes nothing on the charger.
      if (dropsAt === method) {
        await pause(DROP_MS);
        link.drop();
        return;
      }
      const run = methods[String(method)];
      const key = `${String(src)} ${String(number)}`;
      const announce = (event: string, details: object) => say(EVENT, { src: serial, method: event, params: details });
      // Stores the promise before it settles, so a repeat that arrives during the wait shares the
      // same run and announces nothing twice.
      if (run && !done.has(key)) done.set(key, Promise.resolve(run(params as Fields, announce)));
      const outcome = run ? { result: await done.get(key) } : { error: { code: -32601, message: `method not found: ${String(method)}` } };
      // The work is already done here; only its answer is withheld.
      if (fault === 'never') return;
      if (fault === 'late') await pause(LATE_MS);
      const response = { id: fault === 'wrongly' ? Number(number) + 1000 : number, ...outcome };
      say(RESPONSE, response);
      if (fault === 'twice') say(RESPONSE, response);
    }

    function take(frame: Buffer) {
      const flags = frame.readUInt8(1);
      if (frame.readUInt8(0) !== VERSION || flags > FIRST + LAST) throw new Error('A frame of another protocol');
      // A first frame throws away a half-gathered message, so a phone can start over after a
      // failure.
      if (flags & FIRST) {
        gathered = Buffer.alloc(0);
        expected = 0;
      }
      if (!gathered || frame.readUInt16BE(2) !== expected) throw new Error('A frame out of turn');
      gathered = Buffer.concat([gathered, frame.subarray(4)]);
      expected += 1;
      if (gathered.length > LONGEST_MESSAGE) throw new Error('A message that is too long');
      if ((flags & LAST) === 0) return;
      const request = JSON.parse(gathered.toString()) as Fields;
      // Makes the next frame begin a new message; a stray one without FIRST is refused as out of
      // turn.
      gathered = null;
      void answer(request);
    }

    return [
      {
        uuid: SERVICE,
        characteristics: [
          { uuid: REQUEST, can: ['write'], write: take },
          { uuid: EVENT, can: ['notify'] },
          { uuid: RESPONSE, can: ['indicate'] },
        ],
      },
    ];
  }

  // The functions above read `device.behaviour` at each request, so a behaviour that is replaced
  // later also counts on open links.
  const device: SimulatedDevice = { name, behaviour: {}, bluetooth: { id, name, serviceUuids: [SERVICE], rssi, maxMtu: 247, accept } };
  return device;
}
