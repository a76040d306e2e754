import { createDecipheriv } from 'node:crypto';
import { beforeEach, expect, it, vi } from 'vitest';
import { getSetting } from '@/lib/settings';
import { getPublicKey, type KeyExchangeAnswer } from './api/account';
import { sm2, sm3, sm4 } from './ciphers';
import { Encryption, encryptSm4WithStaticKey } from './encryption';
import { encrypt } from './installerCipher';
import type { ApiEnvelope } from './request';

vi.mock('./api/account', () => ({ getPublicKey: vi.fn() }));

const SESSION_KEY = 'sessionKey123456';
const service = sm2.generateKeyPairHex();

const exchange = (appKey: string, sessionKey = SESSION_KEY): ApiEnvelope<KeyExchangeAnswer> => ({
  code: '200',
  data: { symmetricKey: `04${sm2.doEncrypt(sessionKey, appKey, 0)}`.toUpperCase(), publicKey: service.publicKey },
});

const decryptSm4 = (text: string, key: string) =>
  sm4.decrypt(Buffer.from(text, 'base64'), Buffer.from(key), { mode: 'cbc', iv: Buffer.from(getSetting('EXPO_PUBLIC_CIPHER_IV')), output: 'string' });

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.mocked(getPublicKey).mockImplementation(async ({ publicKey }) => exchange(publicKey));
});

it('exchanges keys and encrypts what only the service can read', async () => {
  const encryption = new Encryption(false);
  expect(encryption.encryptPassWord('x')).toBeNull();
  expect(encryption.sm2('x')).toBe('');
  await encryption.updatePubKey();

  expect(decryptSm4(encryption.encryptPassWord('pässword 16 byte')!, SESSION_KEY)).toBe('pässword 16 byte');
  const summary = encryption.encryptLoginParams({ password: 'p', phone: '', email: 'a@b.cd' });
  expect(summary.slice(0, 2)).toBe('04');
  expect(sm2.doDecrypt(summary.slice(2), service.privateKey, 0)).toBe(sm3('password:p,phone:,email:a@b.cd'));
  expect(encryption.decryptionFunc(sm2.doEncrypt('ABCDEF', encryption.pubKey, 0))).toBe('ABCDEF');
});

it('reads a ciphertext that begins with 04 by itself', async () => {
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  let unmarked = '';
  while (!unmarked.startsWith('04')) unmarked = sm2.doEncrypt('code', encryption.pubKey, 0);
  expect(encryption.decryptionFunc(unmarked)).toBe('code');
}, 60_000);

it('keeps the newest keys when exchanges overtake each other', async () => {
  const waiting: (() => void)[] = [];
  vi.mocked(getPublicKey).mockImplementation(
    ({ publicKey }) => new Promise((resolve) => waiting.push(() => resolve(exchange(publicKey, `key${waiting.length}`.padEnd(16, '-'))))),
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
  expect(decryptSm4(encryptSm4WithStaticKey('camera'), getSetting('EXPO_PUBLIC_CAMERA_BINDING_KEY'))).toBe('camera');
  const decipher = createDecipheriv('aes-128-cbc', getSetting('EXPO_PUBLIC_INSTALLER_KEY'), getSetting('EXPO_PUBLIC_CIPHER_IV'));
  const encrypted = encrypt('sixteen letters!');
  expect(encrypted).toHaveLength(44);
  expect(Buffer.concat([decipher.update(encrypted, 'base64'), decipher.final()]).toString()).toBe('sixteen letters!');
  expect(encrypt('')).toHaveLength(24);
});
