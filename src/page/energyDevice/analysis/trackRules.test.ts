/*
 * Checks where a released thumb comes to rest and that offsets stay on the track.
 */
import { expect, it } from 'vitest';
import { clampOffset, getReleaseIndex } from './trackRules';

const track = { count: 4, width: 80 };

it.each([
  ['a short way', 0.4, 0, 0],
  ['halfway', 0.5, 0, 1],
  ['a long way', 0.6, 0, 1],
  ['a short way with a flick onward', 0.3, 2, 1],
  ['a short way with a flick back', 0.3, -2, 0],
  ['beyond the end', 9, 3, 3],
])('a thumb let go after %s comes to rest', (_way, segments, velocity, expected) => {
  // Three tenths of a segment with velocity 2 is 24 + 2 × 80 × 0.2 = 56 points, or 0.7 segments,
  // and rounds to 1.
  expect(getReleaseIndex(segments * track.width, velocity, track)).toBe(expected);
});

it('keeps the thumb on its track, also before it is measured', () => {
  expect([-20, 100, 999].map((offset) => clampOffset(offset, track))).toEqual([0, 100, 240]);
  expect(getReleaseIndex(50, 1, { count: 4, width: 0 })).toBe(0);
});
