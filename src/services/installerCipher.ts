import { cbc } from '@noble/ciphers/aes.js';
import { getSetting } from '@/lib/settings';

/** The form in which installer passwords travel: AES-128-CBC under the build's key and vector, as Base64 text. */
export function encrypt(text: string): string {
  const utf8 = new TextEncoder();
  const cipher = cbc(utf8.encode(getSetting('EXPO_PUBLIC_INSTALLER_KEY')), utf8.encode(getSetting('EXPO_PUBLIC_CIPHER_IV')));
  return btoa(String.fromCharCode(...cipher.encrypt(utf8.encode(text))));
}
