/**
 * The simulated neighbourhood: devices that the browser build finds and sets up as a phone does.
 *
 * A simulated device is one file that makes a `SimulatedDevice`, written from the device's side: from its own
 * description of the protocol, with `Buffer`s, never with the app's encoders, so that a mistake can't cancel itself out.
 * `devices.ts` lists those that stand around. The app reaches them through the bridge (`bridge.ts`), by name or
 * Bluetooth id only; nothing here opens a socket or an address that the caller names.
 *
 *   bluetooth: {
 *     id: 'C0:FF:EE:00:00:01', name: 'Lamp', serviceUuids: ['fff0'], rssi: -60, maxMtu: 247,
 *     accept: (link) => [{
 *       uuid: 'fff0',
 *       characteristics: [{ uuid: 'fff1', can: ['write', 'notify'], write: (value) => link.tell('fff1', value) }],
 *     }],
 *   }
 */
export type SimulatedDevice = {
  /** By this name journeys choose its behaviour. */
  name: string;
  behaviour: Behaviour;
  bluetooth?: BluetoothSide;
  /** The device's own Wi-Fi, which a phone joins to set it up. */
  accessPoint?: AccessPointSide;
};

/** What can be wrong with a device. The radio looks after `isOff`; the rest is up to the device's own file. */
export type Behaviour = {
  isOff?: boolean;
  answers?: 'late' | 'in pieces' | 'twice' | 'wrongly' | 'never';
  /** The only request that is answered so; all are when absent. */
  answersAt?: string;
  /** The request at which the device drops the link instead of answering. */
  dropsAt?: string;
};

export type BluetoothSide = {
  /** The address that phones report. */
  id: string;
  name: string | null;
  serviceUuids: string[];
  rssi: number;
  maxMtu: number;
  /** A phone has connected: what the device offers it on this link. State that belongs to the link lives in here. */
  accept: (link: Link) => GattService[];
};

export type GattService = { uuid: string; characteristics: GattCharacteristic[] };

export type GattCharacteristic = {
  uuid: string;
  can: ('read' | 'write' | 'writeWithoutResponse' | 'notify' | 'indicate')[];
  read?: () => Buffer;
  /** Runs before the phone sees its write acknowledged; answers belong behind that, see `Link.tell`. */
  write?: (value: Buffer) => void;
};

export type Link = {
  /** The ATT MTU agreed on: a value told holds three bytes less. */
  readonly mtu: number;
  /** Notifies or indicates a value, provided that the phone listens; never before the write that is being handled is acknowledged. */
  tell: (characteristic: string, value: Buffer) => void;
  /** Ends the link, as a device does that restarts or loses power. */
  drop: () => void;
};

/** Where a device listens within its own Wi-Fi, and how it answers there. */
export type AccessPointSide = {
  address: string;
  port: number;
  /** A page is asked for, by its path and query; null is no answer. */
  get?: (target: string) => Promise<HttpAnswer | null>;
  /** A phone has connected. Returns what happens with the bytes that it sends. */
  accept?: (connection: Connection) => (data: Buffer) => void;
};

export type HttpAnswer = { status: number; type: string; body: string };

export type Connection = { send: (data: Buffer) => void; drop: () => void };
