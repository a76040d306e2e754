import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { FoundDevice } from '@/components/provisioning/deviceSearch';
import { shellyTexts, tellSearchProblem } from '@/components/provisioning/toasts';
import { useNearbyDevices } from '@/components/provisioning/useNearbyDevices';
import { readRecords, type Loose } from '@/lib/read';
import type { Peripheral } from '@/platform/bluetooth/types';
import { getShellyComponents, getShellyWifiStatus, isShellyWifiOnline, scanShellyWifi } from '@/protocols/shelly/calls';
import { resolveShellyCapability } from '@/protocols/shelly/capability';
import { isShellyBleDevice } from '@/protocols/shelly/gatt';
import { ShellyLinkLostError } from '@/protocols/shelly/link';
import type { ShellyMqttCredentials } from '@/protocols/shelly/mqtt';
import {
  activateShellyMqtt,
  connectShellyToWifi,
  getShellySerial,
  normalizeShellyWifiList,
  readWifiChoice,
  type ShellyWifiNetwork,
} from '@/protocols/shelly/setup';
import { probeShellyGetDeviceInfo, type ShellyProbe } from '@/protocols/shelly/transport';
import { showToast } from '@/stores/toast';
import { forgetShelly } from '../flow';
import { StepIncomplete } from '../stepHandle';
import type { NetworkProps } from './networkProps';

const MTU = 512;
const SEARCH_MS = 18_000;
/** The device may come back under another address: its name must then be the only one. */
const NAME_CHECK_MS = 3000;

type Opened = { probe: ShellyProbe; wifiStatus: Loose | null; networks: ShellyWifiNetwork[] };

export type ActivationResult = Awaited<ReturnType<typeof activateShellyMqtt>>;

/** A read that may fail; a lost link ends everything all the same. */
async function readOrNull<Result>(step: string, read: () => Promise<Result>): Promise<Result | null> {
  try {
    return await read();
  } catch (error) {
    if (error instanceof ShellyLinkLostError) throw error;
    console.warn(`[ShellyNetConfig] ${step}`, (error as Error).message);
    return null;
  }
}

type Options = Pick<NetworkProps, 'formModel' | 'setFormModel' | 'setLoadingText' | 'onShellyDeviceIdentified' | 'onUnexpectedDisconnect'>;

/** The link to a Shelly, and what the wizard does over it. */
export function useShellySetup({ formModel, setFormModel, setLoadingText, onShellyDeviceIdentified, onUnexpectedDisconnect }: Options) {
  const { t } = useTranslation('smartHome');
  const [isReading, setReading] = useState(false);
  const lastDevice = useRef<FoundDevice>(null);
  /** The device to connect by itself as soon as it is heard. */
  const wanted = useRef<FoundDevice>(null);
  const isReconnection = useRef(false);
  const nameCheck = useRef<ReturnType<typeof setTimeout>>(undefined);
  const warn = (text: string, duration = 2000) => showToast(text, { type: 'warning', duration });
  const alarm = (text: string) => showToast(text, { type: 'error', duration: 2500 });

  async function readNetworks(peripheral: Peripheral, probe: ShellyProbe): Promise<ShellyWifiNetwork[] | null> {
    const answer = await readOrNull('WiFi.Scan失败', () => scanShellyWifi(peripheral, probe));
    if (!answer) warn(t('WiFi扫描失败，可手动输入'), 2200);
    const networks = answer && normalizeShellyWifiList(answer.results);
    const [strongest] = networks ?? [];
    if (strongest) setFormModel((current) => (current.wifiName ? current : { ...current, wifiName: strongest.ssid }));
    return networks;
  }

  async function readStatus(peripheral: Peripheral, probe: ShellyProbe): Promise<Loose | null> {
    const wifiStatus = await readOrNull('WiFi.GetStatus失败，可继续手动配网', () => getShellyWifiStatus(peripheral, probe));
    if (wifiStatus) noteStatus(wifiStatus);
    return wifiStatus;
  }

  const noteStatus = (wifiStatus: Loose) =>
    setFormModel((current) => ({ ...current, shellyWifiStatus: wifiStatus, wifiName: current.wifiName || String(wifiStatus.ssid ?? '') }));

  async function open(peripheral: Peripheral, _device: FoundDevice, isCurrent: () => boolean): Promise<Opened | null> {
    await peripheral.requestMtu(MTU).catch((error: Error) => console.warn('[ShellyNetConfig] requestMTU失败，可忽略', error.message));
    setLoadingText(t('正在探测Shelly协议'));
    const probe = await probeShellyGetDeviceInfo(peripheral);
    const { deviceInfo } = probe;
    if (!deviceInfo) {
      warn(t('设备连接异常，请确认设备处于设置模式后重试'), 3200);
      return null;
    }
    const serial = getShellySerial(deviceInfo);
    setFormModel((current) => ({
      // What another device said of itself, and its account, are none of this one's business.
      ...(current.snCode === serial ? current : forgetShelly(current)),
      snCode: serial || current.snCode,
      snCodeSource: JSON.stringify(deviceInfo),
      shellyDeviceInfo: deviceInfo,
      shellyProbe: probe,
    }));
    const mayBeAdded = await onShellyDeviceIdentified(serial);
    if (!isCurrent()) return null;
    if (!mayBeAdded) {
      setFormModel(forgetShelly);
      return null;
    }
    const answer = await readOrNull('Shelly.GetComponents失败', () => getShellyComponents(peripheral, probe));
    const shellyComponents = readRecords(answer?.components);
    if (answer) setFormModel((current) => ({ ...current, shellyComponents, shellyCapability: resolveShellyCapability(shellyComponents) }));
    const wifiStatus = await readStatus(peripheral, probe);
    const networks = isShellyWifiOnline(wifiStatus) ? [] : await readNetworks(peripheral, probe);
    return { probe, wifiStatus, networks: networks ?? [] };
  }

  const { view, connectingId, connected, search, link } = useNearbyDevices<Opened>({
    accepts: isShellyBleDevice,
    adapterTimeoutMs: 1600,
    limit: { ms: SEARCH_MS },
    connectTimeoutMs: 12_000,
    open,
    onProblem: (problem) => tellSearchProblem(problem, t, shellyTexts),
    onFound: (device) => {
      const target = wanted.current;
      if (!target) return;
      if (device.id === target.id) void connect(device, true);
      else if (target.name && device.name === target.name) {
        nameCheck.current ??= setTimeout(() => {
          const [only, ...others] = search.getDevices().filter(({ name }) => name === target.name);
          if (wanted.current === target && only && others.length === 0) void connect(only, true);
        }, NAME_CHECK_MS);
      }
    },
    onConnected: (device) => {
      lastDevice.current = device;
      showToast(t('设备连接成功'), { type: 'success', duration: 2000 });
    },
    onLost: (device, reason) => {
      lastDevice.current = device;
      console.warn('[ShellyNetConfig] Shelly蓝牙异常断连', reason?.message ?? '');
      setLoadingText(null);
      setFormModel((current) => ({ ...current, shellyProbe: null }));
      onUnexpectedDisconnect();
    },
    onFailure: (error, _device, hadLink) => {
      if ((error as { code?: unknown }).code === 'poweredOff') warn(t(shellyTexts.off));
      else if (hadLink) alarm(t('设备连接异常，请确认设备处于设置模式后重试'));
      else alarm(t(isReconnection.current ? '重新连接失败，请确认设备处于设置模式后重试' : '连接失败，请靠近设备后重试'));
    },
  });
  useEffect(() => {
    void search.start();
    return () => clearTimeout(nameCheck.current);
  }, [search]);

  const forgetWanted = () => {
    wanted.current = null;
    clearTimeout(nameCheck.current);
    nameCheck.current = undefined;
  };

  function rescan() {
    forgetWanted();
    return search.start();
  }

  async function connect(device: FoundDevice, reconnects = false) {
    if (connectingId) return;
    forgetWanted();
    isReconnection.current = reconnects;
    search.stop();
    setLoadingText(t('正在连接Shelly设备'));
    await link.connect(device);
    setLoadingText(null);
  }

  async function refreshWifi() {
    const held = link.get();
    if (!held) return warn(t('请先连接Shelly设备'));
    const { peripheral, opened } = held;
    setReading(true);
    try {
      const wifiStatus = (await readStatus(peripheral, opened.probe)) ?? opened.wifiStatus;
      const networks = isShellyWifiOnline(wifiStatus) ? [] : await readNetworks(peripheral, opened.probe);
      if (link.get()?.peripheral === peripheral) link.change({ ...opened, wifiStatus, networks: networks ?? opened.networks });
    } catch (error) {
      // Of a lost link the user hears from the wizard.
      if (!(error instanceof ShellyLinkLostError)) throw error;
    } finally {
      setReading(false);
    }
  }

  async function configNet() {
    const held = link.get();
    // Restarted with its account, the device needs its link no more.
    if (!held && formModel.shellyMqttWriteStatus === 'success') return;
    if (!held) {
      warn(t('请先连接设备'));
      throw new StepIncomplete();
    }
    const { peripheral, opened } = held;
    const { probe, networks } = opened;
    const status = isShellyWifiOnline(opened.wifiStatus) ? opened.wifiStatus : await readStatus(peripheral, probe);
    if (isShellyWifiOnline(status)) {
      showToast(t('Shelly已联网'), { type: 'success', duration: 2000 });
      return;
    }
    const choice = readWifiChoice(formModel, networks);
    if (typeof choice === 'string') {
      warn(t(choice === 'noName' ? '请选择或输入WiFi名称' : '请输入WiFi密码'));
      throw new StepIncomplete();
    }
    setLoadingText(t('正在配置Shelly网络'));
    try {
      const onStep = (step: string) => console.log(`[ShellyNetConfig] ${step}`);
      const wifiStatus = await connectShellyToWifi(peripheral, probe, choice, { onWaiting: () => setLoadingText(t('正在等待Shelly联网')), onStep });
      link.change({ ...opened, wifiStatus });
      setFormModel((current) => ({ ...current, wifiName: choice.ssid, shellyWifiStatus: wifiStatus }));
      showToast(t('Shelly配网成功'), { type: 'success', duration: 2000 });
    } catch (error) {
      if (!(error instanceof ShellyLinkLostError)) alarm(t('配网失败，请检查网络连接和WiFi配置信息后重试'));
      throw error;
    } finally {
      setLoadingText(null);
    }
  }

  async function activateMqtt(credentials: ShellyMqttCredentials, gatewayCode: string) {
    const held = link.get();
    if (!held) throw new Error(t('请先连接设备'));
    const onStep = (step: string) => console.log(`[Shelly MQTT] ${step}`);
    const result = await activateShellyMqtt(held.peripheral, held.opened.probe, credentials, { gatewayCode, onBeforeReboot: link.expectEnd, onStep });
    await link.drop();
    return result;
  }

  function reconnectLastDevice() {
    if (!lastDevice.current) warn(t('未找到上次连接的设备，请手动选择'), 2200);
    forgetWanted();
    wanted.current = lastDevice.current;
    void search.start();
  }

  return { view, connectingId, connected, rescan, isReading, connect, refreshWifi, configNet, activateMqtt, reconnectLastDevice };
}

export type ShellySetup = ReturnType<typeof useShellySetup>;
