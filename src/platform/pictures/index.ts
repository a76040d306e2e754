import { File } from 'expo-file-system';
import * as ImagePicker from 'expo-image-picker';
import { describePicture } from './naming';
import { PictureAccessDenied, type LocalPicture, type PickedPicture, type PickOptions } from './types';

export * from './types';

/** Lets the user pick pictures; an empty list when the user changed their mind. */
export async function pickPictures({ source = 'album', limit = 1, quality = 1, asksAlbumAccess = false, what }: PickOptions = {}): Promise<PickedPicture[]> {
  const isCamera = source === 'camera';
  if (isCamera || asksAlbumAccess) {
    const { granted } = await (isCamera ? ImagePicker.requestCameraPermissionsAsync() : ImagePicker.requestMediaLibraryPermissionsAsync());
    if (!granted) throw new PictureAccessDenied();
  }
  const options: ImagePicker.ImagePickerOptions = {
    mediaTypes: ['images'],
    quality,
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
  };
  const { assets } = await (isCamera ? ImagePicker.launchCameraAsync(options) : ImagePicker.launchImageLibraryAsync(options));
  return (assets ?? []).slice(0, limit).map(({ uri, fileName, mimeType, fileSize }) => ({
    uri,
    size: fileSize ?? 0,
    ...describePicture(fileName, mimeType, what),
  }));
}

/** Expo's `fetch` refuses the address of a file: the part brings the bytes, which are read when it is sent. */
export async function appendPicture(form: FormData, field: string, { uri, name, type }: LocalPicture) {
  form.append(field, { name, type, bytes: () => new File(uri).bytes() } as unknown as Blob);
}
