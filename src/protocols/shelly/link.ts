import type { BluetoothErrorCode } from '@/platform/bluetooth/error';
import type { Peripheral } from '@/platform/bluetooth/types';

export const DEFAULT_TIMEOUT_MS = 10_000;
/** Between two looks for an answer. */
export const POLL_MS = 220;

export type CallOptions = {
  timeoutMs?: number;
  /** Aborted when nobody waits for the answer any more. */
  signal?: AbortSignal;
};

/** The Bluetooth link ended while something was asked of the device. The page that holds the link tells the user. */
export class ShellyLinkLostError extends Error {
  readonly code = 'SHELLY_BLE_DISCONNECTED';

  constructor(cause: unknown) {
    super('Shelly BLE connection disconnected', { cause });
    this.name = 'ShellyLinkLostError';
  }
}

const disconnected: BluetoothErrorCode = 'disconnected';

const isDisconnect = (error: unknown) => error instanceof Error && 'code' in error && error.code === disconnected;

/**
 * Runs an operation on the link. When the link ends, the operation fails at once instead of waiting for answers that
 * can't come; its signal tells what is still running to stop.
 */
export async function whileConnected<Result>(device: Peripheral, operate: (signal: AbortSignal) => Promise<Result>): Promise<Result> {
  const lost = new AbortController();
  let stopListening = () => {};
  const interruption = new Promise<never>((_resolve, reject) => {
    stopListening = device.onDisconnect((reason) => {
      lost.abort();
      reject(new ShellyLinkLostError(reason));
    });
  });
  try {
    return await Promise.race([operate(lost.signal), interruption]);
  } catch (error) {
    throw isDisconnect(error) ? new ShellyLinkLostError(error) : error;
  } finally {
    stopListening();
  }
}
