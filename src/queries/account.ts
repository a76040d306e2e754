import { appendPicture, type PickedPicture } from '@/platform/pictures';
import {
  changePassword,
  deleteAccount as sendAccountDeletion,
  editUser,
  getUserInfo,
  logout,
  registerUser,
  resetPassword as sendPasswordReset,
  sendEmailCode as sendCode,
  setControlPassword as sendControlPassword,
  updateAvatar,
  updateDevicePushToken,
  type UserEdit,
  type UserProfile,
} from '@/services/api/account';
import { upload } from '@/services/api/common';
import { getAnswerText, requireDeletion, requireSuccess, ServiceRefusal } from '@/services/answers';
import type { Encryption } from '@/services/encryption';
import { cancelled, getAuthToken } from '@/services/request';
import { AUTH_TYPE, FILE_VIEW_URL, getApiBaseUrl, getAuthType } from '@/services/serverArea';
import { MissingKeys, requireServiceKey } from '@/services/serviceKey';
import { useAuthStore, type SessionUser } from '@/stores/auth';
import { mergeAccountProfile, type ProfileField, type UserId } from '@/stores/profile';
import { endSession } from '@/stores/session';
import { askAnew } from './changes';
import { command } from './command';
import { withTexts } from './storedUserInfo';

/** The keys of the page that sends; see `useEncryption`. */
type GetEncryption = () => Promise<Encryption>;

export type ProfileChanges = Partial<Pick<UserEdit, ProfileField>>;

function requireUser() {
  const { user } = useAuthStore.getState();
  if (!user.userId) throw new Error('Nobody is signed in');
  return { ...user, userId: user.userId };
}

/** The account as the service knows it now; its home in the app is the session's user. */
export async function readProfile(userId: UserId): Promise<UserProfile> {
  const profile = requireSuccess(await getUserInfo(userId));
  if (!profile) throw new ServiceRefusal();
  return withTexts(profile);
}

/** What the service holds now: another phone may have changed what this one would set again. */
async function readPresent(user: SessionUser & { userId: UserId }): Promise<SessionUser> {
  const profile = await readProfile(user.userId).catch((error: unknown) => {
    if (error instanceof ServiceRefusal) return {};
    throw error;
  });
  // The way here may have been so long that somebody else has signed in.
  if (getAuthToken() !== user.token) throw cancelled();
  return mergeAccountProfile(user, user.userId, profile, getApiBaseUrl());
}

/** Sends the whole profile with the changes on top. */
async function sendProfile(getEncryption: GetEncryption, changes: ProfileChanges, user = requireUser()) {
  const encryption = await getEncryption();
  const publicKey = await requireServiceKey(encryption);
  const present = await readPresent(user);
  const { email = present.email ?? '', phone = present.phone ?? '' } = changes;
  requireSuccess(
    await editUser({
      userId: user.userId,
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

const changeUser = (changes: Partial<SessionUser>) => useAuthStore.getState().setUser((user) => ({ ...user, ...changes }));

export const editProfile = command({
  send: (getEncryption: GetEncryption, changes: ProfileChanges) => sendProfile(getEncryption, changes),
  shows(_result, _getEncryption, { name, ...changes }) {
    changeUser({ ...changes, ...(name && { name, username: name }) });
    // The service answers in these units, whatever was asked.
    if (changes.temperature || changes.currency) void askAnew([]);
  },
});

const toFileAddress = (fileId: string | undefined) => {
  if (!fileId) throw new ServiceRefusal();
  return getApiBaseUrl() + FILE_VIEW_URL + fileId;
};

/** Stores the picture as the user's avatar. */
export const changeAvatar = command({
  async send(getEncryption: GetEncryption, picture: PickedPicture) {
    // Whose picture it is: somebody else may have signed in by the end of the upload.
    const user = requireUser();
    if (getAuthType() === AUTH_TYPE.ENGINEER) {
      const form = new FormData();
      await appendPicture(form, 'file', picture);
      return toFileAddress(requireSuccess(await updateAvatar(user.userId, form))?.avatar);
    }
    const avatar = toFileAddress(requireSuccess(await upload(picture))?.id);
    await sendProfile(getEncryption, { avatar }, user);
    return avatar;
  },
  shows: (avatar) => changeUser({ avatar }),
});

function encryptPassword(encryption: Encryption, password: string): string {
  const encrypted = encryption.encryptPassWord(password);
  if (!encrypted) throw new MissingKeys();
  return encrypted;
}

/** An owner's new password, proved by a code. */
export const changeOwnerPassword = command({
  async send(getEncryption: GetEncryption, email: string, code: string, newPassword: string) {
    const user = requireUser();
    const encryption = await getEncryption();
    const publicKey = await requireServiceKey(encryption);
    const password = encryptPassword(encryption, newPassword);
    const present = await readPresent(user);
    const cipher = encryption.encryptLoginParams({ password, phone: '', email });
    const { name, username, loginEnable } = present;
    requireSuccess(
      await editUser({ userId: user.userId, name: name ?? username ?? '', loginEnable: loginEnable || 1, email, password, publicKey, cipher, code }),
    );
  },
});

/** An installer's new password, proved by the old one. */
export const changeInstallerPassword = command({
  async send(oldPassword: string, newPassword: string) {
    const { encrypt } = await import('@/services/installerCipher');
    requireSuccess(await changePassword({ oldPassword: encrypt(oldPassword), newPassword: encrypt(newPassword) }));
  },
});

export const sendEmailCode = command({ send: async (email: string) => void requireSuccess(await sendCode(email)) });

export const resetPassword = command({
  async send(getEncryption: GetEncryption, email: string, code: string, password: string, confirmation: string) {
    const encryption = await getEncryption();
    const publicKey = await requireServiceKey(encryption);
    const [newPassword, confirmPassword] = [encryptPassword(encryption, password), encryptPassword(encryption, confirmation)];
    requireSuccess(await sendPasswordReset({ newPassword, confirmPassword, publicKey, code, codeType: 0, emailOrPhone: email }));
  },
});

export const register = command({
  async send(getEncryption: GetEncryption, email: string, emailCode: string, password: string) {
    const encryption = await getEncryption();
    await encryption.updatePubKey();
    const publicKey = await requireServiceKey(encryption);
    requireSuccess(await registerUser({ email, emailCode, password: encryptPassword(encryption, password), publicKey }));
  },
});

/** The password that guards commands to a site's devices. */
export const setControlPassword = command({
  async send(getEncryption: GetEncryption, siteId: string, email: string, code: string, password: string) {
    const encryption = await getEncryption();
    const publicKey = await requireServiceKey(encryption);
    const ciphertext = encryption.sm2(password);
    if (!ciphertext) throw new MissingKeys();
    const answer = await sendControlPassword({ publicKey, password: `04${ciphertext}`, containerId: siteId, emailOrPhone: email, code, codeType: 0 });
    if (!requireSuccess(answer)) throw new ServiceRefusal();
  },
});

/** Ends the sign-in at the service, where any answer will do, and then here. */
export const signOut = command({ send: async () => void (await logout()), shows: () => void endSession() });

/** Yields what the service says about it. Nobody is signed in afterwards. */
export const deleteAccount = command({
  async send() {
    const answer = await sendAccountDeletion(requireUser().userId);
    if (answer?.success !== true) requireDeletion(answer);
    return getAnswerText(answer);
  },
  shows: () => void endSession(),
});

type PushTokens = { devicePushToken?: string; expoPushToken?: string };

/** Tells the service where notifications reach this phone. */
export const registerPushTokens = command({
  send: async (deviceId: string, tokens: PushTokens) =>
    void requireSuccess(await updateDevicePushToken({ userId: String(requireUser().userId), deviceId, ...tokens })),
});
