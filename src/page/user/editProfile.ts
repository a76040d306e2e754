import { editUser, type UserEdit } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';
import type { Encryption } from '@/services/encryption';
import type { SessionUser } from '@/stores/auth';

export type ProfileChanges = Partial<Pick<UserEdit, 'name' | 'email' | 'phone' | 'avatar' | 'country' | 'temperature' | 'currency'>>;

/** The keys of the exchange never arrived; nothing was sent. */
export class MissingKeys extends Error {
  constructor() {
    super('The key exchange has not been answered');
    this.name = 'MissingKeys';
  }
}

/** The service's key of the page's exchange; a lost exchange is made again. */
export async function requireServiceKey(encryption: Encryption): Promise<string> {
  if (!encryption.getPublicKey()) await encryption.updatePubKey().catch(() => {});
  const key = encryption.getPublicKey();
  if (!key) throw new MissingKeys();
  return key;
}

/** Sends the whole profile with the changes on top; rejects with the service's words when it refuses. */
export async function editProfile(user: SessionUser, encryption: Encryption, changes: ProfileChanges): Promise<void> {
  const publicKey = await requireServiceKey(encryption);
  const { email = user.email ?? '', phone = user.phone ?? '' } = changes;
  requireSuccess(
    await editUser({
      userId: user.userId ?? null,
      name: user.name ?? user.username ?? '',
      loginEnable: user.loginEnable || 1,
      publicKey,
      cipher: encryption.encryptLoginParams({ password: '', phone, email }),
      ...changes,
      email,
      phone,
    }),
  );
}
