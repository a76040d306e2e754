import { isEmpty, isRecord, readRecords, type Loose } from '@/lib/read';

/** Whether an answer reports success, by its code or its flag. */
export const isSuccessResponse = (answer: unknown) => isRecord(answer) && (String(answer.code) === '200' || answer.success === true);

/** Whether a record holds anything worth showing; 0 and false are. */
export function hasMeaningfulData(value: unknown): boolean {
  if (isEmpty(value)) return false;
  return typeof value === 'object' ? Object.values(value).some(hasMeaningfulData) : true;
}

/** The entries of an answer that is a list, or a page with one. */
export function getPageItems<T = Loose>(data: unknown): T[] {
  const page = isRecord(data) ? data : {};
  return readRecords([data, page.list, page.records].find(Array.isArray)) as T[];
}
