import { expect, it } from 'vitest';
import { getShieldLayout } from './shieldLook';

it.each([
  [280, 320],
  [358, 358],
  [500, 420],
])('fits the shield to a page of %d', (pageWidth, width) => {
  const { height, ring, picture, ...box } = getShieldLayout(pageWidth);
  expect(box.width).toBe(width);
  expect(height).toBeCloseTo(1.12 * width);
  expect(ring.top + ring.size / 2).toBeCloseTo(height / 2 - 6);
  expect([ring.left + ring.size / 2, picture.left + picture.width / 2]).toEqual([width / 2, width / 2].map((center) => expect.closeTo(center)));
  expect(picture.top + picture.height / 2).toBeCloseTo(height / 2);
});
