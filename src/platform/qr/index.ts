import { scanFromURLAsync } from 'expo-camera';
import type { PickedPicture } from '../pictures/types';

/** The text of the QR code in a picture; null when there is none. */
export async function readPictureCode({ uri }: PickedPicture): Promise<string | null> {
  const [found] = await scanFromURLAsync(uri, ['qr']);
  return found?.data || null;
}
