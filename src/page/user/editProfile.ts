import { editUser, getUserInfo, type UserEdit } from '@/services/api/account';
import { isRefused, requireSuccess } from '@/services/answers';
import type { Encryption } from '@/services/encryption';
import { cancelled, getAuthToken } from '@/services/request';
import { getApiBaseUrl } from '@/services/serverArea';
import { requireServiceKey } from '@/services/serviceKey';
import type { SessionUser } from '@/stores/auth';
import { mergeAccountProfile } from './profile';

export type ProfileChanges = Partial<Pick<UserEdit, 'name' | 'email' | 'phone' | 'avatar' | 'country' | 'temperature' | 'currency'>>;

/** What the service holds now. After a restart the phone knows the name and the address of the last sign-in only, and would set them again. */
export async function readPresent(user: SessionUser): Promise<SessionUser> {
  const { userId } = user;
  const answer = userId ? await getUserInfo(userId) : {};
  // The way here may have been so long that somebody else has signed in.
  if (getAuthToken() !== user.token) throw cancelled();
  return !userId || isRefused(answer) || !answer.data ? user : mergeAccountProfile(user, userId, answer.data, getApiBaseUrl());
}

/** Sends the whole profile with the changes on top; rejects with the service's words when it refuses. */
export async function editProfile(user: SessionUser, encryption: Encryption, changes: ProfileChanges): Promise<void> {
  const publicKey = await requireServiceKey(encryption);
  const present = await readPresent(user);
  const { email = present.email ?? '', phone = present.phone ?? '' } = changes;
  requireSuccess(
    await editUser({
      userId: user.userId ?? null,
      name: present.name ?? present.username ?? '',
      loginEnable: present.loginEnable || 1,
      publicKey,
      cipher: encryption.encryptLoginParams({ password: '', phone, email }),
      ...changes,
      email,
      phone,
    }),
  );
}
