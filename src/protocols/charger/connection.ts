import type { Peripheral } from '@/platform/bluetooth/types';
import { isRecord, type Loose } from '@/lib/read';
import { hideSecretsOf } from '@/lib/secrets';
import { getErrorText, isMissing, toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import { SetupFailure } from '../failure';
import { withoutWifiList, type BleWifiResult, type WifiCredentials } from '../wifiNetworks';
import { BleJsonRpcClient, REQUEST_TIMEOUT_MS, RPC_STATUS, WIFI_SCAN_TIMEOUT_MS, WIFI_SET_CONFIG_TIMEOUT_MS, type RequestOptions } from './client';
import { ConnectionClosedError, ProtocolError } from './errors';

export const CHARGER_CONNECT_TIMEOUT_MS = 15_000;
const WANTED_MTU = 512;
const PROTOCOL_MAJOR = '1';
/** A charger that has just been connected needs this long before it can look for networks. */
const SETTLE_MS = 3000;
const MOST_NETWORKS = 20;

/** What a charger says of itself; fields that it left out are missing. */
export type ChargerInfo = { deviceId?: string; protocol?: string; version?: string; features: string[] };

/** A connected charger, ready for requests. */
export type Charger = { client: BleJsonRpcClient; info: ChargerInfo; wifi: BleWifiResult | null };

/** Sends a request and gives the fields of its result. */
export async function requestResult(client: BleJsonRpcClient, method: string, params: object, options?: RequestOptions): Promise<Loose> {
  const { result } = await client.request(method, params, options);
  return isRecord(result) ? result : {};
}

const toWords = (value: unknown) => (isMissing(value) ? undefined : String(value));

export class SerialMismatchError extends Error {
  constructor() {
    super('SERIAL_MISMATCH');
    this.name = 'SerialMismatchError';
  }
}

/** Judges what the charger says of itself. With a serial number, only the charger that bears exactly it will do. */
export function readChargerInfo(result: Loose, serialNumber?: string): ChargerInfo {
  if (result.status !== RPC_STATUS.ACCEPTED) throw new ProtocolError('设备未接受能力查询');
  if (serialNumber !== undefined && result.deviceId !== serialNumber) throw new SerialMismatchError();
  const version = toWords(result.version);
  const [major] = (version ?? '').split('.');
  if (major && major !== PROTOCOL_MAJOR) throw new ProtocolError('协议版本不兼容，请升级App或联系厂家');
  const features = Array.isArray(result.features) ? result.features.map(String) : [];
  return { deviceId: toWords(result.deviceId), protocol: toWords(result.protocol), version, features };
}

/** Asks the charger for the networks that it sees. Never fails: without a list it tells the reason. */
export async function readChargerWifiList(client: BleJsonRpcClient): Promise<BleWifiResult> {
  try {
    const { status, aps, reason } = await requestResult(client, 'WiFi.Scan', { limit: MOST_NETWORKS }, { timeout: WIFI_SCAN_TIMEOUT_MS });
    if (status !== RPC_STATUS.ACCEPTED || !Array.isArray(aps)) return withoutWifiList(toWords(reason) || 'scan_failed');
    const ssids = aps
      .filter(isRecord)
      .map(({ ssid, rssi, security }) => ({ ssid: toText(ssid), signal: toWords(rssi) ?? '', security: toWords(security) ?? '' }))
      .filter(({ ssid }) => ssid);
    return { ok: true, ssids };
  } catch (error) {
    return withoutWifiList((error as Error).message || 'scan_failed');
  }
}

/** The one charger that will do, as a web page has confirmed it. */
export type ChargerTarget = { serialNumber: string; bluetoothDevice: { id: string; name: string } };

type OpenOptions = {
  /** Any charger will do when absent. */
  target?: ChargerTarget;
  /** Whether somebody still waits for this charger. */
  isCurrent: () => boolean;
  /** The charger has said who it is; its networks are still to come. */
  onIdentified?: (info: ChargerInfo) => void;
  debugLogCallback?: (line: string) => void;
};

/**
 * Gets to know a charger over a link that was just opened: who it is, whether the app speaks its language, and which
 * networks it sees. Gives null when nobody waits any more or the link was lost on the way. The link stays the caller's.
 */
export async function openCharger(peripheral: Peripheral, { target, isCurrent, onIdentified, debugLogCallback }: OpenOptions): Promise<Charger | null> {
  if (target && peripheral.id !== target.bluetoothDevice.id) throw new ProtocolError('another device was connected');
  await peripheral.requestMtu(WANTED_MTU).catch((error: Error) => console.warn('[充电桩BLE] requestMTU 失败（可忽略）:', error.message));
  const client = new BleJsonRpcClient(peripheral, { debugLogCallback });
  const isWanted = () => isCurrent() && client.isConnected;
  let isOpen = false;
  try {
    await client.connect();
    if (!isWanted()) return null;
    const result = await requestResult(client, 'Device.GetInfo', {}, { timeout: REQUEST_TIMEOUT_MS });
    if (!isWanted()) return null;
    const info = readChargerInfo(result, target?.serialNumber);
    onIdentified?.(info);
    let wifi: BleWifiResult | null = null;
    if (info.features.includes('wifiScan')) {
      await wait(SETTLE_MS);
      if (!isWanted()) return null;
      wifi = await readChargerWifiList(client);
      if (!wifi.ok) console.warn('[充电桩BLE] WiFi.Scan 失败:', wifi.reason);
    }
    isOpen = isWanted();
    return isOpen ? { client, info, wifi } : null;
  } finally {
    if (!isOpen) client.destroy();
  }
}

const refusals: Record<string, string> = {
  InvalidSsid: 'WiFi 名称无效',
  InvalidPassword: 'WiFi 密码长度或格式不正确',
  ApNotFound: '未找到该 WiFi 网络',
  AuthFailed: 'WiFi 认证失败或密码错误',
  DhcpFailed: '设备获取 IP 地址失败',
  Timeout: 'WiFi 连接超时',
  NetworkError: 'WiFi 连接失败，请检查网络',
};

function toRefusal(reason: unknown): SetupFailure {
  const word = toWords(reason) ?? '';
  if (!word) return new SetupFailure('设备拒绝该 WiFi 配置');
  return Object.hasOwn(refusals, word) ? new SetupFailure(refusals[word]!) : new SetupFailure('设备拒绝该 WiFi 配置（{{reason}}）', word);
}

export const isTaken = (status: unknown) => status === RPC_STATUS.ACCEPTED || status === RPC_STATUS.REBOOT_REQUIRED;

/** The charger's answer to the home's Wi-Fi. */
export const requestWifiChange = (client: BleJsonRpcClient, { ssid, password }: WifiCredentials, retries: number) =>
  requestResult(client, 'WiFi.SetConfig', { ssid: ssid.trim(), password, ipv4Mode: 'dhcp' }, { timeout: WIFI_SET_CONFIG_TIMEOUT_MS, retries });

/** Tells the charger the home's Wi-Fi. Fails with words for the user, in which the password never stands. */
export async function writeChargerWifi(client: BleJsonRpcClient | null, wifi: WifiCredentials): Promise<void> {
  if (!client?.isConnected) throw new SetupFailure('蓝牙已断开，请重新连接');
  let answer: Loose;
  try {
    answer = await requestWifiChange(client, wifi, 1);
  } catch (error) {
    // A link may end while the request is still being written; the phone's own words for that are no help.
    if (error instanceof ConnectionClosedError || !client.isConnected) throw new SetupFailure('配网过程中蓝牙断开，请重试');
    // A charger may quote what it was told.
    throw new SetupFailure('配网失败: {{reason}}', hideSecretsOf(wifi, getErrorText(error)));
  }
  if (answer.status === RPC_STATUS.REJECTED) throw toRefusal(answer.reason);
  if (!isTaken(answer.status)) throw new SetupFailure('设备未接受配网请求');
}
