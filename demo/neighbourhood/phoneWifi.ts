/*
 * Plays the phone's Wi-Fi for the bridge: the list of networks, page requests and TCP connections
 * to devices that have an access point. `find` turns host and port into a device's own handlers,
 * so data passes by function calls and no socket is opened. Open connections are kept by id, each
 * with the visitor who is told of its data and its end.
 */
import { randomUUID } from 'node:crypto';
import type { Fields } from '../call';
import { Trouble, type Actions, type Visitor } from './bridge';
import type { Connection, SimulatedDevice } from './device';
import { networks } from './wifi';

const STANDARD_PORT = 80;

/** Whether the phone tells the app the networks around: journeys refuse it. */
export type PhoneWifi = { list: 'ready' | 'refused' | 'unavailable' };

type OpenConnection = { visitor: Visitor; receive: (data: Buffer) => void };

/** The phone's Wi-Fi: what it sees, and the devices whose own Wi-Fi it can join. An address is only looked up among these. */
export function createPhoneWifi(devices: SimulatedDevice[]) {
  const phone: PhoneWifi = { list: 'ready' };
  const connections = new Map<string, OpenConnection>();

  // `Number` is needed because a port taken from a `URL` is text; a device that is off counts as
  // absent.
  const find = (host: unknown, port: unknown) =>
    devices.find(({ accessPoint, behaviour }) => !behaviour.isOff && accessPoint?.address === host && accessPoint?.port === Number(port))?.accessPoint;

  function end(id: string) {
    const connection = connections.get(id);
    // `delete` is true only the first time, so the end is told once even if both sides hang up.
    if (connections.delete(id)) connection!.visitor.say('tcp.ended', { connection: id });
  }

  const actions: Actions = {
    'wifi.list': () => (phone.list === 'ready' ? { state: 'ready', heard: networks.map(({ name, level }) => ({ SSID: name, level })) } : { state: phone.list }),

    'wifi.get': async ({ address }) => {
      const { hostname, port, pathname, search } = new URL(String(address));
      // `URL` leaves the port empty when an http address names none or names 80.
      const answer = await find(hostname, port || STANDARD_PORT)?.get?.(pathname + search);
      if (!answer) throw new Trouble('failed', 'The device gave no answer');
      return answer;
    },

    'tcp.connect': async ({ host, port, timeoutMs }, visitor) => {
      const accept = find(host, port)?.accept;
      if (!accept) {
        // Waits out the caller's own limit, as a connection attempt that nobody answers would.
        await new Promise((resolve) => setTimeout(resolve, Number(timeoutMs)));
        throw new Trouble('timedOut', 'The device takes no connection');
      }
      const id = randomUUID();
      const side: Connection = {
        send: (data) => void (connections.has(id) && visitor.say('tcp.data', { connection: id, data: data.toString('base64') })),
        drop: () => end(id),
      };
      // `accept` runs before the entry exists, so anything a device sends during that call is
      // discarded by the check in `send`.
      connections.set(id, { visitor, receive: accept(side) });
      // Removed without `end`, as the visitor who would be told has gone.
      visitor.onLeave(() => connections.delete(id));
      return id;
    },
    'tcp.write': ({ connection, data }: Fields) => connections.get(String(connection))?.receive(Buffer.from(String(data), 'base64')),
    'tcp.end': ({ connection }: Fields) => end(String(connection)),
  };

  return { actions, setPhone: (next: Partial<PhoneWifi>) => void Object.assign(phone, next) };
}
