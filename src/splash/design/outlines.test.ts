/*
 * Checks the outline helpers and the letter shapes. A fake context that records call names shows
 * where tracePath chose a line or a curve, while the other tests compare computed points with
 * expected ones.
 */
import { expect, it } from 'vitest';
import type { SplashCanvas2D } from '@/platform/canvas';
import { QuonLogoGeometry } from './logoGeometry';
import { insetPoints, roundCorners, tracePath, type Point } from './outlines';

function trace(points: Point[]) {
  const drawn: string[] = [];
  const note = (name: string) => () => drawn.push(name);
  tracePath({ moveTo: note('move'), lineTo: note('line'), bezierCurveTo: note('curve'), closePath: note('close') } as unknown as SplashCanvas2D, points);
  // Drops the opening move and the closing call, which leaves one entry for each side.
  return drawn.slice(1, -1);
}

const polygon = (sides: number): Point[] =>
  Array.from({ length: sides }, (_, index) => [Math.cos((index * 2 * Math.PI) / sides), Math.sin((index * 2 * Math.PI) / sides)]);

// A square turns by 90 degrees at its corners and an octagon by 45, so they fall on either side of
// the 52 degree limit.
it('keeps the corners of a square and the bolt, and smooths an octagon', () => {
  expect(trace(polygon(4))).toEqual(Array(4).fill('line'));
  expect(trace(QuonLogoGeometry.bolt)).toEqual(Array(6).fill('line'));
  expect(trace(polygon(8))).toEqual(Array(8).fill('curve'));
});

it('rounds a corner whose neighbours coincide with it', () => {
  const { points, controls } = roundCorners(
    [
      [1, 1],
      [1, 1],
      [1, 1],
    ],
    [1],
    4,
  );
  // The one corner becomes two points, so three points give four, and the zero distances must not
  // lead to NaN.
  expect(points).toEqual(Array(4).fill([1, 1]));
  expect(controls).toEqual([undefined, [1, 1], undefined, undefined]);
});

// A corner travels 20 / cos 45° ≈ 28.3 along its diagonal, which is 20 on both axes.
it('moves the sides of a square inward by the distance', () => {
  expect(
    insetPoints(
      [
        [0, 0],
        [100, 0],
        [100, 100],
        [0, 100],
      ],
      20,
    )
      .flat()
      .map(Math.round),
  ).toEqual([20, 20, 80, 20, 80, 80, 20, 80]);
});

it('keeps the letters inside their box', () => {
  const { text, glyphs } = QuonLogoGeometry;
  const points = Object.values(glyphs).flat(2);
  const near = (value: number) => value.toFixed(1);
  expect([Math.min(...points.map(([x]) => x)), Math.min(...points.map(([, y]) => y))].map(near)).toEqual([text.left, text.top].map(near));
  expect([Math.max(...points.map(([x]) => x)), Math.max(...points.map(([, y]) => y))].map(near)).toEqual([text.right, text.bottom].map(near));
});
