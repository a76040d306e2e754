import { setStringAsync } from 'expo-clipboard';

/** Rejects when the phone doesn't take the text. */
export async function copyText(text: string): Promise<void> {
  if (!(await setStringAsync(text))) throw new Error('The clipboard did not take the text');
}
