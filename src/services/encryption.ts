import { getSetting } from '@/lib/settings';
import { getPublicKey as exchangePublicKey } from './api/account';
import { sm2, sm3, sm4 } from './ciphers';

/** Ciphertexts hold the point, the text and the check value in this order. */
const C1C2C3 = 0;

const utf8 = new TextEncoder();

function bytesToBase64(bytes: Uint8Array): string {
  return btoa(String.fromCharCode(...bytes));
}

/** SM4 in CBC mode under a 16-character key and the build's vector, as Base64 text. */
function encryptSm4(text: string, key: string): string {
  const options = { mode: 'cbc', iv: utf8.encode(getSetting('EXPO_PUBLIC_CIPHER_IV')), output: 'array' } as const;
  return bytesToBase64(sm4.encrypt(utf8.encode(text), utf8.encode(key), options));
}

/** The form in which a camera's password goes to the service when the camera is bound to a site. */
export function encryptSm4WithStaticKey(text: string): string {
  return encryptSm4(text, getSetting('EXPO_PUBLIC_CAMERA_BINDING_KEY'));
}

/**
 * The leading "04" is optional, and one unmarked ciphertext in 256 begins with 04 by itself:
 * when the shortened text does not decrypt, the whole one may.
 */
function decryptSm2(ciphertext: string, privateKey = ''): string | null {
  const candidates = ciphertext.startsWith('04') ? [ciphertext.slice(2), ciphertext] : [ciphertext];
  for (const candidate of candidates) {
    try {
      const text = sm2.doDecrypt(candidate, privateKey, C1C2C3, { output: 'string' });
      if (text) return text;
    } catch {
      // Not a ciphertext for this key.
    }
  }
  console.error('sm2解密失败，重新获取...');
  return null;
}

/** A key pair of the app's own, for a single answer that is encrypted to it; nothing is exchanged. */
export function createKeyPair() {
  let pair = sm2.generateKeyPairHex();
  return {
    get pubKey() {
      return pair.publicKey;
    },
    updatePubKey() {
      pair = sm2.generateKeyPairHex();
    },
    decryptionFunc: (ciphertext: string) => decryptSm2(ciphertext, pair.privateKey),
  };
}

/**
 * The keys of one screen or flow. They are exchanged with the service and dropped with their owner.
 */
export class Encryption {
  private keyPair: { publicKey: string; privateKey: string } | null = null;
  private sessionKey: string | null = null;
  private serviceKey: string | null = null;
  private exchanges = 0;

  constructor(exchangeAtOnce = true) {
    if (exchangeAtOnce) this.updatePubKey().catch(() => {});
  }

  /** The public half of the current key pair. */
  get pubKey(): string {
    return this.keyPair?.publicKey ?? '';
  }

  /** Makes a new key pair and exchanges it; only the newest exchange takes effect. */
  async updatePubKey(): Promise<void> {
    const number = ++this.exchanges;
    const keyPair = sm2.generateKeyPairHex();
    this.keyPair = keyPair;
    const { code, data } = await exchangePublicKey({ publicKey: keyPair.publicKey });
    if (code !== '200' || number !== this.exchanges) return;
    if (!data?.symmetricKey) throw new Error('The key exchange was answered without a key');
    this.sessionKey = decryptSm2(data.symmetricKey.toLowerCase(), keyPair.privateKey);
    this.serviceKey = data.publicKey ?? null;
  }

  /** The service's own key; requests with encrypted fields send it along. */
  getPublicKey(): string | null {
    return this.serviceKey;
  }

  encryptPassWord(text: string): string | null {
    return this.sessionKey ? encryptSm4(text, this.sessionKey) : null;
  }

  /** A digest of the account fields, encrypted to the service. */
  encryptLoginParams({ password, phone, email }: { password: string; phone: string; email: string }): string {
    return `04${this.sm2(sm3(`password:${password},phone:${phone},email:${email}`))}`;
  }

  /** Encrypts to the service's key; callers put "04" in front. Empty without a key. */
  sm2(text: string): string {
    if (!this.serviceKey) return '';
    try {
      return sm2.doEncrypt(text, this.serviceKey, C1C2C3);
    } catch {
      return '';
    }
  }

  /** Decrypts what the service encrypted to this context's key. */
  decryptionFunc(ciphertext: string): string | null {
    return decryptSm2(ciphertext, this.keyPair?.privateKey);
  }
}
