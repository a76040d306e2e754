/** Sums of fractions end in digits that mean nothing: 0.1 + 0.2 reads 0.3, and what is left of 0 reads 0. */
const dropNoise = (value: number) => (Number.isInteger(value) ? value : Number(value.toFixed(6)));

/** Any value as trimmed text; a missing one is empty, and so is a record or a list, which is none. */
export const toText = (value: unknown): string =>
  typeof value === 'object' ? '' : String(typeof value === 'number' ? dropNoise(value) : (value ?? '')).trim();

/** The decimal number that a text begins with, or a number itself; undefined when there is none. */
export const readLeadingNumber = (value: unknown): number | undefined => {
  const number = parseFloat(toText(value));
  return Number.isFinite(number) ? number : undefined;
};

/** Like `readLeadingNumber`, but what is no number counts as 0. */
export const toNumber = (value: unknown): number => readLeadingNumber(value) ?? 0;

export const isMissing = (value: unknown): value is null | undefined => value === null || value === undefined;

/** The decimal keypads of many countries offer only a comma. */
export const withDecimalPoint = (typed: string): string => typed.replace(',', '.');

/** A part of a clock time or a date: 7 reads 07. */
export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** What a failure says, whatever was thrown. */
export const getErrorText = (error: unknown): string => (error instanceof Error ? error.message : String(error));
