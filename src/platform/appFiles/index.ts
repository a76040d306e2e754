import { Directory, Paths, type File } from 'expo-file-system';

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
