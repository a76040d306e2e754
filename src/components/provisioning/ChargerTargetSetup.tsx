import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { createFormModel, type FormModel, type SetFormModel } from '@/models/addDevice/formModel';
import { CHARGER_CONNECT_TIMEOUT_MS, openCharger, readChargerWifiList, type Charger, type ChargerTarget } from '@/protocols/charger/connection';
import { createTargetSetup, type ChargerConfigurationResult, type ChargerProvisioningFailure } from '@/protocols/charger/target';
import { waitForAdapter } from '@/protocols/search';
import { withoutWifiList } from '@/protocols/wifiNetworks';
import { getOcppBaseUrl } from '@/queries/addDevice';
import { showToast } from '@/stores/toast';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { Text } from '../ui/Text';
import { ChargerInfoCard } from './ChargerInfoCard';
import { ConnectedDevice } from './ConnectedDevice';
import { StepTitle } from './StepTitle';
import { tellSearchProblem } from './toasts';
import { useNearbyDevices } from './useNearbyDevices';
import { WifiConfig, type NetConfigHandle } from './WifiConfig';

export type ChargerTargetSetupProps = {
  ref?: Ref<NetConfigHandle>;
  provisioningTarget: ChargerTarget;
  /** The host no longer waits. */
  signal?: AbortSignal;
  formModel?: FormModel;
  setFormModel?: SetFormModel;
  onConfigured?: (result: ChargerConfigurationResult) => void;
  onProvisioningError?: (failure: ChargerProvisioningFailure) => void;
  onProvisioningReady?: () => void;
  onProvisioningWriteStarted?: () => void;
  onProvisioningScanningChange?: (isScanning: boolean) => void;
};

/** Sets up exactly the charger that a host names, and reports one result. A second try is a new screen. */
export function ChargerTargetSetup(props: ChargerTargetSetupProps) {
  const { t } = useTranslation('smartHome');
  const { ref, provisioningTarget: target, signal, onProvisioningScanningChange } = props;
  const [typed, setTyped] = useState(createFormModel);
  const { formModel = typed, setFormModel = setTyped } = props;
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const form = useRef<NetConfigHandle>(null);

  const life = useRef<AbortSignal>(null);
  const [setup] = useState(() =>
    createTargetSetup({
      target,
      isOpen: () => life.current?.aborted === false && !signal?.aborted,
      getUrl: getOcppBaseUrl,
      onConfigured: (result) => latest.current.onConfigured?.(result),
      onProvisioningError: (failure) => latest.current.onProvisioningError?.(failure),
      onProvisioningWriteStarted: () => latest.current.onProvisioningWriteStarted?.(),
    }),
  );
  const { connected, search, link } = useNearbyDevices<Charger>({
    connectTimeoutMs: CHARGER_CONNECT_TIMEOUT_MS,
    accepts: () => false,
    open: (peripheral, _device, isCurrent) => openCharger(peripheral, { target, isCurrent, onIdentified: setup.verify }),
    close: ({ client }) => client.destroy(),
    onProblem: (problem) => {
      tellSearchProblem(problem, t);
      setup.failConnection(problem);
    },
    onConnected: () => {
      showToast(t('蓝牙连接成功'), { type: 'success', duration: 2000 });
      latest.current.onProvisioningReady?.();
    },
    onLost: () => {
      setup.loseLink();
      showToast(t('蓝牙已断开'), { type: 'warning', duration: 2000 });
    },
    onFailure: setup.failConnection,
  });

  useEffect(() => {
    life.current = search.signal;
    const close = () => {
      link.end();
      search.end();
    };
    async function connect() {
      const central = await search.getCentral();
      if (!central) return;
      const isReady = (await central.requestAccess()) === 'granted' && (await waitForAdapter(central, search.signal)) === 'poweredOn';
      if (search.signal.aborted) return;
      if (isReady) await link.connect({ ...target.bluetoothDevice, rssi: null });
      else setup.failConnection(new Error('Bluetooth is not ready'));
    }
    if (signal?.aborted) return close();
    signal?.addEventListener('abort', close);
    connect().catch(setup.failConnection);
    return () => signal?.removeEventListener('abort', close);
  }, [search, link, setup, target, signal]);

  useImperativeHandle(ref, () => ({
    async configNet() {
      if (form.current) return form.current.configNet();
      showToast(t('请连接蓝牙设备'), { type: 'warning', duration: 2000 });
      throw new Error('bluetooth not connected');
    },
  }));

  async function refreshList() {
    const held = link.get();
    if (!held) return;
    // What the charger is being told must not wait for its networks.
    const wifi = setup.isWifiSent() ? withoutWifiList('busy') : await readChargerWifiList(held.opened.client);
    if (link.get()?.peripheral === held.peripheral) link.change({ ...held.opened, wifi });
  }

  if (!connected) {
    return (
      <View role="status" style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 }}>
        <CupertinoActivityIndicator size="large" />
        <Text tone="secondary" textAlign="center">
          {t('正在连接已确认的充电桩并核对设备 SN…')}
        </Text>
      </View>
    );
  }
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ gap: 16, padding: 16 }}>
      <StepTitle title={t('网络配置')} line={t('将设备连接到网络')} />
      <ConnectedDevice device={connected.device} />
      <ChargerInfoCard info={connected.opened.info} />
      <WifiConfig
        ref={form}
        formModel={formModel}
        setFormModel={setFormModel}
        bleWifiResult={connected.opened.wifi}
        writeBleJson={(wifi) => setup.configure(link.get()?.opened.client ?? null, wifi)}
        onBleWifiRefresh={refreshList}
        onScanningChange={onProvisioningScanningChange}
        configurationSentOnly
      />
    </ScrollView>
  );
}
