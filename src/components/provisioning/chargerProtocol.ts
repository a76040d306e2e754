import { isChargerAdvertisement } from '@/protocols/charger/advertisement';
import { CHARGER_CONNECT_TIMEOUT_MS, openCharger, readChargerWifiList, writeChargerWifi, type Charger } from '@/protocols/charger/connection';
import { writeChargerOcppAddress } from '@/protocols/charger/ocpp';
import { getOcppBaseUrl } from '@/services/api/charging';
import type { SetupProtocol } from './BluetoothWifiStep';

/** Chargers in the add-device wizard: each learns its server beside the Wi-Fi. */
export const chargerProtocol: SetupProtocol<Charger> = {
  accepts: isChargerAdvertisement,
  connectTimeoutMs: CHARGER_CONNECT_TIMEOUT_MS,
  async open(peripheral, isCurrent) {
    const charger = await openCharger(peripheral, { isCurrent });
    if (charger) void writeChargerOcppAddress(charger.client, getOcppBaseUrl, isCurrent);
    return charger;
  },
  close: ({ client }) => client.destroy(),
  readWifiList: async (_peripheral, { client }) => {
    await client.whenIdle();
    return readChargerWifiList(client);
  },
  writeWifi: async (_peripheral, { client }, wifi) => {
    await client.whenIdle();
    await writeChargerWifi(client, wifi);
  },
  getSerial: ({ info }) => info.deviceId,
};
