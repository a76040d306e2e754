/*
 * Pins the arithmetic of dragging and the merging of a stored order with the listed rooms. The
 * drag cases use four rows, so positions are held between 0 and 240 before they are rounded to a
 * place.
 */
import { expect, it } from 'vitest';
import { arrangeRooms, getDragPlace, getOrderKey, moveId } from './roomOrder';

// Rows step by 80: row 1 moved by 40 is at 120, and 1.5 rounds up to 2. Moved by -41 it is at 39,
// which rounds to 0.
it.each([
  ['down by half a row', 1, 40, 2],
  ['up by half a row', 1, -40, 1],
  ['up by a little more', 1, -41, 0],
  ['beyond the top', 1, -500, 0],
  ['beyond the end', 1, 500, 3],
])('drops a row moved %s into its place', (_name, index, distance, slot) => expect(getDragPlace(index, distance, 4).slot).toBe(slot));

it('leaves a single row where it is', () => expect(getDragPlace(0, 300, 1)).toEqual({ position: 0, slot: 0 }));

it('moves a room past its neighbours', () => {
  expect(moveId(['a', 'b', 'c', 'd'], 0, 2)).toEqual(['b', 'c', 'a', 'd']);
  expect(moveId(['a', 'b', 'c', 'd'], 3, 1)).toEqual(['a', 'd', 'b', 'c']);
});

it.each([
  ['as the service has them', 'abc', null, 'a|b|c'],
  ['as they were put', 'abc', 'cab', 'c|a|b'],
  ['without a room that is gone', 'ac', 'cba', 'c|a'],
  ['with a new room at the end', 'abcd', 'cab', 'c|a|b|d'],
])('shows rooms %s', (_name, rooms, order, shown) => {
  const listed = [...rooms].map((roomId) => ({ roomId }));
  expect(getOrderKey(arrangeRooms(listed, order === null ? null : [...order]))).toBe(shown);
});
