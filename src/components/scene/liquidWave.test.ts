/*
 * Pins down the wave geometry, its timing and gradient, and the tile measures with fixed numbers.
 * The functions are pure, so the tests call them directly; where the surface matters,
 * `readSurface` reads its points back out of the path text.
 */
import { expect, it } from 'vitest';
import { buildSmoothWavePath, buildWavePath, fractalNoise1D, getWaveTimes, hash01, resolveGradientStops } from './liquidWave';
import { getTileSizes } from './sceneTile';

/**
 * The same wave settings that the scene tile passes to its overlay.
 */
const card = { waveHeight: 38, amplitude: 11, frequency: 2.7, speed: 1.05 };

/** Where the surface passes its own points. */
const readSurface = (path: string) =>
  [...path.matchAll(/(?:L|C\S+ \S+ \S+ \S+ )(\S+) ([\d.-]+)(?=[CL])/g)].map((match) => [Number(match[1]), Number(match[2])] as const);

it('draws the same waves at every time and on every phone', () => {
  expect([hash01(0, 0), hash01(1, 0), hash01(0, 7), fractalNoise1D(0.5, 7, 3)].map((value) => value.toFixed(10))).toEqual([
    '0.0000000000',
    '0.2966587879',
    '0.2046620294',
    '0.6680723421',
  ]);
  // Without octaves the weights sum to 0, and a plain division would give NaN.
  expect(fractalNoise1D(0.5, 7, 0)).toBe(0);
});

it('covers the whole tile when it is full, at every moment', () => {
  for (let phase = 0; phase <= 1; phase += 0.05) {
    const heights = readSurface(buildWavePath(124, 132, 1, phase, card)).map(([, y]) => y);
    expect(heights.length).toBeGreaterThan(5);
    // At full the level is -0.34 * 38 = -12.92, and the waves swing by at most 11, so the lowest
    // point is -1.92, still above the tile's top edge.
    expect(Math.max(...heights)).toBeLessThanOrEqual(-1.92);
    // The upper clamp is -0.45 * 38 = -17.1.
    expect(Math.min(...heights)).toBeGreaterThanOrEqual(-17.1);
  }
});

it.each([
  [24, 7],
  [124, 7],
  [240, 11],
  [1000, 15],
])('gives a width of %s %s points', (width, count) => {
  // There is a segment per 24 points of width, between 6 and 14, and one more point than segments:
  // 240 gives 10 and so 11.
  expect(readSurface(buildWavePath(width, 100, 0.5, 0, card))).toHaveLength(count);
});

it('closes the surface along the bottom', () => {
  expect(buildSmoothWavePath([], 10, 20)).toBe('M0 20L10 20Z');
  expect(buildSmoothWavePath([{ x: 5, y: 3 }], 10, 20)).toBe('M0 20L5 3L10 20Z');
  expect(
    buildSmoothWavePath(
      [
        { x: 0, y: 6 },
        { x: 6, y: 0 },
        { x: 12, y: 6 },
      ],
      12,
      20,
    ),
  ).toBe('M0 20L0 6C1 5 4 0 6 0C8 0 11 5 12 6L12 20Z');
});

it.each([
  [2000, 0, 1.05, { rise: 1000, flow: 4000 }],
  [8000, 5000, 1, { rise: 1500, flow: 4200 }],
  [1000, 900, 0.1, { rise: 240, flow: 21000 }],
  [2000, 0, 10, { rise: 1000, flow: 900 }],
])('lasts %s ms with a rest of %s at the speed %s', (duration, hold, speed, times) => {
  // The third row meets two floors: a rise of 50 becomes 240, and the speed 0.1 counts as 0.2, so
  // 4200 / 0.2 = 21000.
  expect(getWaveTimes(duration, hold, speed)).toEqual(times);
});

it('spreads its colours over the width', () => {
  expect(resolveGradientStops('#0A84FF', []).map(({ offset, opacity }) => [offset, opacity])).toEqual([
    [0, 0.95],
    [0.5, 0.86],
    [1, 0.72],
  ]);
  expect(resolveGradientStops('#0A84FF', ['red'])).toEqual([{ color: 'red', offset: 0, opacity: 0.95 }]);
});

it.each([
  [124, { padding: 12, iconBox: 70, icon: 34, name: 16, badge: 32, badgeCorner: 13, check: 15 }],
  [100, { padding: 8, iconBox: 62, icon: 36, name: 12, badge: 26, check: 12 }],
  [60, { padding: 8, iconBox: 40, icon: 26, name: 11, badge: 16, badgeCorner: 7, check: 12 }],
  [200, { badge: 40, check: 19 }],
])('measures a tile %s wide', (width, sizes) => {
  expect(getTileSizes(width)).toMatchObject(sizes);
});
