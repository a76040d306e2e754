import { checkContainerControlPassword } from '@/services/api/smartHome';
import { MissingKeys } from '@/services/serviceKey';

/** Has the service check a site's control password. Every try has keys of its own. */
export async function checkPassword(containerId: string, password: string) {
  const { Encryption } = await import('@/services/encryption');
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  const publicKey = encryption.getPublicKey();
  const ciphertext = encryption.sm2(password);
  if (!publicKey || !ciphertext) throw new MissingKeys();
  return checkContainerControlPassword({ containerId, publicKey, password: `04${ciphertext}` });
}
