// A browser gives the app no folders of its own.

export async function measureAppFiles(): Promise<number> {
  return 0;
}

export async function deleteAppFiles(): Promise<boolean> {
  return true;
}
