import type { Characteristic, Peripheral } from '@/platform/bluetooth/types';
import { encodeText, fromBase64, toBase64 } from '@/lib/bytes';
import { awaitReportedAnswer } from '../answer';
import { SetupFailure } from '../failure';
import { withoutWifiList, type BleWifiResult, type WifiCredentials } from '../wifiNetworks';
import { parseWifiPayloadFromBase64 } from './wifiList';

/** The service by which devices without a protocol of their own learn the home's Wi-Fi; scans filter by it. */
export const BLE_WIFI_SERVICE_UUID = '12345678-1234-5678-1234-56789abcdef0';
/** Devices tell only after they have tried the network, again and again. */
const CONNECT_WIFI_ACK_TIMEOUT_MS = 600_000;
/** Longer lists in Base64 were probably cut by the link. */
const CUT_LENGTH = 640;

/** How one connected device takes JSON, answers, and shows its Wi-Fi list. */
export type BleJsonChannel = {
  serviceUuid: string;
  writeUuid: string;
  notifyUuid: string | null;
  writeWithResponse: boolean;
  writeWithoutResponse: boolean;
  readWifiUuid: string | null;
};

const log = (...details: unknown[]) => console.log('[BleWifi]', ...details);

const describe = (error: unknown) => {
  const { message = String(error), code } = error as { message?: string; code?: string };
  return { message, code };
};

const isWritable = ({ isWritableWithResponse, isWritableWithoutResponse }: Characteristic) => isWritableWithResponse || isWritableWithoutResponse;

/** The characteristic that holds the list: best one that is there for reading only. */
function pickReadWifiUuid(characteristics: Characteristic[], writeUuid: string): string | null {
  const readable = characteristics.filter(({ uuid, isReadable }) => isReadable && uuid.toLowerCase() !== writeUuid.toLowerCase());
  return (readable.find((characteristic) => !isWritable(characteristic)) ?? readable[0])?.uuid ?? null;
}

/** Finds the device's channel; null when it has no such service, or none that can be written to. */
export async function pickBleJsonChannel(device: Peripheral): Promise<BleJsonChannel | null> {
  await device.discover();
  let characteristics: Characteristic[];
  try {
    characteristics = await device.listCharacteristics(BLE_WIFI_SERVICE_UUID);
  } catch (error) {
    console.warn('[BleWifi] the device lacks the service', describe(error));
    return null;
  }
  const both = characteristics.find((characteristic) => isWritable(characteristic) && characteristic.isNotifiable);
  const write = both ?? characteristics.find(isWritable);
  const notify = both ?? characteristics.find(({ isNotifiable }) => isNotifiable);
  if (!write) {
    console.warn('[BleWifi] the service can not be written to', characteristics);
    return null;
  }
  const channel = {
    serviceUuid: BLE_WIFI_SERVICE_UUID,
    writeUuid: write.uuid,
    notifyUuid: notify?.uuid ?? null,
    writeWithResponse: write.isWritableWithResponse && !write.isWritableWithoutResponse,
    writeWithoutResponse: write.isWritableWithoutResponse,
    readWifiUuid: pickReadWifiUuid(characteristics, write.uuid),
  };
  log('channel', channel, characteristics);
  return channel;
}

const utf8ToBase64 = (text: string): string => toBase64(encodeText(text));

/** Writes a body in one piece. What it holds never reaches the log. */
async function writeUtf8Json(device: Peripheral, { serviceUuid, writeUuid, writeWithResponse }: BleJsonChannel, body: object): Promise<void> {
  const value = utf8ToBase64(JSON.stringify(body));
  const place = { device: device.id, serviceUuid, writeUuid, writeWithResponse };
  log('write', place);
  try {
    await device.write(serviceUuid, writeUuid, value, writeWithResponse);
  } catch (error) {
    console.warn('[BleWifi] write failed', place, describe(error));
    throw error;
  }
}

/** 1: the device took the settings; 0: it didn't. Anything else means nothing. */
function getWifiProvisionAckByte(value: string): 0 | 1 | undefined {
  try {
    const [first] = fromBase64(value);
    return first === 0 || first === 1 ? first : undefined;
  } catch {
    return undefined;
  }
}

/** Waits for the device's word on the settings that are written next. */
const subscribeConnectWifiBleAck = (device: Peripheral, serviceUuid: string, notifyUuid: string, timeoutMs = CONNECT_WIFI_ACK_TIMEOUT_MS) =>
  awaitReportedAnswer(device, serviceUuid, notifyUuid, {
    timeoutMs,
    createTimeoutError: () => new SetupFailure('请先配网'),
    read: getWifiProvisionAckByte,
    toFailure: (error) => new SetupFailure('蓝牙监听错误：{{reason}}', error.message),
  });

/** Tells the device the home's Wi-Fi. Resolves once it has taken it; fails at once when the link ends meanwhile. */
export async function writeUtf8JsonAndAwaitConnectWifiAck(
  device: Peripheral,
  channel: BleJsonChannel,
  body: WifiCredentials & { interface: string },
  timeoutMs?: number,
): Promise<void> {
  const { serviceUuid, notifyUuid } = channel;
  if (!notifyUuid) throw new SetupFailure('当前链路无 Notify 特征，无法等设备 WiFi 配网应答，请确认固件通过 Notify 上报结果');
  const wait = subscribeConnectWifiBleAck(device, serviceUuid, notifyUuid, timeoutMs);
  const stopWatching = device.onDisconnect(() => wait.end(new SetupFailure('蓝牙已断开，请重新连接')));
  try {
    await wait.listening;
    await writeUtf8Json(device, channel, body);
    if ((await wait.answer) === 0) throw new SetupFailure('设备配网失败，请检查 WiFi 与密码后重试');
  } finally {
    stopWatching();
    wait.end(new Error('WiFi 配网监听已取消'));
  }
}

/** Reads the networks that the device sees. Never fails: without a list it tells the reason. */
export async function requestGetWifiList(device: Peripheral, { serviceUuid, readWifiUuid }: BleJsonChannel): Promise<BleWifiResult> {
  const read = async (): Promise<BleWifiResult> => {
    if (!readWifiUuid) return withoutWifiList('no_readable_wifi_characteristic');
    try {
      const value = await device.read(serviceUuid, readWifiUuid);
      const result = parseWifiPayloadFromBase64(value);
      if (!result.ok && value.length >= CUT_LENGTH) console.warn('[BleWifi] the device sent its list in one value, which the link cut short');
      return result;
    } catch (error) {
      console.warn('[BleWifi] reading the list failed', describe(error));
      return withoutWifiList(describe(error).message || 'read_failed');
    }
  };
  const result = await read();
  log('list', { ok: result.ok, networks: result.ssids.length, reason: result.reason });
  return result;
}
