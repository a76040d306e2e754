import type { DownloadedFile } from './types';

export type * from './types';

// A browser gives the app no folders of its own.

export async function measureAppFiles(): Promise<number> {
  return 0;
}

export async function deleteAppFiles(): Promise<boolean> {
  return true;
}

export async function downloadFile(address: string, _name: string): Promise<DownloadedFile> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`HTTP ${response.status}`);
  const file = await response.blob();
  const uri = URL.createObjectURL(file);
  return { uri, size: file.size, type: file.type, remove: () => URL.revokeObjectURL(uri) };
}
