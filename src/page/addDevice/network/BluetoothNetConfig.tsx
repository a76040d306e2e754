import { useTranslation } from 'react-i18next';
import { BluetoothWifiStep, type SetupProtocol } from '@/components/provisioning/BluetoothWifiStep';
import {
  BLE_WIFI_SERVICE_UUID,
  pickBleJsonChannel,
  requestGetWifiList,
  writeUtf8JsonAndAwaitConnectWifiAck,
  type BleJsonChannel,
} from '@/protocols/wifiChannel/channel';
import { withoutWifiList, type BleWifiResult } from '@/protocols/wifiNetworks';
import type { NetworkProps } from './networkProps';

const MTU = 512;

type Opened = { channel: BleJsonChannel | null; wifi: BleWifiResult };

/** Devices without a protocol of their own. */
const protocol: SetupProtocol<Opened> = {
  serviceUuids: [BLE_WIFI_SERVICE_UUID],
  accepts: () => true,
  connectTimeoutMs: 10_000,
  limit: { ms: 1_200_000, isRenewed: true },
  async open(peripheral) {
    await peripheral.requestMtu(MTU).catch((error: Error) => console.warn('[BleWifi] requestMtu', error.message));
    const channel = await pickBleJsonChannel(peripheral);
    return { channel, wifi: channel ? await requestGetWifiList(peripheral, channel) : withoutWifiList('no_writable_service') };
  },
  readWifiList: async (peripheral, { channel }) => (channel ? requestGetWifiList(peripheral, channel) : withoutWifiList('no_writable_service')),
  async writeWifi(peripheral, { channel }, wifi) {
    if (!channel) throw new Error('BLE not ready');
    await writeUtf8JsonAndAwaitConnectWifiAck(peripheral, channel, { interface: 'wan', ...wifi });
  },
};

export function BluetoothNetConfig({ ref, formModel, setFormModel, onDeviceAlreadyNetworked }: NetworkProps) {
  const { t } = useTranslation('smartHome');
  return (
    <BluetoothWifiStep
      ref={ref}
      protocol={protocol}
      formModel={formModel}
      setFormModel={setFormModel}
      onDeviceAlreadyNetworked={onDeviceAlreadyNetworked}
      advice={t('请尝试再次搜索或手动输入以下内容')}
    />
  );
}
