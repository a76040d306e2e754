import { openLine } from '../neighbourhood/line';

export * from './types';

/** Browsers start downloads of their own files only after a click on a link. */
function download(name: string, address: string) {
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
  // The download starts after the click has been handled.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}

/** A browser has no album: the picture goes to the downloads. */
export async function savePicture(name: string, png: Uint8Array): Promise<void> {
  const address = URL.createObjectURL(new Blob([png as Uint8Array<ArrayBuffer>], { type: 'image/png' }));
  download(name, address);
}

/** The phone that the stand-in service plays may refuse; elsewhere nobody needs to be asked. */
export async function requestAlbumAccess(): Promise<boolean> {
  const line = await openLine().catch(() => null);
  return line ? line.ask<boolean>('phone.album').finally(line.close) : true;
}

export async function saveVideo(name: string, path: string): Promise<void> {
  download(name, path);
}
