import { isChargerAdvertisement } from '@/protocols/charger/advertisement';
import { CHARGER_CONNECT_TIMEOUT_MS, openCharger, readChargerWifiList, writeChargerWifi, type Charger } from '@/protocols/charger/connection';
import { writeChargerOcppAddress } from '@/protocols/charger/ocpp';
import { getOcppBaseUrl } from '@/queries/addDevice';
import type { SetupProtocol } from './BluetoothWifiStep';

/** `nameServer` points the charger at its server, unless that is done. */
type WizardCharger = Charger & { nameServer: () => void };

/** Chargers in the add-device wizard: each learns its server beside the Wi-Fi. */
export const chargerProtocol: SetupProtocol<WizardCharger> = {
  accepts: isChargerAdvertisement,
  connectTimeoutMs: CHARGER_CONNECT_TIMEOUT_MS,
  async open(peripheral, isCurrent) {
    const charger = await openCharger(peripheral, { isCurrent });
    if (!charger) return null;
    let isNamed = Promise.resolve(false);
    const nameServer = () => {
      isNamed = isNamed.then((isDone) => isDone || writeChargerOcppAddress(charger.client, getOcppBaseUrl, isCurrent));
    };
    nameServer();
    return { ...charger, nameServer };
  },
  close: ({ client }) => client.destroy(),
  readWifiList: async (_peripheral, { client }) => {
    await client.whenIdle();
    return readChargerWifiList(client);
  },
  writeWifi: async (_peripheral, { client, nameServer }, wifi) => {
    await client.whenIdle();
    await writeChargerWifi(client, wifi);
    // A charger that never learned its server would join the Wi-Fi and still not be heard.
    nameServer();
  },
  getSerial: ({ info }) => info.deviceId,
};
