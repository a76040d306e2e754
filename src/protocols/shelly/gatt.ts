import type { Advertisement, Characteristic, Peripheral } from '@/platform/bluetooth/types';
import { firstText } from '@/lib/read';
import { log, warn } from './log';

const MOS_SERVICE = '5f6d4f53-5f52-5043-5f53-56435f49445f';
const MOS_DATA = '5f6d4f53-5f52-5043-5f64-6174615f5f5f';
const MOS_RX_CTL = '5f6d4f53-5f52-5043-5f72-785f63746c5f';
const MOS_TX_CTL = '5f6d4f53-5f52-5043-5f74-785f63746c5f';

/** Other devices' own protocol speaks here. */
const FOREIGN_SERVICE = '0000fff6-0000-1000-8000-00805f9b34fb';

export type ShellyCharacteristicInfo = Characteristic & { serviceUuid: string };

/** The RPC service of Shelly's own firmware: lengths go through the two control characteristics, texts through the data characteristic. */
export type ShellyMosRpcChannel = {
  serviceUuid: string;
  dataUuid: string | null;
  rxCtlUuid: string | null;
  txCtlUuid: string | null;
  dataWriteWithResponse: boolean;
  dataWriteWithoutResponse: boolean;
  txCtlWriteWithResponse: boolean;
  txCtlWriteWithoutResponse: boolean;
  /** All three characteristics are there. */
  complete: boolean;
};

/** A pair of characteristics that may carry calls: requests are written to one, the other tells the answers. */
export type ShellyRpcChannel = { serviceUuid: string; writeUuid: string; notifyUuid: string | null; writeWithResponse: boolean };

export const isShellyBleDevice = ({ localName, name }: Pick<Advertisement, 'localName' | 'name'>): boolean =>
  firstText(localName, name).toLowerCase().includes('shelly');

const isSame = (uuid: string, other: string) => uuid.trim().toLowerCase() === other.trim().toLowerCase();

/** Everything that the connected device offers. A service that can't be read is left out. */
export async function inspectShellyGatt(device: Peripheral): Promise<ShellyCharacteristicInfo[]> {
  await device.discover();
  const found: ShellyCharacteristicInfo[] = [];
  for (const serviceUuid of await device.listServices()) {
    try {
      const characteristics = await device.listCharacteristics(serviceUuid);
      found.push(...characteristics.map((characteristic) => ({ serviceUuid, ...characteristic })));
    } catch (error) {
      warn('characteristicsForService failed', error, { serviceUuid });
    }
  }
  log('GATT services/characteristics', found);
  return found;
}

export function findMosRpcChannel(characteristics: ShellyCharacteristicInfo[]): ShellyMosRpcChannel | null {
  const own = characteristics.filter(({ serviceUuid }) => isSame(serviceUuid, MOS_SERVICE));
  if (own.length === 0) return null;
  const find = (uuid: string) => own.find((characteristic) => isSame(characteristic.uuid, uuid));
  const [data, rxCtl, txCtl] = [find(MOS_DATA), find(MOS_RX_CTL), find(MOS_TX_CTL)];
  return {
    serviceUuid: MOS_SERVICE,
    dataUuid: data?.uuid ?? null,
    rxCtlUuid: rxCtl?.uuid ?? null,
    txCtlUuid: txCtl?.uuid ?? null,
    dataWriteWithResponse: Boolean(data?.isWritableWithResponse),
    dataWriteWithoutResponse: Boolean(data?.isWritableWithoutResponse),
    txCtlWriteWithResponse: Boolean(txCtl?.isWritableWithResponse),
    txCtlWriteWithoutResponse: Boolean(txCtl?.isWritableWithoutResponse),
    complete: Boolean(data && rxCtl && txCtl),
  };
}

/** The pairs of characteristics worth a try, in the order of the tries: one for each way to write. */
export function buildProbeChannels(characteristics: ShellyCharacteristicInfo[]): ShellyRpcChannel[] {
  const services = [...new Set(characteristics.map(({ serviceUuid }) => serviceUuid))].filter((uuid) => !isSame(uuid, FOREIGN_SERVICE));
  const channels = services.flatMap((serviceUuid) => {
    const own = characteristics.filter((characteristic) => characteristic.serviceUuid === serviceUuid);
    const telling = own.filter(({ isNotifiable, isIndicatable }) => isNotifiable || isIndicatable);
    return own.flatMap(({ uuid, isWritableWithResponse, isWritableWithoutResponse }) => {
      const partner = telling.find((characteristic) => isSame(characteristic.uuid, uuid)) ?? telling[0];
      const channel = { serviceUuid, writeUuid: uuid, notifyUuid: partner?.uuid ?? null };
      return [
        ...(isWritableWithResponse ? [{ ...channel, writeWithResponse: true }] : []),
        ...(isWritableWithoutResponse ? [{ ...channel, writeWithResponse: false }] : []),
      ];
    });
  });
  const distinct = [...new Map(channels.map((channel) => [JSON.stringify(channel), channel])).values()];
  log('RPC channel candidates', distinct);
  return distinct;
}
