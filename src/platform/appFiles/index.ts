import { Directory, File, Paths } from 'expo-file-system';
import type { DownloadedFile } from './types';

export type * from './types';

/** The runtime keeps files of its own beside the app's, under hidden names. */
const isOwn = ({ name }: Directory | File) => !name.startsWith('.') && name !== 'RCTAsyncLocalStorage';

const listEntries = () => [Paths.cache, Paths.document].flatMap((folder) => folder.list().filter(isOwn));

function measure(entry: Directory | File): number {
  return entry instanceof Directory ? entry.list().reduce((sum, inner) => sum + measure(inner), 0) : entry.size || 0;
}

/** The bytes of the files that the app keeps on the phone. */
export async function measureAppFiles(): Promise<number> {
  return listEntries().reduce((sum, entry) => sum + measure(entry), 0);
}

/** Deletes them; one that can't be deleted does not keep the others. Tells whether all went. */
export async function deleteAppFiles(): Promise<boolean> {
  let isComplete = true;
  for (const entry of listEntries()) {
    try {
      entry.delete();
    } catch {
      isComplete = false;
    }
  }
  return isComplete;
}

/** The name says nothing about what a server sent; the first bytes do. */
function readPictureType(file: File): string {
  const handle = file.open();
  const start = String.fromCharCode(...handle.readBytes(12));
  handle.close();
  if (start.startsWith('\u0089PNG')) return 'image/png';
  return start.startsWith('RIFF') && start.endsWith('WEBP') ? 'image/webp' : file.type;
}

/** Fetches what stands at an address into a file that the phone may delete when it needs room. */
export async function downloadFile(address: string, name: string): Promise<DownloadedFile> {
  const file = new File(Paths.cache, name);
  const remove = () => {
    if (file.exists) file.delete();
  };
  try {
    await File.downloadFileAsync(address, file, { idempotent: true });
    return { uri: file.uri, size: file.size, type: readPictureType(file), remove };
  } catch (error) {
    remove();
    throw error;
  }
}
