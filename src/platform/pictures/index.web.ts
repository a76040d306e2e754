/*
 * Turns files chosen in the browser into pictures with an object URL, and appends such a picture
 * to a form for upload.
 */
import { describePicture } from './naming';
import type { LocalPicture, PickedPicture, PickOptions } from './types';

export * from './types';

/** Opens the browser's file dialog; on a phone it offers the camera as well. */
export function pickPictures({ source = 'album', limit = 1 }: PickOptions = {}): Promise<PickedPicture[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.multiple = limit > 1;
  if (source === 'camera') input.setAttribute('capture', 'environment');
  return new Promise((resolve) => {
    input.addEventListener('cancel', () => resolve([]));
    input.addEventListener('change', () => {
      // `multiple` knows no number: with a limit of 3 and 5 files chosen, the first 3 remain.
      const files = [...(input.files ?? [])].slice(0, limit);
      resolve(files.map((file) => ({ uri: URL.createObjectURL(file), size: file.size, file, ...describePicture(file.name, file.type) })));
    });
    input.click();
  });
}

export async function appendPicture(form: FormData, field: string, { uri, name, file }: LocalPicture) {
  // Without a file, the bytes are fetched back from the address.
  form.append(field, file ?? (await (await fetch(uri)).blob()), name);
}
