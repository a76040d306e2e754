import { fromBase64, toBase64 } from '@/lib/bytes';
import { openLine } from '../neighbourhood/line';
import type { TcpConnection, TcpListeners, TcpTarget } from './types';

export type * from './types';

/** In a browser the service is never out of reach for a device's sake. */
export async function whenWifiIsFree(): Promise<void> {}

/** Browsers join no device's Wi-Fi: the answers are those of simulated devices. */
export async function fetchFromDevice(address: string, signal?: AbortSignal): Promise<Response> {
  const line = await openLine();
  signal?.addEventListener('abort', line.close);
  try {
    if (signal?.aborted) throw new Error('Nobody waits for the device any more');
    const { status, type, body } = await line.ask<{ status: number; type: string; body: string }>('wifi.get', { address });
    return new Response(body || null, { status, headers: { 'content-type': type } });
  } finally {
    signal?.removeEventListener('abort', line.close);
    line.close();
  }
}

export async function isTcpAvailable(): Promise<boolean> {
  const line = await openLine().catch(() => null);
  line?.close();
  return line !== null;
}

export async function connectToDevice(target: TcpTarget, { onData, onEnd }: TcpListeners): Promise<TcpConnection> {
  const line = await openLine();
  // One line for one connection: they end together.
  line.on<{ data: string }>('tcp.data', ({ data }) => onData(fromBase64(data)));
  line.on('tcp.ended', line.close);
  try {
    const connection = await line.ask<string>('tcp.connect', target);
    line.on('closed', onEnd);
    return {
      write: (bytes) => void line.ask('tcp.write', { connection, data: toBase64(bytes) }).catch(line.close),
      end: line.close,
    };
  } catch (error) {
    line.close();
    throw error;
  }
}
