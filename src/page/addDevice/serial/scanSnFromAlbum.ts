import { PictureAccessDenied, pickPictures } from '@/platform/pictures';
import { ServiceRefusal } from '@/services/answers';
import { readPicture } from '@/services/readPicture';

export type AlbumResult = { status: 'permission-denied' | 'cancelled' | 'failed' | 'error' } | { status: 'success'; sn: string };

/** Reads the code in a picture that the user picks. Never fails: without a code it tells the reason. */
export async function scanSnFromAlbum(): Promise<AlbumResult> {
  try {
    const [picture] = await pickPictures();
    return picture ? { status: 'success', sn: await readPicture(picture) } : { status: 'cancelled' };
  } catch (error) {
    if (error instanceof PictureAccessDenied) return { status: 'permission-denied' };
    if (error instanceof ServiceRefusal) return { status: 'failed' };
    console.error('相册识别异常:', error);
    return { status: 'error' };
  }
}
