import { File, Paths } from 'expo-file-system';
import { Asset, requestPermissionsAsync } from 'expo-media-library';
import { duringPrompt } from '../permissions/prompt';
import { AlbumAccessDenied } from './types';

export * from './types';

/** Puts a PNG picture into the phone's album. */
export async function savePicture(name: string, png: Uint8Array): Promise<void> {
  const { granted } = await requestPermissionsAsync(true);
  if (!granted) throw new AlbumAccessDenied();
  const file = new File(Paths.cache, name);
  file.write(png);
  try {
    await Asset.create(file.uri);
  } finally {
    // The album has its own copy; what the picture shows may be meant for few.
    file.delete();
  }
}

export async function requestAlbumAccess(): Promise<boolean> {
  return (await duringPrompt(() => requestPermissionsAsync(true))).granted;
}

/** Puts a video that lies on this phone into the album; where it lay, the phone may delete it. */
export async function saveVideo(_name: string, path: string): Promise<void> {
  await Asset.create(/^[a-z]+:/i.test(path) ? path : `file://${path}`);
}
