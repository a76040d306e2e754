import { NativeModules } from 'react-native';
import { onWifi, waitForRelease } from './onWifi';
import type { TcpConnection, TcpListeners, TcpTarget } from './types';

export type * from './types';

/** Resolves when the app's traffic can reach the internet: calls to the service would fail before. */
export const whenWifiIsFree = waitForRelease;

async function fetchWhole(address: string, signal?: AbortSignal): Promise<Response> {
  try {
    const response = await fetch(address, { signal, credentials: 'omit' });
    // The body has to arrive before the phone leaves the device's network.
    const text = await response.text();
    return new Response(text || null, { status: response.status, headers: response.headers });
  } catch {
    // The phone's own words may quote the address, which holds the password of the home's Wi-Fi.
    throw new Error('The device gave no answer');
  }
}

/** A plain request to a device whose Wi-Fi the phone has joined: nothing of the app's or the user's goes with it. */
export const fetchFromDevice = (address: string, signal?: AbortSignal): Promise<Response> => onWifi(() => fetchWhole(address, signal));

export const isTcpAvailable = async (): Promise<boolean> => Boolean(NativeModules.TcpSockets);

/** A connection to a device whose Wi-Fi the phone has joined; it stays there when the app's other traffic goes back to the internet. */
export async function connectToDevice({ host, port, timeoutMs }: TcpTarget, { onData, onEnd }: TcpListeners): Promise<TcpConnection> {
  const { default: TcpSocket } = await import('react-native-tcp-socket');
  return onWifi(
    () =>
      new Promise((resolve, reject) => {
        let isUp = false;
        let isOver = false;
        // A failure may come with or without the end that follows it.
        const finish = (error?: unknown) => {
          if (isOver) return;
          isOver = true;
          if (isUp) onEnd();
          else reject(error instanceof Error ? error : new Error(String(error || 'The device takes no connection')));
        };
        // The module's own way to choose the Wi-Fi would never let go of it. Ending a connection that isn't up yet can end the app.
        const socket = TcpSocket.createConnection({ host, port, connectTimeout: timeoutMs }, () => {
          isUp = true;
          resolve({ write: (bytes) => void (isOver || socket.write(bytes)), end: () => void socket.destroy() });
        });
        socket.on('data', (data) => onData(typeof data === 'string' ? new TextEncoder().encode(data) : data));
        socket.on('error', finish);
        socket.on('close', finish);
      }),
  );
}
