import { isEmpty } from '@/lib/read';
import type { PickedPicture } from '@/platform/pictures';
import { readPictureCode } from '@/platform/qr';
import { requireAccepted, ServiceRefusal } from './answers';
import { decodeQrCode } from './api/common';

/** The text of the code in a picture. The service reads it; where it can't, the phone or the browser may. */
export async function readPicture(picture: PickedPicture): Promise<string> {
  try {
    const content = requireAccepted(await decodeQrCode(picture));
    if (isEmpty(content)) throw new ServiceRefusal();
    return typeof content === 'string' ? content : JSON.stringify(content);
  } catch (error) {
    const text = await readPictureCode(picture).catch(() => null);
    if (text) return text;
    throw error;
  }
}
