import { useEffect, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard, ScrollView } from 'react-native';
import { hasTakenSettings, readWifiSettings, type FormModel, type SetFormModel } from '@/models/addDevice/formModel';
import type { Advertisement, Peripheral } from '@/platform/bluetooth/types';
import { SetupFailure } from '@/protocols/failure';
import type { BleWifiResult, WifiCredentials } from '@/protocols/wifiNetworks';
import { showToast } from '@/stores/toast';
import { Button } from '../ui/Button';
import { ConnectedDevice } from './ConnectedDevice';
import { DeviceRow } from './DeviceRow';
import type { FoundDevice } from './deviceSearch';
import { SearchCard } from './SearchCard';
import { StepTitle } from './StepTitle';
import { tellConnectFailure, tellSearchProblem } from './toasts';
import { useNearbyDevices } from './useNearbyDevices';
import { WifiConfig, type NetConfigHandle } from './WifiConfig';

/** How one kind of device is found, known and told the Wi-Fi. */
export type SetupProtocol<Opened extends { wifi: BleWifiResult | null }> = {
  serviceUuids?: string[];
  accepts: (found: Advertisement) => boolean;
  connectTimeoutMs: number;
  limit?: { ms: number; isRenewed?: boolean };
  /** Null when the link was lost or nobody waits any more. */
  open: (peripheral: Peripheral, isCurrent: () => boolean) => Promise<Opened | null>;
  close?: (opened: Opened) => void;
  readWifiList: (peripheral: Peripheral, opened: Opened) => Promise<BleWifiResult>;
  writeWifi: (peripheral: Peripheral, opened: Opened, wifi: WifiCredentials) => Promise<void>;
  /** The serial number as far as the device tells it. */
  getSerial?: (opened: Opened) => string | undefined;
};

type Props<Opened extends { wifi: BleWifiResult | null }> = {
  ref?: Ref<NetConfigHandle>;
  protocol: SetupProtocol<Opened>;
  formModel: FormModel;
  setFormModel: SetFormModel;
  /** The user says that the device is in the network already. */
  onDeviceAlreadyNetworked?: () => void;
  /** What to do when nothing was found. */
  advice: string;
  renderInfo?: (opened: Opened) => ReactNode;
};

/** Finds devices over Bluetooth, connects the one that the user picks, and has it told the home's Wi-Fi. */
export function BluetoothWifiStep<Opened extends { wifi: BleWifiResult | null }>({
  ref,
  protocol,
  formModel,
  setFormModel,
  onDeviceAlreadyNetworked,
  advice,
  renderInfo,
}: Props<Opened>) {
  const { t } = useTranslation('smartHome');
  const [isWifiShown, setWifiShown] = useState(false);
  const form = useRef<NetConfigHandle>(null);

  const { view, connectingId, connected, search, link } = useNearbyDevices<Opened>({
    ...protocol,
    adapterTimeoutMs: 1600,
    open: (peripheral, _device, isCurrent) => protocol.open(peripheral, isCurrent),
    onProblem: (problem) => tellSearchProblem(problem, t),
    onConnected: ({ id }, opened) => {
      setFormModel((current) => ({
        ...current,
        snCode: current.snCode || protocol.getSerial?.(opened) || id,
        snCodeSource: current.snCodeSource || id,
      }));
      showToast(t('蓝牙连接成功'), { type: 'success', duration: 2000 });
      setWifiShown(true);
    },
    onLost: () => {
      setWifiShown(false);
      showToast(t('蓝牙已断开'), { type: 'warning', duration: 2000 });
    },
    onFailure: (error) => tellConnectFailure(error, t),
  });
  useEffect(() => void search.start(), [search]);

  async function connect(device: FoundDevice) {
    if (connected?.device.id === device.id) {
      setWifiShown(true);
      return;
    }
    if (!connectingId) search.stop();
    if (!(await link.connect(device))) showToast(t('正在连接其他设备，请稍候'), { type: 'warning', duration: 1500 });
  }

  async function rescan() {
    setWifiShown(false);
    await link.drop();
    await search.start();
  }

  const back = () => {
    Keyboard.dismiss();
    setWifiShown(false);
  };

  async function refreshList() {
    const held = link.get();
    if (!held) return void showToast(t('蓝牙未就绪'), { type: 'warning', duration: 2000 });
    const wifi = await protocol.readWifiList(held.peripheral, held.opened);
    if (link.get()?.peripheral === held.peripheral) link.change({ ...held.opened, wifi });
  }

  async function writeWifi(wifi: WifiCredentials) {
    const held = link.get();
    if (!held) throw new SetupFailure('蓝牙已断开，请重新连接');
    await protocol.writeWifi(held.peripheral, held.opened, wifi);
  }

  useImperativeHandle(ref, () => ({
    async configNet() {
      const isConnected = link.get() !== null;
      if (isConnected && form.current) {
        await form.current.configNet();
        setFormModel((current) => ({ ...current, takenSettings: readWifiSettings(formModel) }));
        search.stop();
        return true;
      }
      if (!isConnected && hasTakenSettings(formModel)) return true;
      if (connectingId) {
        showToast(t('连接中...'), { duration: 2000 });
        return false;
      }
      showToast(t(isConnected ? '请先配网' : '请连接蓝牙设备'), { type: 'warning', duration: 2000 });
      if (isConnected) setWifiShown(true);
      throw new Error(isConnected ? 'wifi config not ready' : 'bluetooth not connected');
    },
  }));

  const title = <StepTitle title={t('网络配置')} line={t('将设备连接到网络')} />;
  if (isWifiShown && connected) {
    return (
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ gap: 16, padding: 16 }}>
        {title}
        <ConnectedDevice device={connected.device} onBack={back} />
        {renderInfo?.(connected.opened)}
        <WifiConfig
          ref={form}
          formModel={formModel}
          setFormModel={setFormModel}
          bleWifiResult={connected.opened.wifi}
          writeBleJson={writeWifi}
          onBleWifiRefresh={refreshList}
          signal={search.signal}
        />
      </ScrollView>
    );
  }
  return (
    <ScrollView contentContainerStyle={{ flexGrow: 1, gap: 16, padding: 16 }}>
      {title}
      <SearchCard
        view={view}
        advice={advice}
        onRescan={() => void rescan()}
        renderDevice={(device) => {
          const isActive = connected?.device.id === device.id;
          const isConnecting = connectingId === device.id;
          return (
            <DeviceRow
              key={device.id}
              device={device}
              isActive={isActive}
              busy={isConnecting}
              label={t(isActive ? '已连接' : isConnecting ? '连接中...' : '连接')}
              onPress={() => void connect(device)}
            />
          );
        }}
      />
      {onDeviceAlreadyNetworked && (
        <Button
          kind="outline"
          label={t('设备已配网')}
          onPress={() => {
            search.stop();
            onDeviceAlreadyNetworked();
          }}
        />
      )}
    </ScrollView>
  );
}
