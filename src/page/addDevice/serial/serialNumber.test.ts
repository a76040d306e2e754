/*
 * Pins down how scanned text becomes a serial number, which texts are refused, and where numbers
 * are cut.
 */
import { expect, it } from 'vitest';
import { isReadableCode, limitCpid, parseSnCode } from './serialNumber';

// A group doesn't narrow the result. An empty match, a missing match and an invalid pattern all
// give back the whole text, blanks included.
it.each([
  ['SN:AB1234CD', undefined, 'SN:AB1234CD'],
  ['SN:AB1234CD', '\\d{4}', '1234'],
  ['SN:AB1234CD', '(\\d)\\d{3}', '1234'],
  [' SN:ABCD', '\\d{4}', ' SN:ABCD'],
  ['AB1234', '\\d*', 'AB1234'],
  ['AB1234', '(', 'AB1234'],
])('finds in "%s" with the pattern %s the serial number "%s"', (text, pattern, serial) => {
  expect(parseSnCode(text, pattern)).toBe(serial);
});

it.each([
  ['x'.repeat(2048), true],
  ['x'.repeat(2049), false],
  ['  ', false],
  ['AB\t12', false],
  ['AB\n12', false],
])('tells whether a code can stand on a device', (text, expected) => {
  expect(isReadableCode(text)).toBe(expected);
});

it("cuts only a charger's own number", () => {
  const long = '1234567890123456789012345';
  expect([limitCpid(long, true), limitCpid(long, false)]).toEqual([long.slice(0, 20), long]);
});
