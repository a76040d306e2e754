import { requireSuccess } from '@/services/answers';
import { checkContainerControlPassword, isContainerControlPasswordSet } from '@/services/api/smartHome';
import { MissingKeys } from '@/services/serviceKey';

/** Whether the site has a control password; asked anew before each command that it guards. */
export const readHasControlPassword = async (siteId: string): Promise<boolean> => requireSuccess(await isContainerControlPasswordSet(siteId)) === true;

/** Whether this is the site's control password. Every try has keys of its own. */
export async function checkControlPassword(siteId: string, password: string): Promise<boolean> {
  const { Encryption } = await import('@/services/encryption');
  const encryption = new Encryption(false);
  await encryption.updatePubKey();
  const publicKey = encryption.getPublicKey();
  const ciphertext = encryption.sm2(password);
  if (!publicKey || !ciphertext) throw new MissingKeys();
  return requireSuccess(await checkContainerControlPassword({ containerId: siteId, publicKey, password: `04${ciphertext}` })) === true;
}
