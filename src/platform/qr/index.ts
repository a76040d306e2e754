import type { PickedPicture } from '../pictures/types';

/** On a phone the service reads pictures. */
export async function readPictureCode(_picture: PickedPicture): Promise<string | null> {
  return null;
}
