import { isRecord } from './read';

/** What devices and the service call passwords and private keys, in any letter case. */
const secretNames = new Set([
  ...['pass', 'passwd', 'password', 'wifi_password', 'mqttpassword', 'mqtt_password'],
  ...['key', 'clientkey', 'client_key', 'privatekey', 'private_key', 'tlskey', 'tls_key'],
]);

const isSecret = (name: string) => secretNames.has(name.toLowerCase());

/** A copy for logs, messages and records: no member at any depth holds a password or a private key. */
export function withoutSecrets<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(withoutSecrets) as Value;
  if (!isRecord(value)) return value;
  const shown = Object.entries(value).filter(([name]) => !isSecret(name));
  return Object.fromEntries(shown.map(([name, inner]) => [name, withoutSecrets(inner)])) as Value;
}

function findSecrets(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(findSecrets);
  if (!isRecord(value)) return [];
  return Object.entries(value).flatMap(([name, inner]) => (isSecret(name) && typeof inner === 'string' ? [inner] : findSecrets(inner)));
}

/** A device's words about a request, without the passwords and keys of the request that it may quote. */
export function hideSecretsOf(request: unknown, text: string): string {
  // A text that ends with the quote may have lost the blanks there.
  const secrets = findSecrets(request)
    .map((secret) => secret.trim())
    .filter(Boolean);
  const quoted = secrets.flatMap((secret) => [secret, JSON.stringify(secret).slice(1, -1)]);
  return quoted.reduce((shown, secret) => shown.replaceAll(secret, '***'), text);
}
