/*
 * Checks the geometry behind the moving lights with small figures that can be worked out by hand:
 * building a path from corners and curves, fitting it into a box, measuring it, finding places on
 * it, and rounding or dropping corners.
 */
import { expect, it } from 'vitest';
import { buildPathPoints, buildSegments, getFrames, pointAlong, roundPolyline, scalePoints, straighten, type Point } from './geometry';

const at = (x: number, y: number): Point => ({ x, y });
const corner = [at(0, 0), at(30, 0), at(30, 40)];

it('takes a curve where its ends are two corners of the path, moved like them', () => {
  const curve = { p0: at(10, 0), c1: at(10, 10), c2: at(20, 10), p1: at(20.0005, 0) };
  // This one starts at no corner, so it must be passed over although it comes first.
  const stray = { ...curve, p0: at(0, 1) };
  const points = buildPathPoints([at(0, 0), at(10, 0), at(20, 0), at(30, 0)], [stray, curve], 4, at(1, 2));
  // Two corners, four samples of the curve and the last corner. Index 3 is the curve's middle: x
  // is 15 and y is 7.5 before the move by (1, 2).
  expect(points).toHaveLength(7);
  expect([points[0], points[1], points[6]]).toEqual([at(1, 2), at(11, 2), at(31, 2)]);
  expect(points[3]!.x).toBeCloseTo(16, 3);
  expect(points[3]!.y).toBeCloseTo(9.5);
  expect(buildPathPoints([])).toEqual([]);
});

it.each([
  [undefined, 8, 24],
  ['none', 0, 32],
])('shows a path of 16 x 26 in a box of 32 x 26 (mode %s)', (mode, left, right) => {
  // By default the scale is min(32 / 16, 26 / 26) = 1, which leaves 8 free on either side; "none"
  // doubles x instead.
  expect(scalePoints([at(0, 0), at(16, 26)], 32, 26, 16, 26, mode)).toEqual([at(left, 0), at(right, 26)]);
});

it('measures a line, without pieces that have no length', () => {
  const { segments, total } = buildSegments([...corner, at(30, 40), at(30, 50)]);
  expect(total).toBe(80);
  expect(segments.map(({ start, end }) => [start, end])).toEqual([
    [0, 30],
    [30, 70],
    [70, 80],
  ]);
  expect(buildSegments([at(1, 1), at(1, 1)])).toEqual({ segments: [], total: 0 });
});

it('knows where on the line something is, and how clearly it shows', () => {
  const line = buildSegments(corner);
  // Distances before the start or beyond the end stop at the end points; 50 is 20 into the second
  // piece.
  expect([-5, 15, 30, 50, 99].map((passed) => pointAlong(line, passed))).toEqual([at(0, 0), at(15, 0), at(30, 0), at(30, 20), at(30, 40)]);
  expect(getFrames(line)).toEqual([
    { at: 0, x: 0, y: 0, opacity: 1 },
    { at: 3 / 7, x: 30, y: 0, opacity: 1 },
    { at: 1, x: 30, y: 40, opacity: 1 },
  ]);
  // The line is 70 long, so a fade of 7 adds frames at a tenth and nine tenths.
  expect(getFrames(line, 7).map((frame) => [frame.at, frame.opacity])).toEqual([
    [0, 0],
    [0.1, 1],
    [3 / 7, 1],
    [0.9, 1],
    [1, 0],
  ]);
});

it('rounds corners, but none without room', () => {
  const points = roundPolyline(corner, 7, 5);
  // Start, the place 7 before the corner, five samples and the end.
  expect(points).toHaveLength(8);
  expect([points[1], points[6]]).toEqual([at(23, 0), at(30, 7)]);
  // The repeated point leaves each corner a side of length zero, so nothing is rounded.
  const sharp = [at(0, 0), at(10, 0), at(10, 0), at(10, 10)];
  expect(roundPolyline(sharp)).toEqual(sharp);
});

it('drops corners that nobody sees', () => {
  // The second point is only 0.1 off the line and the fourth lies on it.
  expect(straighten([at(0, 0), at(10, 0.1), at(20, 0), at(20, 5), at(20, 10)], 0.3)).toEqual([at(0, 0), at(20, 0), at(20, 10)]);
  expect(straighten([at(1, 1)], 1)).toEqual([at(1, 1)]);
});
