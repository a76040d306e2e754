import type { Peripheral } from '@/platform/bluetooth/types';
import { isRecord, type Loose } from '@/lib/read';
import { getErrorText, toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import { ShellyLinkLostError } from './link';
import { log, warn } from './log';
import {
  buildShellyGetComponentsRequest,
  buildShellyGetDeviceInfoRequest,
  buildShellyMqttGetConfigRequest,
  buildShellyMqttSetConfigRequest,
  buildShellyPemUploadRequest,
  buildShellyRebootRequest,
  buildShellyWifiGetStatusRequest,
  buildShellyWifiScanRequest,
  buildShellyWifiSetConfigRequest,
  type ShellyPemMethod,
  type ShellyRpcRequest,
} from './rpc';
import { callShellyRpc, type ShellyProbe } from './transport';

/** The device's answers are its own records; one that is none reads as a record without fields. */
async function ask(device: Peripheral, probe: ShellyProbe, request: ShellyRpcRequest, timeoutMs: number): Promise<Loose> {
  const result = await callShellyRpc(device, probe, request, { timeoutMs });
  return isRecord(result) ? result : {};
}

export const getShellyDeviceInfo = (device: Peripheral, probe: ShellyProbe) => ask(device, probe, buildShellyGetDeviceInfoRequest(), 10_000);

export const getShellyComponents = (device: Peripheral, probe: ShellyProbe) =>
  ask(device, probe, buildShellyGetComponentsRequest({ include: ['status', 'config'] }), 15_000);

export const getShellyWifiStatus = (device: Peripheral, probe: ShellyProbe) => ask(device, probe, buildShellyWifiGetStatusRequest(), 10_000);

export const scanShellyWifi = (device: Peripheral, probe: ShellyProbe) => ask(device, probe, buildShellyWifiScanRequest(), 15_000);

/** Without a password the device joins an open network. */
export const setShellyWifiConfig = (device: Peripheral, probe: ShellyProbe, ssid: string, password?: string) =>
  ask(device, probe, buildShellyWifiSetConfigRequest({ ssid, password }), 15_000);

export const setShellyMqttConfig = (device: Peripheral, probe: ShellyProbe, config: Loose) =>
  ask(device, probe, buildShellyMqttSetConfigRequest({ config }), 30_000);

export const getShellyMqttDeviceConfig = (device: Peripheral, probe: ShellyProbe) => ask(device, probe, buildShellyMqttGetConfigRequest(), 15_000);

/** One slice of a certificate or key; `append` false starts the file anew. */
export const uploadShellyPemSlice = (device: Peripheral, probe: ShellyProbe, slice: { method: ShellyPemMethod; data: string; append: boolean }) =>
  ask(device, probe, buildShellyPemUploadRequest(slice), 45_000);

export const rebootShellyDevice = (device: Peripheral, probe: ShellyProbe) => ask(device, probe, buildShellyRebootRequest(), 15_000);

/** Whether a Wi-Fi status tells of a working connection. */
export function isShellyWifiOnline(status: Loose | null | undefined): boolean {
  const address = toText(status?.sta_ip);
  return toText(status?.status).toLowerCase() === 'got ip' && address !== '' && address !== '0.0.0.0';
}

type WifiReport = { attempt: number; maxAttempts: number } & (
  { type: 'wifi-status'; status: unknown; ssid: unknown; staIp: unknown; raw: Loose } | { type: 'wifi-status-error'; message: string }
);

type WifiWaitOptions = { timeoutMs?: number; intervalMs?: number; attempts?: number; onLog?: (report: WifiReport) => void };

/** The device got no address on the Wi-Fi in time. */
class ShellyWifiTimeoutError extends Error {
  constructor(
    attempts: number,
    readonly lastStatus: Loose | null,
    readonly lastError: string,
  ) {
    const parts = [
      `Shelly WiFi connection timeout after ${attempts} attempts`,
      `lastStatus=${String(lastStatus?.status ?? 'unknown')}`,
      `lastIp=${String(lastStatus?.sta_ip ?? '--')}`,
      ...(lastError ? [`lastError=${lastError}`] : []),
    ];
    super(parts.join('; '));
    this.name = 'ShellyWifiTimeoutError';
  }
}

/** Asks until the device has an address on its Wi-Fi; gives the status that tells so. */
export async function waitShellyWifiGotIp(
  device: Peripheral,
  probe: ShellyProbe,
  { timeoutMs = 90_000, intervalMs = 2000, attempts = Math.max(1, Math.ceil(timeoutMs / intervalMs)), onLog }: WifiWaitOptions = {},
): Promise<Loose> {
  const startedAt = Date.now();
  let lastStatus: Loose | null = null;
  let lastError = '';
  for (let attempt = 1; attempt <= attempts; attempt++) {
    const report = { attempt, maxAttempts: attempts };
    try {
      const raw = await getShellyWifiStatus(device, probe);
      lastStatus = raw;
      lastError = '';
      log('WiFi.GetStatus', { ...report, status: raw.status });
      onLog?.({ type: 'wifi-status', ...report, status: raw.status ?? 'unknown', ssid: raw.ssid ?? '', staIp: raw.sta_ip ?? '', raw });
      if (isShellyWifiOnline(raw)) return raw;
    } catch (error) {
      // Without the link no later read can do better.
      if (error instanceof ShellyLinkLostError) throw error;
      lastError = getErrorText(error);
      warn('WiFi.GetStatus failed', error, report);
      onLog?.({ type: 'wifi-status-error', ...report, message: lastError });
    }
    if (attempt < attempts && Date.now() - startedAt < timeoutMs) await wait(intervalMs);
  }
  throw new ShellyWifiTimeoutError(attempts, lastStatus, lastError);
}
