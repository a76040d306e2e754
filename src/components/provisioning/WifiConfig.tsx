import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import type { WifiNetwork } from '@/platform/wifi';
import { SetupFailure } from '@/protocols/failure';
import type { BleWifiResult, WifiCredentials } from '@/protocols/wifiNetworks';
import { showToast } from '@/stores/toast';
import { Text } from '../ui/Text';
import { TextLink } from '../ui/TextLink';
import { normalizeBleSsids } from './wifiNetworks';
import { useWifiList } from './useWifiList';
import { WifiChoice } from './WifiChoice';

/** `configNet` gives false when the user has been told to wait. */
export type NetConfigHandle = { configNet: () => Promise<unknown> };

type Props = {
  ref?: Ref<NetConfigHandle>;
  formModel: Pick<FormModel, 'wifiName' | 'wifiPwd'>;
  setFormModel: SetFormModel;
  /** The networks that the connected device sees; the phone's own stand in for none. */
  bleWifiResult: BleWifiResult | null;
  /** Tells the device the Wi-Fi; fails with words for the user. */
  writeBleJson: (wifi: WifiCredentials) => Promise<void>;
  onBleWifiRefresh: () => Promise<void>;
  onScanningChange?: (isScanning: boolean) => void;
  /** Aborted once the user has left: that sending ends with the link is no news then. */
  signal?: AbortSignal;
  /** The message says only that the settings were sent; what came of them is told by the screen's host. */
  configurationSentOnly?: boolean;
};

/** Asks which Wi-Fi a connected device shall join, and has it told. What was typed stays until the device has taken it. */
export function WifiConfig({
  ref,
  formModel,
  setFormModel,
  bleWifiResult,
  writeBleJson,
  onBleWifiRefresh,
  onScanningChange,
  signal,
  configurationSentOnly = false,
}: Props) {
  const { t } = useTranslation('smartHome');
  const { getWifiList } = useWifiList();
  const { wifiName, wifiPwd } = formModel;
  const ownList = bleWifiResult?.ok && bleWifiResult.ssids.length > 0 ? normalizeBleSsids(bleWifiResult.ssids) : null;

  /** "none": the phone tells no networks either. */
  const [phoneList, setPhoneList] = useState<{ of: BleWifiResult | null; networks: WifiNetwork[] | 'none' } | null>(null);
  const hasOwnList = ownList !== null;
  useEffect(() => {
    if (hasOwnList) return undefined;
    let isCurrent = true;
    const show = (networks: WifiNetwork[]) => {
      const named = networks.filter(({ name }) => name.trim());
      if (isCurrent) setPhoneList({ of: bleWifiResult, networks: named.length > 0 ? named : 'none' });
    };
    getWifiList().then(show, () => show([]));
    return () => {
      isCurrent = false;
    };
  }, [hasOwnList, bleWifiResult, getWifiList]);

  const known = ownList ?? (phoneList?.of === bleWifiResult ? phoneList.networks : null);
  const [isRefreshing, setRefreshing] = useState(false);
  const isScanning = isRefreshing || known === null;
  const isTyped = known === 'none';
  const networks = Array.isArray(known) ? known : [];
  // A name from another list may be out of this device's reach.
  const chosen = isTyped || networks.some(({ name }) => name === wifiName) ? wifiName : '';

  const latestScanning = useRef(onScanningChange);
  useLayoutEffect(() => {
    latestScanning.current = onScanningChange;
  });
  useEffect(() => {
    latestScanning.current?.(isScanning);
    return () => latestScanning.current?.(false);
  }, [isScanning]);

  async function refresh() {
    setRefreshing(true);
    await onBleWifiRefresh().finally(() => setRefreshing(false));
  }

  /** A password belongs to the network that was chosen with it; one typed before any choice, to the first one chosen. */
  function change(fields: Partial<Pick<FormModel, 'wifiName' | 'wifiPwd'>>) {
    const isOther = !isTyped && wifiName !== '' && fields.wifiName !== undefined && fields.wifiName !== wifiName;
    setFormModel((current) => ({ ...current, ...fields, ...(isOther && { wifiPwd: '' }) }));
  }

  const sending = useRef(false);
  const [isSending, setSending] = useState(false);
  const markSending = (isBusy: boolean) => {
    sending.current = isBusy;
    setSending(isBusy);
  };
  const warn = (text: string) => {
    showToast(text, { type: 'warning', duration: 2000 });
    return new Error(text);
  };

  async function configNet() {
    if (isScanning) throw warn(t('正在搜索 WiFi，请稍候'));
    if (sending.current) throw new Error('正在下发 WiFi 配置，请稍候');
    if (!chosen.trim()) throw warn(t(isTyped ? '请输入 WiFi 名称' : '请选择 WiFi 网络'));
    if (!wifiPwd) throw warn(t('请输入 WiFi 密码'));
    markSending(true);
    try {
      await writeBleJson({ ssid: chosen.trim(), password: wifiPwd });
    } catch (error) {
      if (signal?.aborted || (configurationSentOnly && !(error instanceof SetupFailure))) throw error;
      const reason = error instanceof SetupFailure ? t(error.text, { reason: error.reason }) : (error as Error).message || t('未知错误');
      if (error instanceof SetupFailure && error.text === '请先配网') showToast(reason, { type: 'warning', duration: 2500 });
      else showToast(t('发送失败: ') + reason, { type: 'error', duration: 2500 });
      throw error;
    } finally {
      markSending(false);
    }
    showToast(t(configurationSentOnly ? 'WiFi 配置已下发' : '设备配网成功'), { type: 'success', duration: 2000 });
    setFormModel((current) => ({ ...current, wifiSsid: chosen, wifiConfigured: true }));
  }
  useImperativeHandle(ref, () => ({ configNet }));

  return (
    <View style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <Text role="heading" aria-level={2} strong flex={1}>
          {t('选择 WiFi')}
        </Text>
        <TextLink label={t('重新搜索')} disabled={isScanning || isSending} onPress={() => void refresh()} />
      </View>
      {isTyped && (
        <Text kind="label" tone="secondary">
          {t('未能获取 WiFi 列表，请手动输入')}
        </Text>
      )}
      <WifiChoice networks={networks} isLoading={isScanning} isTyped={isTyped} wifiName={chosen} wifiPwd={wifiPwd} onChange={change} />
    </View>
  );
}
