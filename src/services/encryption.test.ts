import { createDecipheriv, createHash } from 'node:crypto';
import { beforeEach, expect, it, vi } from 'vitest';
import { getSetting } from '@/lib/settings';
import { getPublicKey, type KeyExchangeAnswer } from './api/account';
import { sm2 } from './ciphers';
import { Encryption, encryptSm4WithStaticKey } from './encryption';
import { encrypt } from './installerCipher';
import type { ApiEnvelope } from './request';

vi.mock('./api/account', () => ({ getPublicKey: vi.fn() }));
// The library's own record is sealed; a copy lets a test choose the key pair.
vi.mock('./ciphers', async (load) => {
  const ciphers = await load<typeof import('./ciphers')>();
  return { ...ciphers, sm2: { ...ciphers.sm2 } };
});

const SESSION_KEY = 'sessionKey123456';
const service = sm2.generateKeyPairHex();

const exchange = (appKey: string, sessionKey = SESSION_KEY): ApiEnvelope<KeyExchangeAnswer> => ({
  code: '200',
  data: { symmetricKey: `04${sm2.doEncrypt(sessionKey, appKey, 0)}`.toUpperCase(), publicKey: service.publicKey },
});

/** Decrypts with OpenSSL, so that a fault of the app's own ciphers can't hide on both sides. */
function decrypt(cipher: 'sm4-cbc' | 'aes-128-cbc', text: string, key: string) {
  const decipher = createDecipheriv(cipher, key, getSetting('EXPO_PUBLIC_CIPHER_IV'));
  return decipher.update(text, 'base64', 'utf8') + decipher.final('utf8');
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.mocked(getPublicKey).mockImplementation(async ({ publicKey }) => exchange(publicKey));
});

it('exchanges keys and encrypts what only the service can read', async () => {
  const encryption = new Encryption(false);
  expect(encryption.encryptPassWord('x')).toBeNull();
  expect(encryption.sm2('x')).toBe('');
  await encryption.updatePubKey();

  expect(decrypt('sm4-cbc', encryption.encryptPassWord('pässword 16 byte')!, SESSION_KEY)).toBe('pässword 16 byte');
  const summary = encryption.encryptLoginParams({ password: 'p', phone: '', email: 'a@b.cd' });
  expect(summary.slice(0, 2)).toBe('04');
  expect(sm2.doDecrypt(summary.slice(2), service.privateKey, 0)).toBe(createHash('sm3').update('password:p,phone:,email:a@b.cd').digest('hex'));
  expect(encryption.decryptionFunc(sm2.doEncrypt('ABCDEF', encryption.pubKey, 0))).toBe('ABCDEF');
});

/** The example of GB/T 32918.5, in the order C1, C2, C3. Its C1 happens to begin with 04 without the mark. */
const published = {
  privateKey: '3945208f7b2144b13f36e38ac6d39f95889393692860b51a42fb81ef4df7c5b8',
  publicKey: '0409f9df311e5421a150dd7d161e4bc5c672179fad1833fc076bb08ff356f35020ccea490ce26775a52dc6ea718cc1aa600aed05fbf35e084a6632f6072da9ad13',
  ciphertext:
    '04ebfc718e8d1798620432268e77feb6415e2ede0e073c0f4f640ecd2e149a73e858f9d81e5430a57b36daab8f950a3c64e6ee6a63094d99283aff767e124df0' +
    '21886ca989ca9c7d58087307ca93092d651efa' +
    '59983c18f809e262923c53aec295d30383b54e39d609d160afcb1908d0bd8766',
};

it.each([
  ['without the mark', published.ciphertext],
  ['with it', `04${published.ciphertext}`],
])('reads the published SM2 example %s', async (_name, ciphertext) => {
  vi.spyOn(sm2, 'generateKeyPairHex').mockReturnValueOnce(published);
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  expect(encryption.decryptionFunc(ciphertext)).toBe('encryption standard');
});

it('keeps the newest keys when exchanges overtake each other', async () => {
  const waiting: (() => void)[] = [];
  vi.mocked(getPublicKey).mockImplementation(
    ({ publicKey }) => new Promise((resolve) => waiting.push(() => resolve(exchange(publicKey, publicKey.slice(-16))))),
  );
  const encryption = new Encryption();
  const second = encryption.updatePubKey();
  waiting[1]!();
  await second;
  const encrypted = encryption.encryptPassWord('x');
  waiting[0]!();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(encryption.encryptPassWord('x')).toBe(encrypted);
});

it('leaves the keys as they were when the service refuses', async () => {
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  vi.mocked(getPublicKey).mockResolvedValue({ code: '500' });
  await encryption.updatePubKey();
  expect(encryption.getPublicKey()).toBe(service.publicKey);
});

it('uses the build’s keys for cameras and installers', () => {
  expect(decrypt('sm4-cbc', encryptSm4WithStaticKey('camera'), getSetting('EXPO_PUBLIC_CAMERA_BINDING_KEY'))).toBe('camera');
  const encrypted = encrypt('sixteen letters!');
  expect(encrypted).toHaveLength(44);
  expect(decrypt('aes-128-cbc', encrypted, getSetting('EXPO_PUBLIC_INSTALLER_KEY'))).toBe('sixteen letters!');
  expect(encrypt('')).toHaveLength(24);
});
