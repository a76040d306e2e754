/** What a read gives, or the fallback when it fails; the failure goes to the console under the name of the read. */
export async function readOr<T>(name: string, fallback: T | ((error: unknown) => T), read: () => Promise<T>): Promise<T> {
  try {
    return await read();
  } catch (error) {
    console.warn(`${name} error`, error);
    return fallback instanceof Function ? fallback(error) : fallback;
  }
}
