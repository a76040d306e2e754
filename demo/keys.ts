import { createDecipheriv, randomBytes } from 'node:crypto';
import { sm2, sm3, sm4 } from 'sm-crypto-v2';
import { Refusal } from './call';

/** Point, text and check value, in the order of the app's ciphertexts. */
const C1C2C3 = 0;
const EXCHANGES_KEPT = 1000;

const unreadable = () => new Refusal('400', ['The encrypted fields can not be read. Please try again', '加密信息无法识别，请重试']);

export type CipherSettings = { vector: string; installerKey: string; cameraKey: string };

/** The service's half of the key exchange and of every cipher that the app uses. */
export function createKeys({ vector, installerKey, cameraKey }: CipherSettings) {
  /** Private and session keys, by the public key that the app sends back. */
  const exchanges = new Map<string, { privateKey: string; sessionKey: string }>();

  const attempt = (decrypt: () => string): string => {
    try {
      return decrypt();
    } catch {
      throw unreadable();
    }
  };

  const findExchange = (publicKey: string) => {
    const exchange = exchanges.get(publicKey);
    if (!exchange) throw unreadable();
    return exchange;
  };

  function decryptSm4(base64: string, key: string): string {
    return attempt(() => {
      const utf8 = new TextEncoder();
      const options = { mode: 'cbc', iv: utf8.encode(vector), output: 'array' } as const;
      return Buffer.from(sm4.decrypt(Buffer.from(base64, 'base64'), utf8.encode(key), options)).toString('utf8');
    });
  }

  function decryptSm2(ciphertext: string, publicKey: string): string {
    const { privateKey } = findExchange(publicKey);
    return attempt(() => {
      const text = sm2.doDecrypt(ciphertext.replace(/^04/, ''), privateKey, C1C2C3, { output: 'string' });
      if (!text) throw unreadable();
      return text;
    });
  }

  return {
    exchange(appKey: string) {
      if (!/^04[0-9a-f]{128}$/i.test(appKey)) throw unreadable();
      const own = sm2.generateKeyPairHex();
      const sessionKey = randomBytes(8).toString('hex');
      exchanges.set(own.publicKey, { privateKey: own.privateKey, sessionKey });
      if (exchanges.size > EXCHANGES_KEPT) exchanges.delete(exchanges.keys().next().value!);
      return { symmetricKey: this.encryptTo(appKey, sessionKey), publicKey: own.publicKey };
    },

    encryptTo: (appKey: string, text: string) => `04${sm2.doEncrypt(text, appKey, C1C2C3)}`,

    /** A password under the session key of the exchange that gave out `publicKey`. */
    decryptPassword: (encrypted: string, publicKey: string) => decryptSm4(encrypted, findExchange(publicKey).sessionKey),

    decryptSecret: decryptSm2,

    /** Whether the summary was made of exactly these account fields. */
    isSummaryOf(summary: string, publicKey: string, { password = '', phone = '', email = '' }) {
      return decryptSm2(summary, publicKey) === sm3(`password:${password},phone:${phone},email:${email}`);
    },

    decryptCameraPassword: (encrypted: string) => decryptSm4(encrypted, cameraKey),

    decryptInstallerPassword: (encrypted: string) =>
      attempt(() => {
        const decipher = createDecipheriv('aes-128-cbc', installerKey, vector);
        return decipher.update(encrypted, 'base64', 'utf8') + decipher.final('utf8');
      }),
  };
}

export type Keys = ReturnType<typeof createKeys>;
