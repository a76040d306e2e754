import type { Peripheral } from '@/platform/bluetooth/types';
import { firstText, type Loose } from '@/lib/read';
import { withoutSecrets } from '@/lib/secrets';
import { getErrorText, toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import { getShellyDeviceInfo, getShellyMqttDeviceConfig, rebootShellyDevice, setShellyMqttConfig, uploadShellyPemSlice } from './calls';
import { ShellyLinkLostError } from './link';
import { log, warn } from './log';
import type { ShellyPemMethod } from './rpc';
import type { ShellyProbe } from './transport';

/** How the service tells a device's broker account; several spellings are known. */
export type ShellyMqttCredentials = {
  host?: unknown;
  port?: unknown;
  ca?: unknown;
  clientCert?: unknown;
  clientKey?: unknown;
  userName?: unknown;
  username?: unknown;
  user?: unknown;
  password?: unknown;
  pass?: unknown;
  topicPrefix?: unknown;
  topic_prefix?: unknown;
};

/** A PEM text with plain line ends and one at its end, however its line breaks arrived; an empty one stays empty. */
export function normalizePem(value: unknown): string {
  const text = String(value ?? '')
    .replaceAll('\\r\\n', '\n')
    .replaceAll('\\n', '\n')
    .replace(/\r\n?/g, '\n')
    .trim();
  return text && `${text}\n`;
}

/** The prefix under "shelly/"; empty when there is neither a prefix nor a fallback. */
export function normalizeShellyTopicPrefix(prefix: unknown, fallback?: unknown): string {
  const text = firstText(prefix, fallback).replace(/^\/+|\/+$/g, '');
  return !text || text.startsWith('shelly/') ? text : `shelly/${text}`;
}

function normalizeShellyMqttCredentials(credentials: ShellyMqttCredentials) {
  const { host, port, ca, clientCert, clientKey, userName, username, user, password, pass, topicPrefix, topic_prefix } = credentials;
  const normalized = {
    host: toText(host),
    port: Number(toText(port)),
    ca: normalizePem(ca),
    clientCert: normalizePem(clientCert),
    clientKey: normalizePem(clientKey),
    userName: firstText(userName, username, user),
    password: firstText(password, pass),
    topicPrefix: firstText(topicPrefix, topic_prefix),
  };
  if (!normalized.host || !Number.isFinite(normalized.port) || normalized.port <= 0) throw new Error('Shelly MQTT credentials missing valid host/port');
  if (!normalized.ca || !normalized.clientCert || !normalized.clientKey) throw new Error('Shelly MQTT credentials missing mTLS certificates');
  return normalized;
}

/** What the device is told of its broker. It holds the password. */
export function buildShellyMtlsMqttConfig(credentials: ShellyMqttCredentials) {
  const { host, port, userName, password, topicPrefix } = normalizeShellyMqttCredentials(credentials);
  const prefix = normalizeShellyTopicPrefix(topicPrefix);
  return {
    enable: true,
    server: `${host}:${port}`,
    user: userName || null,
    pass: password || null,
    enable_rpc: true,
    enable_control: true,
    status_ntf: true,
    ssl_ca: 'user_ca.pem',
    use_client_cert: true,
    ...(prefix && { topic_prefix: prefix }),
  };
}

type UploadSettings = { chunkSize?: number; chunkDelayMs?: number };

/** Sends one file in slices that fit into a single write each; the device tells after each how much it holds. */
export async function uploadShellyPem(
  device: Peripheral,
  probe: ShellyProbe,
  method: ShellyPemMethod,
  label: string,
  pem: unknown,
  { chunkSize = 400, chunkDelayMs = 100 }: UploadSettings = {},
) {
  if (!Number.isInteger(chunkSize) || chunkSize < 1) throw new RangeError('The size of a slice must be a whole number above 0');
  const startedAt = Date.now();
  const text = normalizePem(pem);
  const chunks = Math.ceil(text.length / chunkSize);
  log('upload PEM start', { method, label, expectedLen: text.length, chunks, chunkSize, chunkDelayMs });
  let deviceLen = 0;
  for (let chunk = 1; chunk <= chunks; chunk++) {
    const append = chunk > 1;
    const expected = Math.min(chunk * chunkSize, text.length);
    const { len } = await uploadShellyPemSlice(device, probe, { method, data: text.slice((chunk - 1) * chunkSize, expected), append });
    if (typeof len !== 'number') throw new Error(`${label}: Shelly response missing result.len`);
    if (len !== expected) throw new Error(`${label}: Shelly len=${len}, expected accumulated len=${expected}`);
    deviceLen = len;
    log('upload PEM chunk success', { label, chunk, chunks, append, deviceLen });
    if (chunk < chunks && chunkDelayMs > 0) await wait(chunkDelayMs);
  }
  const summary = { label, expectedLen: text.length, deviceLen, chunks, chunkSize, chunkDelayMs, durationMs: Date.now() - startedAt };
  log('upload PEM success', summary);
  return summary;
}

export async function uploadShellyMqttCertificates(
  device: Peripheral,
  probe: ShellyProbe,
  credentials: ShellyMqttCredentials,
  { chunkSize = 400, chunkDelayMs = 100 }: UploadSettings = {},
) {
  const { ca, clientCert, clientKey } = normalizeShellyMqttCredentials(credentials);
  const uploadSettings = { chunkSize, chunkDelayMs };
  const startedAt = Date.now();
  const checks = [
    await uploadShellyPem(device, probe, 'Shelly.PutUserCA', 'User CA', ca, uploadSettings),
    await uploadShellyPem(device, probe, 'Shelly.PutTLSClientCert', 'TLS Client Cert', clientCert, uploadSettings),
    await uploadShellyPem(device, probe, 'Shelly.PutTLSClientKey', 'TLS Client Key', clientKey, uploadSettings),
  ];
  const totalChunks = checks.reduce((total, { chunks }) => total + chunks, 0);
  const summary = { checks, totalDurationMs: Date.now() - startedAt, totalChunks, uploadSettings };
  log('upload MQTT certificates success', summary);
  return summary;
}

/** After a lost link another device with the same name may have been connected: it must not get this one's private key. */
async function requireDevice(device: Peripheral, probe: ShellyProbe, gatewayCode: string) {
  const { id, mac } = await getShellyDeviceInfo(device, probe);
  const wanted = toText(gatewayCode).toLowerCase();
  const isWanted = wanted !== '' && [id, mac].some((code) => toText(code).toLowerCase() === wanted);
  if (!isWanted) throw new Error(`Shelly device mismatch: the MQTT credentials belong to ${wanted || '--'}, connected is ${firstText(id, mac) || '--'}`);
}

/** What the device uses now; null when it doesn't tell. A device that reports another prefix would never be heard. */
async function readBack(device: Peripheral, probe: ShellyProbe, topicPrefix: string | undefined): Promise<Loose | null> {
  let deviceConfig: Loose;
  try {
    deviceConfig = await getShellyMqttDeviceConfig(device, probe);
  } catch (error) {
    if (error instanceof ShellyLinkLostError) throw error;
    warn('MQTT.GetConfig after SetConfig failed', error);
    return null;
  }
  if (topicPrefix && deviceConfig.topic_prefix !== topicPrefix)
    throw new Error(`Shelly MQTT topic_prefix mismatch: expected ${topicPrefix}, received ${toText(deviceConfig.topic_prefix) || '--'}`);
  return deviceConfig;
}

export type ActivationOptions = UploadSettings & {
  /** The device for which the service made the credentials. */
  gatewayCode: string;
  reboot?: boolean;
  /** The link is about to end: the device answers its restart seldom, if at all. */
  onBeforeReboot?: () => void;
};

/** Gives the device its broker account: certificates, settings and, on request, the restart that puts them to use. */
export async function activateShellyMqttMtls(
  device: Peripheral,
  probe: ShellyProbe,
  credentials: ShellyMqttCredentials,
  { gatewayCode, reboot, onBeforeReboot, ...uploadSettings }: ActivationOptions,
) {
  const mqttConfig = buildShellyMtlsMqttConfig(credentials);
  await requireDevice(device, probe, gatewayCode);
  const certificates = await uploadShellyMqttCertificates(device, probe, credentials, uploadSettings);
  const setConfigResult = await setShellyMqttConfig(device, probe, mqttConfig);
  const deviceConfig = await readBack(device, probe, mqttConfig.topic_prefix);
  let rebootResult: Loose | null = null;
  if (reboot === true) {
    onBeforeReboot?.();
    rebootResult = await rebootShellyDevice(device, probe).catch((error: unknown) => {
      warn('Shelly.Reboot returned no stable response', error);
      return { warning: getErrorText(error) };
    });
  }
  // Wizards keep this result in their records and logs.
  return withoutSecrets({
    certificates,
    mqttConfig,
    setConfigResult,
    deviceConfig,
    restartRequired: Boolean(setConfigResult.restart_required),
    rebootRequested: reboot === true,
    rebootResult,
  });
}
