import type { PickedPicture } from '../pictures/types';
import { findCode } from './findCode';

/** The text of the QR code in a picture; null when there is none or the browser can't show the picture. */
export async function readPictureCode({ file }: PickedPicture): Promise<string | null> {
  if (!file) return null;
  try {
    const picture = await createImageBitmap(file);
    return await findCode(picture, picture.width, picture.height);
  } catch {
    return null;
  }
}
