/*
 * Pins the edges between units, where rounding can still give 1024.0KB.
 */
import { expect, it } from 'vitest';
import { formatBytes } from './formatBytes';

it.each([
  [0, '0B'],
  [1023, '1023B'],
  [1024, '1.0KB'],
  [1_048_575, '1024.0KB'],
  [1_048_576, '1.0MB'],
])('writes %i bytes as %s', (bytes, text) => {
  expect(formatBytes(bytes)).toBe(text);
});
