import { PictureAccessDenied, pickPictures } from '@/platform/pictures';
import { readPictureCode } from '@/platform/qr';

export type AlbumResult = { status: 'permission-denied' | 'cancelled' | 'failed' | 'error' } | { status: 'success'; sn: string };

/** Reads the code in a picture that the user picks. Never fails: without a code it tells the reason. */
export async function scanSnFromAlbum(): Promise<AlbumResult> {
  try {
    const [picture] = await pickPictures();
    if (!picture) return { status: 'cancelled' };
    const sn = await readPictureCode(picture);
    return sn ? { status: 'success', sn } : { status: 'failed' };
  } catch (error) {
    if (error instanceof PictureAccessDenied) return { status: 'permission-denied' };
    console.error('相册识别异常:', error);
    return { status: 'error' };
  }
}
