import { randomUUID } from 'node:crypto';

/** A device's account at the message broker, as the service hands it out. */
type BrokerAccount = ReturnType<typeof createAccount>;

/** What a device shows the broker when it connects. */
export type BrokerLogin = { server: string; user: string | null; pass: string | null; topicPrefix: string; ca: string; cert: string; key: string };

const makePem = (kind: string, owner: string) =>
  `-----BEGIN ${kind}-----\n${Buffer.from(`sample ${kind.toLowerCase()} of ${owner} `.repeat(16))
    .toString('base64')
    .replace(/(.{64})/g, '$1\n')}\n-----END ${kind}-----\n`;

const createAccount = (code: string) => ({
  host: 'mqtt.example.com',
  port: 8883,
  userName: code,
  password: randomUUID(),
  topicPrefix: code,
  ca: makePem('CERTIFICATE', 'the broker'),
  clientCert: makePem('CERTIFICATE', code),
  clientKey: makePem('PRIVATE KEY', code),
});

/** The service's ears: the accounts of devices that report by themselves, and which of them it hears. */
export function createGateways() {
  const accounts = new Map<string, BrokerAccount>();
  const heard = new Map<string, boolean>();
  return {
    /** A new account each time; the one before ends. */
    register(code: string): BrokerAccount {
      const account = createAccount(code);
      accounts.set(code, account);
      heard.set(code, false);
      return account;
    },
    /** Undefined for a device of which nothing is known. */
    isHeard: (code: string) => heard.get(code),
    /** A device knocks at the broker, which lets in only who shows everything that the service gave it. */
    connect(code: string, login: BrokerLogin) {
      const account = accounts.get(code);
      const isKnown =
        account !== undefined &&
        login.server === `${account.host}:${account.port}` &&
        login.user === account.userName &&
        login.pass === account.password &&
        login.topicPrefix === `shelly/${code}` &&
        login.ca === account.ca &&
        login.cert === account.clientCert &&
        login.key === account.clientKey;
      if (isKnown) heard.set(code, true);
    },
    lose: (code: string) => void heard.set(code, false),
    /** A new device that needs no account. Returns what it does once it has reached the service over the home's Wi-Fi. */
    introduce(serial: string): () => void {
      heard.set(serial, false);
      return () => void heard.set(serial, true);
    },
  };
}

export type Gateways = ReturnType<typeof createGateways>;
