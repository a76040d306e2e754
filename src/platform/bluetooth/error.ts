/** "unavailable": this build or browser has no Bluetooth; "destroyed": the central was ended before or during the call. */
export type BluetoothErrorCode = 'unavailable' | 'destroyed' | 'unauthorized' | 'poweredOff' | 'timedOut' | 'cancelled' | 'disconnected' | 'failed';

export class BluetoothError extends Error {
  constructor(
    readonly code: BluetoothErrorCode,
    message: string,
    cause?: unknown,
  ) {
    super(message, { cause });
    this.name = 'BluetoothError';
  }
}
