import { toText } from '@/lib/text';

const LONGEST_CODE = 2048;
export const CPID_LENGTH = 20;

/** Whether a decoded text can be a code on a device: something to read, and no control characters. */
export const isReadableCode = (text: string) => text.trim() !== '' && text.length <= LONGEST_CODE && !/[\u0000-\u001f\u007f]/.test(text);

/** The serial number in a scanned text: what the model's pattern finds, else all of it. */
export function parseSnCode(text: string, pattern: unknown): string {
  try {
    return (toText(pattern) && new RegExp(String(pattern)).exec(text)?.[0]) || text;
  } catch {
    return text;
  }
}

/** A charger's own number is short; other serial numbers have no limit. */
export const limitCpid = (text: string, isCpid: boolean) => (isCpid ? text.slice(0, CPID_LENGTH) : text);
