/*
 * Simulates a phone's Bluetooth as a table of named actions over simulated devices. Connecting
 * asks the device for its services and files them in a link; later actions find that link by its
 * id, and events travel back through the visitor's say. The phone's state and the links are shared
 * by the visitors, so a device linked to one is hidden from the others. A visitor has to open
 * before it is told of state changes or tidied up after when it leaves.
 */
import { randomUUID } from 'node:crypto';
import type { Fields } from '../call';
import { Trouble, type Actions, type Visitor } from './bridge';
import type { GattCharacteristic, Link, SimulatedDevice } from './device';

const HEARD_EVERY_MS = 400;
/**
 * Where a link starts, and the floor below which no request takes it. It leaves 23 - 3 = 20 bytes
 * for a notification.
 */
const FIRST_MTU = 23;
/** No value of a characteristic is longer. */
const LONGEST_VALUE = 512;
const BASE = '-0000-1000-8000-00805f9b34fb';

/** The phone's own radio: journeys switch it off or refuse the app its use. */
export type PhoneRadio = { state: 'poweredOn' | 'poweredOff' | 'unauthorized' | 'unsupported' | 'resetting' | 'unknown'; isAllowed: boolean };

/** All 32 digits in lower case, as phones report UUIDs. */
function fullUuid(uuid: unknown): string {
  // Short forms are padded, so '180f' and '0000180F' both become '0000180f' followed by the base.
  // Longer text is only put in lower case.
  const text = String(uuid).toLowerCase();
  return text.length <= 8 ? text.padStart(8, '0') + BASE : text;
}

type OpenLink = {
  id: string;
  device: SimulatedDevice;
  visitor: Visitor;
  /**
   * Keyed by the full UUIDs of service and characteristic with a space between; listenedTo holds
   * the same keys.
   */
  characteristics: Map<string, GattCharacteristic>;
  table: { uuid: string; characteristics: { uuid: string; can: string[] }[] }[];
  listenedTo: Set<string>;
  mtu: number;
};

/** The phone's Bluetooth: what it hears, and its links to simulated devices. */
export function createRadio(devices: SimulatedDevice[]) {
  const phone: PhoneRadio = { state: 'poweredOn', isAllowed: true };
  // A link is open exactly as long as it is in here. Code that runs later has to look again before
  // it uses one.
  const links = new Map<string, OpenLink>();
  const visitors = new Set<Visitor>();
  const scans = new Map<Visitor, NodeJS.Timeout>();

  /** A device that is connected neither shows itself nor takes another phone. */
  const isHeard = (device: SimulatedDevice) =>
    Boolean(device.bluetooth) && !device.behaviour.isOff && ![...links.values()].some((link) => link.device === device);

  function requireRadio() {
    // Refusal comes before being off, so a phone that is both reports 'unauthorized'. Resetting,
    // unsupported and unknown are reported as 'poweredOff'.
    if (phone.state === 'unauthorized' || !phone.isAllowed) throw new Trouble('unauthorized', 'Device is not authorized to use BluetoothLE');
    if (phone.state !== 'poweredOn') throw new Trouble('poweredOff', 'BluetoothLE is powered off');
  }

  function findLink(input: Fields): OpenLink {
    const link = links.get(String(input.link));
    if (!link) throw new Trouble('disconnected', 'Device is not connected');
    return link;
  }

  function findCharacteristic(input: Fields) {
    const link = findLink(input);
    const key = `${fullUuid(input.service)} ${fullUuid(input.characteristic)}`;
    const characteristic = link.characteristics.get(key);
    if (!characteristic) throw new Trouble('failed', `Characteristic ${String(input.characteristic)} not found`);
    return { link, key, characteristic };
  }

  function endLink(link: OpenLink, reason: string | null) {
    // The delete succeeds once per link, so the visitor hears of an end once, even if device and
    // phone both end it. Loops over the links may call this, since a Map allows deletion while it
    // is walked.
    if (links.delete(link.id)) link.visitor.say('bluetooth.disconnected', { link: link.id, reason });
  }

  function stopScan(visitor: Visitor) {
    clearInterval(scans.get(visitor));
    scans.delete(visitor);
  }

  function leave(visitor: Visitor) {
    stopScan(visitor);
    visitors.delete(visitor);
    // Removed without endLink, because a visitor that has left is to be told nothing more.
    for (const link of links.values()) if (link.visitor === visitor) links.delete(link.id);
  }

  function openLink(device: SimulatedDevice, visitor: Visitor): OpenLink {
    const link: OpenLink = { id: randomUUID(), device, visitor, characteristics: new Map(), table: [], listenedTo: new Set(), mtu: FIRST_MTU };
    const side: Link = {
      // A getter, so that the device sees the MTU as agreed later, not the one at the time of
      // connecting.
      get mtu() {
        return link.mtu;
      },
      tell: (uuid, value) => {
        // The device names no service, so the first characteristic with this UUID is taken, in the
        // order the services were offered.
        const key = [...link.characteristics.keys()].find((one) => one.endsWith(` ${fullUuid(uuid)}`));
        // Behind the acknowledgement of the write that is being handled.
        setImmediate(() => {
          // Checked at delivery, not at the call: a value is lost, not queued, if the link ended
          // or listening stopped in between.
          if (!key || !links.has(link.id) || !link.listenedTo.has(key)) return;
          const [service, characteristic] = key.split(' ');
          // One notification carries the MTU less 3 bytes: 20 at first, 509 after agreeing on 512.
          // What is longer is cut off, so a device must split its answers itself.
          visitor.say('bluetooth.value', { link: link.id, service, characteristic, value: value.subarray(0, link.mtu - 3).toString('base64') });
        });
      },
      drop: () => endLink(link, 'Device was disconnected'),
    };
    for (const service of device.bluetooth!.accept(side)) {
      const uuid = fullUuid(service.uuid);
      for (const one of service.characteristics) link.characteristics.set(`${uuid} ${fullUuid(one.uuid)}`, one);
      link.table.push({ uuid, characteristics: service.characteristics.map((one) => ({ uuid: fullUuid(one.uuid), can: one.can })) });
    }
    links.set(link.id, link);
    return link;
  }

  const actions: Actions = {
    'bluetooth.open': (_input, visitor) => {
      visitors.add(visitor);
      visitor.onLeave(() => leave(visitor));
    },
    'bluetooth.getState': () => phone.state,
    'bluetooth.requestAccess': () => phone.isAllowed,

    'bluetooth.scan': ({ serviceUuids }, visitor) => {
      requireRadio();
      // A visitor has one scan at a time. Without this the earlier timer would lose its handle and
      // go on reporting.
      stopScan(visitor);
      // Without a list every heard device is reported; with an empty list none is.
      const wanted = Array.isArray(serviceUuids) ? serviceUuids.map(fullUuid) : null;
      const hear = () => {
        for (const device of devices.filter(isHeard)) {
          const { id, name, serviceUuids: offered, rssi } = device.bluetooth!;
          if (wanted && !offered.some((uuid) => wanted.includes(fullUuid(uuid)))) continue;
          // A whole number from -3 to 3, so a device at -58 is reported between -61 and -55.
          const sway = Math.round(Math.random() * 6 - 3);
          visitor.say('bluetooth.found', { id, name, serviceUuids: offered.map(fullUuid), rssi: rssi + sway });
        }
      };
      scans.set(visitor, setInterval(hear, HEARD_EVERY_MS));
    },
    'bluetooth.stopScan': (_input, visitor) => stopScan(visitor),

    'bluetooth.connect': async ({ id, timeoutMs }, visitor) => {
      requireRadio();
      const device = devices.find(({ bluetooth }) => bluetooth?.id === id);
      // The visitor's own link has to go first, or isHeard would count the device as taken and
      // reconnecting would time out. A link of another visitor stays.
      for (const link of links.values()) if (link.device === device && link.visitor === visitor) endLink(link, null);
      if (!device || !isHeard(device)) {
        // A device that is unknown, off or taken looks the same to the app: silence until its own
        // time limit has passed.
        await new Promise((resolve) => setTimeout(resolve, Number(timeoutMs)));
        throw new Trouble('timedOut', 'Operation timed out');
      }
      return { link: openLink(device, visitor).id, name: device.bluetooth!.name, mtu: FIRST_MTU };
    },
    'bluetooth.requestMtu': (input) => {
      const link = findLink(input);
      // Asked for 512, a device that can do 517 gives 512; asked for 1000 it gives 517, and asked
      // for 10 it gives 23.
      link.mtu = Math.max(FIRST_MTU, Math.min(Number(input.mtu), link.device.bluetooth!.maxMtu));
      return link.mtu;
    },
    'bluetooth.discover': (input) => findLink(input).table,
    'bluetooth.read': (input) => {
      const { characteristic } = findCharacteristic(input);
      if (!characteristic.can.includes('read') || !characteristic.read) throw new Trouble('failed', 'Characteristic can not be read');
      return characteristic.read().subarray(0, LONGEST_VALUE).toString('base64');
    },
    'bluetooth.write': (input) => {
      const { link, characteristic } = findCharacteristic(input);
      const value = Buffer.from(String(input.value), 'base64');
      const kind = input.withResponse ? 'write' : 'writeWithoutResponse';
      // A write with response may be longer than the MTU, up to 512 bytes. One without must fit a
      // single packet, 20 bytes at first. Too long a value is refused, not cut.
      const limit = input.withResponse ? LONGEST_VALUE : link.mtu - 3;
      if (!characteristic.can.includes(kind) || value.length > limit) throw new Trouble('failed', 'Characteristic write failed');
      characteristic.write?.(value);
      // The device may drop the link while it handles the write. The write then fails, although
      // the device has seen the value.
      if (!links.has(link.id)) throw new Trouble('disconnected', 'Device was disconnected');
    },
    'bluetooth.listen': (input) => {
      const { link, key, characteristic } = findCharacteristic(input);
      if (!characteristic.can.includes('notify') && !characteristic.can.includes('indicate'))
        throw new Trouble('failed', 'Characteristic notify change failed');
      link.listenedTo.add(key);
    },
    'bluetooth.stopListening': (input) => {
      const { link, key } = findCharacteristic(input);
      link.listenedTo.delete(key);
    },
    'bluetooth.disconnect': (input) => endLink(findLink(input), null),
  };

  /** Switches the phone's radio, as its owner does in the settings. */
  function setPhone(next: Partial<PhoneRadio>) {
    Object.assign(phone, next);
    // The new state is told before the links end. It is told even if only isAllowed changed, which
    // leaves open links alone.
    for (const visitor of visitors) visitor.say('bluetooth.state', { state: phone.state });
    if (phone.state !== 'poweredOn') for (const link of links.values()) endLink(link, 'BluetoothLE is powered off');
  }

  /** A device that loses power takes its links with it. */
  function switchOff(device: SimulatedDevice) {
    for (const link of links.values()) if (link.device === device) endLink(link, 'Device was disconnected');
  }

  return { actions, setPhone, switchOff };
}
