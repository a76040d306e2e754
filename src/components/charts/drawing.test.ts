/*
 * Checks the geometry of the line, area and bar charts and the touch helpers, using exact path
 * strings for small inputs. For inputs with more points than pixels it checks properties instead:
 * an upper bound on the output and the survival of extreme values.
 */
import { expect, it } from 'vitest';
import { getBars, getSlots, toBarPath } from './bars';
import { decideDrag, getNearestIndex } from './drag';
import { toAreaPath, toLinePath, toRuns } from './paths';

/**
 * Points lie 10 apart, and y is flipped as on a screen: a value of 5 lands at 95.
 */
const project = { x: (index: number) => index * 10, y: (value: number) => 100 - value };

it.each([
  ['gaps split a line; a lone point draws nothing', [1, 2, null, 3, null, 4, 5, 6], undefined, 'M0 99L10 98M50 96L60 95L70 94'],
  ['a piece that belongs to another series is left out', [1, 2, 3, 4], [0, 1, 0, 0], 'M0 99L10 98M20 97L30 96'],
  ['one point alone', [1], undefined, ''],
])('%s', (_case, values, owners, expected) => {
  // A point joins the next one only where its owner is 0. With owners 0, 1, 0, 0 the join from the
  // second to the third point is missing, which yields two pieces.
  expect(toLinePath(toRuns(values, project, owners && ((index) => owners[index] === 0)))).toBe(expected);
});

it('closes an area at the bottom of the plot', () => {
  // The null ends the run at x = 10, so the area drops to the bottom there and not at the third
  // slot.
  expect(toAreaPath(toRuns([5, 7, null], project), 100)).toBe('M0 100L0 95L10 93L10 100Z');
});

it('draws a long curve with few points and keeps its single peaks', () => {
  const values = Array.from({ length: 50_000 }, (_, index) => (index === 33_333 ? 90 : index === 12_345 ? -40 : index % 3));
  const [run] = toRuns(values, { x: (index) => (index / 50_000) * 300, y: (value) => 100 - value });
  // Each of the 300 pixel columns keeps at most four points. The peaks of 90 and -40 must survive
  // as y = 10 and y = 140.
  expect(run!.length).toBeLessThanOrEqual(4 * 300);
  expect(run!.map(({ y }) => y)).toEqual(expect.arrayContaining([10, 140]));
  expect(run!.every(({ x }, index) => index === 0 || x >= run![index - 1]!.x)).toBe(true);
});

it('places single bars, pairs and a lone category', () => {
  const slots = getSlots(10, 300);
  // Slots of 30: bars are 18 wide around 17, a pair is 8 + 2 + 8.
  expect(getBars([5], slots, project.y, 'center')).toEqual([{ x: 8, width: 18, top: 95, bottom: 100, value: 5 }]);
  expect([getBars([5], slots, project.y, 'left'), getBars([5], slots, project.y, 'right')].flat().map(({ x, width }) => [x, width])).toEqual([
    [8, 8],
    [18, 8],
  ]);
  // A lone category takes 8% of the plot, limited to 8 to 24: 300 gives 24, centred on 150, so it
  // starts at 138.
  expect(getBars([-5], getSlots(1, 300), project.y, 'center')).toEqual([{ x: 138, width: 24, top: 100, bottom: 105, value: -5 }]);
  expect(getBars([0, null, NaN], slots, project.y, 'center')).toEqual([]);
});

it('rounds the end of a bar away from zero', () => {
  expect(toBarPath({ x: 0, width: 20, top: 40, bottom: 100, value: 1 })).toBe('M0 100V46A6 6 0 0 1 6 40H14A6 6 0 0 1 20 46V100Z');
  // The radius is at most half the height of the bar, so a bar 4 high gets 2 instead of 6.
  expect(toBarPath({ x: 0, width: 20, top: 100, bottom: 104, value: -1 })).toBe('M0 100V102A2 2 0 0 0 2 104H18A2 2 0 0 0 20 102V100Z');
});

it('shows the largest of bars too many to tell apart', () => {
  const values = Array.from({ length: 6000 }, (_, index) => (index === 4000 ? -70 : 1));
  const bars = getBars(values, getSlots(6000, 300), project.y, 'center');
  // Slots of 0.05 are merged into columns 2 wide, about 150 over the plot; the bound leaves room
  // for the shift at the edges.
  expect(bars.length).toBeLessThanOrEqual(152);
  expect(bars.some(({ value }) => value === -70)).toBe(true);
});

it.each([
  [7, -7, 'undecided'],
  [-9, 3, 'chart'],
  [25, 12, 'chart'],
  [8, 8, 'page'],
  [2, -8, 'page'],
])('gives a drag of %d across and %d along to: %s', (dx, dy, expected) => {
  expect(decideDrag(dx, dy)).toBe(expected);
});

it('finds the nearest category of a touch', () => {
  // With centres at 5, 25, 45 and 65, a touch at 14 is still nearer to the first, and touches
  // outside are held at the ends.
  expect([-50, 14, 26, 900].map((x) => getNearestIndex(x, 5, 20, 4))).toEqual([0, 0, 1, 3]);
  expect([getNearestIndex(5, 0, 0, 4), getNearestIndex(5, 0, 20, 0)]).toEqual([null, null]);
});
