/*
 * Pins down how weekday lists are read and written: 0 reads as 7, unusable items fall out, and
 * only writing removes duplicates.
 */
import { expect, it } from 'vitest';
import { formatCycleDay, parseCycleDay } from './weekdays';

it.each([
  ['1,3,5', [1, 3, 5]],
  ['0,6', [7, 6]],
  [' 2 ,9,x,3.5', [2]],
  ['1,1', [1, 1]],
  ['1,,3', [1, 7, 3]],
  ['', []],
  [null, []],
])('reads the weekdays of %j', (text, days) => expect(parseCycleDay(text)).toEqual(days));

it('writes each weekday once, in the order of ticking', () => {
  expect([[3, 1, 3], [7], [0, 8], []].map(formatCycleDay)).toEqual(['3,1', '7', '', '']);
});
