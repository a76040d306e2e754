import { LineError, type Line } from '../neighbourhood/line';
import { BluetoothError, type BluetoothErrorCode } from './error';
import type { AdapterState, Advertisement, Central, Characteristic, Peripheral } from './types';

type Service = { uuid: string; characteristics: { uuid: string; can: string[] }[] };

const codes: readonly string[] = ['unauthorized', 'poweredOff', 'timedOut', 'disconnected'] satisfies BluetoothErrorCode[];

function toBluetoothError(error: unknown): BluetoothError {
  const { code, message } = error instanceof LineError ? error : new LineError('failed', String(error));
  if (code === 'closed') return new BluetoothError('destroyed', 'The central was destroyed');
  return new BluetoothError(codes.includes(code) ? (code as BluetoothErrorCode) : 'failed', message);
}

const toCharacteristic = ({ uuid, can }: Service['characteristics'][number]): Characteristic => ({
  uuid,
  isReadable: can.includes('read'),
  isWritableWithResponse: can.includes('write'),
  isWritableWithoutResponse: can.includes('writeWithoutResponse'),
  isNotifiable: can.includes('notify'),
  isIndicatable: can.includes('indicate'),
});

/** A central whose radio stands at the other end of a line. */
export async function createCentralOver(line: Line): Promise<Central> {
  const ask = <Answer = void>(action: string, input?: object) =>
    line.ask<Answer>(`bluetooth.${action}`, input).catch((error: unknown) => {
      throw toBluetoothError(error);
    });
  await ask('open');
  const getState = () => ask<AdapterState>('getState');
  let stopHearing = () => {};

  function toPeripheral(id: string, { link, ...device }: { link: string; name: string | null; mtu: number }): Peripheral {
    let { mtu } = device;
    let services: Service[] = [];
    let isConnected = true;
    const listeners = new Set<(reason: Error | null) => void>();
    const endWith = (reason: string | null) => {
      if (!isConnected) return;
      isConnected = false;
      stopWaiting();
      for (const listener of listeners) listener(reason === null ? null : new BluetoothError('disconnected', reason));
    };
    const stops = [
      line.on<{ link: string; reason: string | null }>('bluetooth.disconnected', (ended) => ended.link === link && endWith(ended.reason)),
      line.on('closed', () => endWith(null)),
    ];
    const stopWaiting = () => stops.forEach((stop) => stop());

    return {
      id,
      name: device.name,
      get mtu() {
        return mtu;
      },
      requestMtu: async (wanted) => {
        mtu = await ask<number>('requestMtu', { link, mtu: wanted });
      },
      discover: async () => {
        services = await ask<Service[]>('discover', { link });
      },
      listServices: async () => services.map(({ uuid }) => uuid),
      listCharacteristics: async (uuid) => {
        const service = services.find((one) => one.uuid === uuid.toLowerCase());
        if (!service) throw new BluetoothError('failed', `Service ${uuid} not found`);
        return service.characteristics.map(toCharacteristic);
      },
      read: (service, characteristic) => ask<string>('read', { link, service, characteristic }),
      write: (service, characteristic, value, withResponse) => ask('write', { link, service, characteristic, value, withResponse }),
      listen: async (service, characteristic, listener) => {
        const place = { link, service: service.toLowerCase(), characteristic: characteristic.toLowerCase() };
        const stop = line.on<typeof place & { value: string }>('bluetooth.value', ({ value, ...from }) => {
          if (from.link === link && from.service === place.service && from.characteristic === place.characteristic) listener(null, value);
        });
        await ask('listen', place).catch((error: unknown) => {
          stop();
          throw error;
        });
        return () => {
          stop();
          if (isConnected) ask('stopListening', place).catch(() => undefined);
        };
      },
      onDisconnect: (listener) => {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      end: () => ask('disconnect', { link }),
    };
  }

  return {
    requestAccess: async () => ((await ask<boolean>('requestAccess')) ? 'granted' : 'refused'),
    getState,
    onStateChange: (listener) => {
      let isStopped = false;
      const tell = (state: AdapterState) => !isStopped && listener(state);
      const stop = line.on<{ state: AdapterState }>('bluetooth.state', ({ state }) => tell(state));
      getState().then(tell, () => undefined);
      return () => {
        isStopped = true;
        stop();
      };
    },
    startScan: async (serviceUuids, listener) => {
      stopHearing();
      stopHearing = line.on<Pick<Advertisement, 'id' | 'name' | 'rssi' | 'serviceUuids'>>('bluetooth.found', ({ id, name, rssi, serviceUuids: offered }) =>
        listener(null, {
          id,
          name,
          localName: name,
          rssi,
          serviceUuids: offered,
          solicitedServiceUuids: [],
          overflowServiceUuids: [],
          serviceDataUuids: [],
        }),
      );
      await ask('scan', { serviceUuids });
    },
    stopScan: async () => {
      stopHearing();
      await ask('stopScan');
    },
    connect: async (id, { timeoutMs }) => toPeripheral(id, await ask('connect', { id, timeoutMs })),
    destroy: async () => line.close(),
  };
}
