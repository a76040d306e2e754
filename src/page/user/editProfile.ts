import { editUser, type UserEdit } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';
import type { Encryption } from '@/services/encryption';
import { cancelled, getAuthToken } from '@/services/request';
import { requireServiceKey } from '@/services/serviceKey';
import type { SessionUser } from '@/stores/auth';

export type ProfileChanges = Partial<Pick<UserEdit, 'name' | 'email' | 'phone' | 'avatar' | 'country' | 'temperature' | 'currency'>>;

/** Sends the whole profile with the changes on top; rejects with the service's words when it refuses. */
export async function editProfile(user: SessionUser, encryption: Encryption, changes: ProfileChanges): Promise<void> {
  const publicKey = await requireServiceKey(encryption);
  // The way here may have been so long that somebody else has signed in.
  if (getAuthToken() !== user.token) throw cancelled();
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
