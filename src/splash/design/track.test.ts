import { expect, it } from 'vitest';
import { at } from './timeline';
import { track } from './track';

it.each([
  // Before, at and after the keyframes, and between them with the easing of the later one.
  ['ballR', 0, 0],
  ['ballR', 0.275, 50],
  ['ballR', 0.34, 64],
  ['ballR', 4, 228],
  ['shieldAlpha', 1.765, 0.75],
  ['ballFade', 4, 0],
  ['ambient', 4, 0.1],
] as const)('moves %s at %d s to %d', (name, time, value) => {
  expect(at(name, time)).toBeCloseTo(value);
});

it('jumps where two keyframes share a time', () => {
  const jump = [
    [0, 1],
    [1, 2],
    [1, 5],
    [2, 6],
  ] as const;
  expect([0.999, 1, 1.001].map((time) => Math.round(track(jump, time)))).toEqual([2, 2, 5]);
});
