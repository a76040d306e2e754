/** "unknown" and "resetting" pass by themselves. */
export type AdapterState = 'poweredOn' | 'poweredOff' | 'unauthorized' | 'unsupported' | 'resetting' | 'unknown';

/** "noLocation": the user allows Bluetooth, but not the precise location, without which Android finds no devices. */
export type BluetoothAccess = 'granted' | 'refused' | 'noLocation';

/** What a device tells everybody around it. The service UUIDs come as the platform reports them, short or long. */
export type Advertisement = {
  id: string;
  name: string | null;
  localName: string | null;
  rssi: number | null;
  serviceUuids: string[];
  solicitedServiceUuids: string[];
  overflowServiceUuids: string[];
  serviceDataUuids: string[];
};

export type Characteristic = {
  uuid: string;
  isReadable: boolean;
  isWritableWithResponse: boolean;
  isWritableWithoutResponse: boolean;
  isNotifiable: boolean;
  isIndicatable: boolean;
};

/** A connected device. Values travel as Base64 text; services and characteristics are named by their UUIDs in any letter case. */
export type Peripheral = {
  readonly id: string;
  readonly name: string | null;
  /** The ATT MTU that the link uses now. */
  readonly mtu: number | null;
  requestMtu: (mtu: number) => Promise<void>;
  /** Reads the device's services and characteristics; needed once before anything below. */
  discover: () => Promise<void>;
  listServices: () => Promise<string[]>;
  /** Rejects when the device lacks the service. */
  listCharacteristics: (service: string) => Promise<Characteristic[]>;
  /** An empty text when the value is empty. */
  read: (service: string, characteristic: string) => Promise<string>;
  /** With response: resolves when the device has acknowledged the value. */
  write: (service: string, characteristic: string, value: string, withResponse: boolean) => Promise<void>;
  /** Notifications, else indications. Resolves with the way to stop once the device has been asked to report; later failures reach the listener. */
  listen: (service: string, characteristic: string, listener: ValueListener) => Promise<() => void>;
  /** Called once when the link ends, whoever ends it. Returns the way to stop. */
  onDisconnect: (listener: (reason: Error | null) => void) => () => void;
  /** Ends the link. */
  end: () => Promise<void>;
};

export type ValueListener = (error: Error | null, value: string) => void;

/** The phone's Bluetooth Low Energy radio, for as long as a screen needs it. Failures are `BluetoothError`s. */
export type Central = {
  /** Asks the user for what scanning and connecting need. */
  requestAccess: () => Promise<BluetoothAccess>;
  getState: () => Promise<AdapterState>;
  /** Reports the present state at once, then each change. Returns the way to stop. */
  onStateChange: (listener: (state: AdapterState) => void) => () => void;
  /**
   * Reports each advertisement that is heard, so a device again and again; with service UUIDs only those that offer one of them.
   * Resolves when the scan runs; what goes wrong later reaches the listener.
   */
  startScan: (serviceUuids: string[] | null, listener: (error: Error | null, found: Advertisement | null) => void) => Promise<void>;
  stopScan: () => Promise<void>;
  connect: (id: string, options: { timeoutMs: number }) => Promise<Peripheral>;
  /** Ends the scan and every link that it opened; whatever is asked of it afterwards fails as "destroyed". */
  destroy: () => Promise<void>;
};
