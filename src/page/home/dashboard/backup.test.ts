/*
 * Pins how hours split into days and hours, the carry at 23.97, and null for zero or empty text.
 */
import { expect, it } from 'vitest';
import { getBackupDuration } from './backup';

it.each([
  ['50', { days: 2, hours: '2.0' }],
  [5.25, { days: 0, hours: '5.3' }],
  [23.97, { days: 1, hours: '0.0' }],
  [0, null],
  ['', null],
])('splits %s hours of backup', (hours, expected) => {
  expect(getBackupDuration(hours)).toEqual(expected);
});
