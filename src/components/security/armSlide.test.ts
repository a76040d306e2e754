import { expect, it } from 'vitest';
import { getDragOffset, getRestOffset, getTravel, isCommitted } from './armSlide';

const travel = getTravel(360);

it.each([
  ['just short of arming', false, 207, false],
  ['just far enough to arm', false, 208, true],
  ['the wrong way while disarmed', false, -288, false],
  ['just short of disarming', true, -207, false],
  ['just far enough to disarm', true, -208, true],
  ['the wrong way while armed', true, 288, false],
])('judges a release %s', (_name, isArmed, distance, expected) => {
  expect(isCommitted(isArmed, distance, travel)).toBe(expected);
});

it('commits nothing on a track without room', () => {
  expect([0, 72].map(getTravel)).toEqual([0, 0]);
  expect([isCommitted(false, 500, 0), isCommitted(true, -500, 0), isCommitted(false, 0, 0)]).toEqual([false, false, false]);
});

it.each([
  [false, 100, 100],
  [false, 999, 288],
  [false, -20, 0],
  [true, -100, 188],
  [true, 20, 288],
  [true, -999, 0],
])('keeps the knob on the track (armed: %s, moved by %d)', (isArmed, distance, offset) => {
  expect(getDragOffset(isArmed, distance, travel)).toBe(offset);
});

it('holds the knob where the running action leads, and lets it return when that fails', () => {
  expect([getRestOffset(false, 'arm', travel), getRestOffset(false, null, travel)]).toEqual([288, 0]);
  expect([getRestOffset(true, 'disarm', travel), getRestOffset(true, null, travel)]).toEqual([0, 288]);
});
