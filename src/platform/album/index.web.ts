export * from './types';

/** A browser has no album: the picture goes to the downloads. */
export async function savePicture(name: string, png: Uint8Array): Promise<void> {
  const address = URL.createObjectURL(new Blob([png as Uint8Array<ArrayBuffer>], { type: 'image/png' }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.click();
  // The download starts after the click has been handled.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
