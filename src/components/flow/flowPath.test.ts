import { expect, it } from 'vitest';
import { getDashOffsets, roundPath } from './flowPath';

it('measures straight and rounded lines', () => {
  expect(
    roundPath([
      [0, 0],
      [30, 40],
    ]),
  ).toEqual({ d: 'M0 0 L30 40', length: 50 });
  const corner = roundPath(
    [
      [0, 0],
      [50, 0],
      [50, 50],
    ],
    10,
  );
  expect(corner.d).toBe('M0 0 L40 0 Q50 0 50 10 L50 50');
  // Two straights of 40 and a curve between the chord (14.1) and the corner's two sides (20).
  expect(corner.length).toBeGreaterThan(94.2);
  expect(corner.length).toBeLessThan(98);
});

it('draws nothing for a line without a second point', () => {
  expect([roundPath([]), roundPath([[1, 1]])]).toEqual(Array(2).fill({ d: '', length: 0 }));
});

it('lets every stroke of a light start before the line and end beyond it, with one head', () => {
  const [line, light] = [100, 20];
  for (const stroke of [20, 6]) {
    // A dash covers the line from -offset to -offset + its length.
    const [from, to] = getDashOffsets(line, light, stroke, true);
    expect([-from + stroke, -to + stroke]).toEqual([0, line + light]);
    const [back, end] = getDashOffsets(line, light, stroke, false);
    expect([-back, -end]).toEqual([line, -light]);
  }
});
