import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';

/** A camera's code holds its serial number, or a record that has it as its text. */
export function readScannedSerial(scanned: string): string {
  if (!/^\s*[{[]/.test(scanned)) return scanned;
  try {
    const record: unknown = JSON.parse(scanned);
    return (isRecord(record) && toText(record.text)) || scanned;
  } catch {
    return scanned;
  }
}
