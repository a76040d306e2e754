import type { Encryption } from './encryption';

/** The keys of the exchange never arrived; nothing was sent. */
export class MissingKeys extends Error {
  constructor() {
    super('The key exchange has not been answered');
    this.name = 'MissingKeys';
  }
}

/** The service's key of a page's exchange; a lost exchange is made again, so that no page is blocked for good. */
export async function requireServiceKey(encryption: Encryption): Promise<string> {
  if (!encryption.getPublicKey()) await encryption.updatePubKey().catch(() => {});
  const key = encryption.getPublicKey();
  if (!key) throw new MissingKeys();
  return key;
}
