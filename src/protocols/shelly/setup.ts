import type { Peripheral } from '@/platform/bluetooth/types';
import { firstText, readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { getErrorText, toText } from '@/lib/text';
import { setShellyWifiConfig, waitShellyWifiGotIp } from './calls';
import { withDiagnostics, type OnStep } from './diagnostics';
import { whileConnected } from './link';
import { activateShellyMqttMtls, type ActivationOptions, type ShellyMqttCredentials } from './mqtt';
import type { ShellyProbe } from './transport';

/** The serial number by which the service knows the device. */
export const getShellySerial = (deviceInfo: Loose | null | undefined): string => firstText(deviceInfo?.id, deviceInfo?.mac);

export type ShellyWifiNetwork = Loose & { ssid: string; rssi: number };

const UNHEARD = -999;

/** The networks of a device's scan, strongest first, each name once. */
export function normalizeShellyWifiList(results: unknown): ShellyWifiNetwork[] {
  const strongest = new Map<string, ShellyWifiNetwork>();
  const getStrength = ({ rssi }: ShellyWifiNetwork) => rssi || UNHEARD;
  for (const entry of readRecords(results)) {
    const network = { ...entry, ssid: toText(entry.ssid), rssi: toFiniteNumber(entry.rssi, UNHEARD) };
    const known = strongest.get(network.ssid.toLowerCase());
    if (network.ssid && (!known || getStrength(network) > getStrength(known))) strongest.set(network.ssid.toLowerCase(), network);
  }
  return [...strongest.values()].sort((one, other) => getStrength(other) - getStrength(one) || one.ssid.localeCompare(other.ssid));
}

const isOpenNetwork = (networks: ShellyWifiNetwork[], name: string) => networks.some(({ ssid, auth }) => ssid === name && auth === 0);

/** What the user chose for the device, or what is missing. Only a network that the device itself saw open goes without a password. */
export function readWifiChoice(
  { wifiName, wifiPwd }: { wifiName?: unknown; wifiPwd?: unknown },
  networks: ShellyWifiNetwork[],
): { ssid: string; password?: string } | 'noName' | 'noPassword' {
  const ssid = toText(wifiName);
  const password = String(wifiPwd ?? '');
  if (!ssid) return 'noName';
  if (password) return { ssid, password };
  return isOpenNetwork(networks, ssid) ? { ssid } : 'noPassword';
}

/** Puts the device on the home's Wi-Fi and waits until it has an address there; gives the status that tells so. */
export function connectShellyToWifi(
  device: Peripheral,
  probe: ShellyProbe,
  { ssid, password }: { ssid: string; password?: string },
  { onWaiting, onStep }: { onWaiting?: () => void; onStep?: OnStep } = {},
): Promise<Loose> {
  const connect = async (record: OnStep) => {
    const deviceId = toText(probe.deviceInfo?.id) || '--';
    record('开始WiFi.SetConfig', { ssid, passwordProvided: Boolean(password), transport: probe.transport, deviceId });
    try {
      record('WiFi.SetConfig成功', await setShellyWifiConfig(device, probe, ssid, password || undefined));
    } catch (error) {
      // The device took the settings, only its answer was garbled: whether it joins will tell.
      if (!/invalid json/i.test(getErrorText(error))) throw error;
      record('WiFi.SetConfig返回帧异常，继续确认联网状态', getErrorText(error));
    }
    onWaiting?.();
    const status = await waitShellyWifiGotIp(device, probe, { attempts: 15, intervalMs: 2000, onLog: (report) => record('WiFi.GetStatus轮询', report) });
    record('Shelly联网成功', status);
    return status;
  };
  return whileConnected(device, () => withDiagnostics({ label: 'Shelly WiFi', title: 'Shelly WiFi配网失败', onStep }, connect));
}

/** Gives the device its broker account and restarts it. The link ends with the restart. */
export function activateShellyMqtt(
  device: Peripheral,
  probe: ShellyProbe,
  credentials: ShellyMqttCredentials,
  { gatewayCode, onBeforeReboot, onStep }: Pick<ActivationOptions, 'gatewayCode' | 'onBeforeReboot'> & { onStep?: OnStep },
) {
  return withDiagnostics({ label: 'Shelly MQTT', title: 'Shelly MQTT配置失败', onStep }, async (record) => {
    const { host, port, ca, clientCert, clientKey, topicPrefix, topic_prefix } = credentials;
    record('开始Shelly MQTT mTLS激活', {
      host,
      port,
      hasCa: Boolean(toText(ca)),
      hasClientCert: Boolean(toText(clientCert)),
      hasClientKey: Boolean(toText(clientKey)),
      sourceTopicPrefix: firstText(topicPrefix, topic_prefix),
      transport: probe.transport,
      deviceId: toText(probe.deviceInfo?.id) || '--',
    });
    const result = await activateShellyMqttMtls(device, probe, credentials, { gatewayCode, reboot: true, onBeforeReboot });
    const { certificates, mqttConfig, deviceConfig, restartRequired, rebootRequested, rebootResult } = result;
    record('Shelly MQTT mTLS激活完成', {
      certChunks: certificates.totalChunks,
      certDurationMs: certificates.totalDurationMs,
      restartRequired,
      rebootRequested,
      configuredTopicPrefix: mqttConfig.topic_prefix ?? '',
      deviceTopicPrefix: toText(deviceConfig?.topic_prefix),
      mqttConfig,
    });
    record('Shelly.Reboot已下发，设备会断开蓝牙并重启', rebootResult);
    return result;
  });
}
