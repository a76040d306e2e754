import { appendPicture, type PickedPicture } from '@/platform/pictures';
import { updateAvatar } from '@/services/api/account';
import { upload } from '@/services/api/common';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import type { Encryption } from '@/services/encryption';
import { AUTH_TYPE, FILE_VIEW_URL, getApiBaseUrl, type AuthType } from '@/services/serverArea';
import type { SessionUser } from '@/stores/auth';
import { editProfile } from '../editProfile';

const toAddress = (fileId: string | undefined) => {
  if (!fileId) throw new ServiceRefusal();
  return getApiBaseUrl() + FILE_VIEW_URL + fileId;
};

/** Stores the picture as the user's avatar and yields its address. */
export async function changeAvatar(authType: AuthType, user: SessionUser, picture: PickedPicture, getEncryption: () => Promise<Encryption>): Promise<string> {
  if (authType === AUTH_TYPE.ENGINEER) {
    const form = new FormData();
    await appendPicture(form, 'file', picture);
    return toAddress(requireSuccess(await updateAvatar(user.userId!, form))?.avatar);
  }
  const avatar = toAddress(requireSuccess(await upload(picture))?.id);
  await editProfile(user, await getEncryption(), { avatar });
  return avatar;
}
