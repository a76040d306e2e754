import type { Characteristic, Peripheral, ValueListener } from '@/platform/bluetooth/types';
import { fromBase64, toBase64 } from '@/lib/bytes';

/** For tests: a connected device that writes down what it is told, and says what the test lets it say. */
export function createFakePeripheral(characteristics: (Partial<Characteristic> & { uuid: string })[], mtu: number | null = 23) {
  const written: { characteristic: string; bytes: Uint8Array; withResponse: boolean }[] = [];
  const listeners = new Map<string, ValueListener>();
  const disconnects = new Set<(reason: Error | null) => void>();
  const none = { isReadable: false, isWritableWithResponse: false, isWritableWithoutResponse: false, isNotifiable: false, isIndicatable: false };
  const peripheral = {
    id: 'C4:7F:51:0A:00:42',
    name: 'Device',
    mtu,
    requestMtu: async () => {},
    discover: async () => {},
    listServices: async () => [],
    listCharacteristics: async () => characteristics.map((one) => ({ ...none, ...one })),
    read: async () => '',
    write: async (_service: string, characteristic: string, value: string, withResponse: boolean) =>
      void written.push({ characteristic, bytes: fromBase64(value), withResponse }),
    listen: async (_service: string, characteristic: string, listener: ValueListener) => {
      listeners.set(characteristic, listener);
      return () => void listeners.delete(characteristic);
    },
    onDisconnect: (listener: (reason: Error | null) => void) => {
      disconnects.add(listener);
      return () => void disconnects.delete(listener);
    },
    end: async () => {},
  } satisfies Peripheral;
  return {
    peripheral: peripheral as { -readonly [Name in keyof Peripheral]: Peripheral[Name] },
    written,
    listeners,
    tell: (characteristic: string, ...bytes: number[]) => listeners.get(characteristic)?.(null, toBase64(Uint8Array.from(bytes))),
    disconnect: () => disconnects.forEach((listener) => listener(null)),
  };
}
