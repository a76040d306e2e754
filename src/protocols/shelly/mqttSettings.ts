import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { normalizePem, type ShellyMqttCredentials } from './mqtt';

/** Under these names the service has told a device's broker account; the first usable one counts. */
const names = {
  server: ['server', 'mqttServer', 'mqtt_server', 'endpoint', 'url', 'broker'],
  host: ['host', 'mqttHost', 'mqtt_host', 'address', 'serverHost', 'server_host', 'brokerHost', 'broker_host'],
  port: ['port', 'mqttPort', 'mqtt_port', 'serverPort', 'server_port', 'brokerPort', 'broker_port'],
  ca: ['ca', 'caCert', 'ca_cert', 'caCertificate', 'ca_certificate'],
  clientCert: ['clientCert', 'client_cert', 'cert', 'certificate', 'tlsCert', 'tls_cert'],
  clientKey: ['clientKey', 'client_key', 'key', 'privateKey', 'private_key', 'tlsKey', 'tls_key'],
  userName: ['userName', 'username', 'user', 'mqttUser', 'mqtt_user', 'login'],
  password: ['password', 'pass', 'mqttPassword', 'mqtt_password'],
  topicPrefix: ['topicPrefix', 'topic_prefix', 'mqttTopicPrefix', 'mqtt_topic_prefix', 'mqttPrefix', 'mqtt_prefix', 'prefix'],
};

const wrappers = ['mqttConfig', 'mqtt_config', 'mqtt', 'config', 'deviceConfig', 'device_config'];

/** What tells a record with an account from one that merely holds such a record. */
const broker = [...names.server, 'host', 'mqttHost', 'mqtt_host', 'address', 'brokerHost', 'broker_host'];

const pickFirst = (record: Loose, keys: string[]): unknown => keys.map((key) => record[key]).find((value) => toText(value) !== '');

/** The record that holds the account: the answer itself, or one that it wraps. */
function pickShellyMqttSource(raw: unknown): Loose {
  const answer = isRecord(raw) ? raw : {};
  const data = isRecord(answer.data) ? answer.data : {};
  const candidates = [...wrappers.map((name) => answer[name]), ...wrappers.map((name) => data[name]), data, answer];
  return candidates.filter(isRecord).find((record) => pickFirst(record, broker) !== undefined) ?? {};
}

/** Host and port of an address such as "mqtts://broker:8883/path"; empty where it names none. */
function parseShellyMqttServer(server: unknown): { host: string; port: string } {
  const address = toText(server)
    .replace(/^[a-z][a-z\d+.-]*:\/\//i, '')
    .replace(/[/?#].*$/s, '')
    .replace(/^\[|\]$/g, '');
  const colon = address.lastIndexOf(':');
  return colon > 0 ? { host: address.slice(0, colon), port: address.slice(colon + 1) } : { host: address, port: '' };
}

/** A device's broker account, however the service told it. Throws the key of a smart-home text when the broker's address is missing. */
export function normalizeShellyMqttConfig(raw: unknown): ShellyMqttCredentials {
  const source = pickShellyMqttSource(raw);
  const pick = (name: keyof typeof names) => pickFirst(source, names[name]);
  const server = parseShellyMqttServer(pick('server'));
  const host = toText(pick('host')) || server.host;
  const port = pick('port') ?? server.port;
  if (!host || !toText(port)) throw new Error('MQTT参数缺少服务器地址');
  const config = {
    host,
    port,
    ca: normalizePem(pick('ca')),
    clientCert: normalizePem(pick('clientCert')),
    clientKey: normalizePem(pick('clientKey')),
    userName: pick('userName'),
    password: pick('password'),
    topicPrefix: pick('topicPrefix'),
  };
  return Object.fromEntries(Object.entries(config).filter(([, value]) => value !== undefined && value !== ''));
}
