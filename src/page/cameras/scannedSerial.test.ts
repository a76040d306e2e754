import { expect, it } from 'vitest';
import { readScannedSerial } from './scannedSerial';

it.each([
  ['K12345678', 'K12345678'],
  [' {"text":"K12345678","model":"C3"}', 'K12345678'],
  ['{"model":"C3"}', '{"model":"C3"}'],
  ['["K12345678"]', '["K12345678"]'],
  ['{K12345678', '{K12345678'],
])('reads the serial number in %s', (scanned, serial) => {
  expect(readScannedSerial(scanned)).toBe(serial);
});
