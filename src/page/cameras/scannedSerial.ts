import { firstText, parseRecord } from '@/lib/read';

/** A camera's code holds its serial number, or a record that has it as its text. */
export const readScannedSerial = (scanned: string): string => firstText(parseRecord(scanned).text) || scanned;
