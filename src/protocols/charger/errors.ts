import type { Loose } from '@/lib/read';
import { toFiniteNumber } from '@/lib/read';
import type { BluetoothErrorCode } from '@/platform/bluetooth/error';

/** A frame, message or request that breaks the protocol's rules, or a charger that doesn't keep to them. */
export class ProtocolError extends Error {
  override name = 'ProtocolError';
}

/** No answer in time. */
export class RequestTimeoutError extends Error {
  override name = 'RequestTimeoutError';
  /** As the phone's Bluetooth says it. */
  readonly code = 'timedOut' satisfies BluetoothErrorCode;
}

/** The link was lost, or the client destroyed. */
export class ConnectionClosedError extends Error {
  override name = 'ConnectionClosedError';
}

/** The charger answered with an error. */
export class RpcError extends Error {
  override name = 'RpcError';
  readonly code: number;

  constructor(
    error: Loose,
    readonly response: Loose,
  ) {
    super(String(error.message ?? ''));
    this.code = toFiniteNumber(error.code);
  }
}
