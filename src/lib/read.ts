import { isMissing, toText } from './text';

/** Readers for answers whose fields may be missing, null, or text where a number belongs. */

export type Loose = Record<string, unknown>;

export const isRecord = (value: unknown): value is Loose => typeof value === 'object' && value !== null && !Array.isArray(value);

/** The records of a list; anything else holds none. */
export const readRecords = (value: unknown): Loose[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/** What a JSON text holds; undefined for any other text. */
export function parseJson(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

/** JSON text of an object; anything else reads as an object without fields. */
export function parseRecord(text: unknown): Loose {
  const value = parseJson(text);
  return isRecord(value) ? value : {};
}

/** Missing, null or an empty text. */
export const isEmpty = (value: unknown): value is null | undefined | '' => isMissing(value) || value === '';

/** A finite number, also from text; undefined for an empty field and for what is no number. */
export function readNumber(value: unknown): number | undefined {
  const number = isEmpty(value) ? NaN : Number(value);
  return Number.isFinite(number) ? number : undefined;
}

/** Like `readNumber`, but null and an empty text count as 0. */
export function toFiniteNumber(value: unknown, fallback = 0): number {
  const number = Number(value);
  return Number.isFinite(number) ? number : fallback;
}

/** A count: whole and never below 0. */
export const toCount = (value: unknown) => Math.max(0, Math.trunc(toFiniteNumber(value)));

/** The first value that is not blank, trimmed; an empty text when there is none. */
export function firstText(...values: unknown[]): string {
  return values.map(toText).find(Boolean) ?? '';
}
