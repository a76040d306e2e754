/*
 * Checks the flow diagram from raw field values to touch: reading numbers, laying out bands and
 * ribbons, spreading labels and finding a ribbon. The layout cases share one helper that builds
 * service rows and lays them out at a height of 220, so the bands run from 20 to 200.
 */
import { expect, it } from 'vitest';
import { distributeLabelYs, findRibbon, getSankeyLayout, readFlows, toNumber } from './sankeyLayout';

it.each([
  ['1,5', 1.5],
  ['1,234.5', 1234.5],
  ['1 234,5', 1234.5],
  ['12 kWh', 12],
  ['1,234', 1.234],
  ['1,234,567', 1.234],
  ['-3.5', -3.5],
  ['abc', 0],
  [null, 0],
  [1e-7, 1e-7],
  [NaN, 0],
])('reads %j as %d', (value, expected) => {
  // A comma before a later point separates thousands, while a single comma is the decimal sign, so
  // "1,234" is 1.234. Text without a number and NaN give 0.
  expect(toNumber(value)).toBe(expected);
});

const lay = (flows: [from: number, to: number | string, count: number][]) =>
  getSankeyLayout(readFlows(flows.map(([comeFromType, consumeByType, consumedCount]) => ({ comeFromType, consumeByType, consumedCount }))), 220);
const round = (value: number) => Math.round(value * 10) / 10;

it('shares the height among bands and their ribbons', () => {
  const { sources, sinks, ribbons } = lay([
    [1, 0, 6],
    [1, 2, 2],
    [4, 0, 2],
  ]);
  const spans = (bands: typeof sources) => bands.map(({ key, top, height }) => [key, round(top), round(top + height)]);
  // Two bands share the 180 between 20 and 200, less a gap of 6.
  expect(spans(sources)).toEqual([
    ['1', 20, 156.8],
    ['4', 162.8, 200],
  ]);
  expect(spans(sinks)).toEqual([
    ['0', 20, 156.8],
    ['2', 162.8, 200],
  ]);
  const ends = ribbons.map((ribbon) => [
    ribbon.value,
    round(ribbon.sourceTop),
    round(ribbon.sourceTop + ribbon.sourceHeight),
    round(ribbon.sinkTop),
    round(ribbon.sinkTop + ribbon.sinkHeight),
  ]);
  // Ribbons fill their band without gaps, in proportion: 6 of the 8 in the first source take 102.6
  // of its 136.8. The two ends are scaled separately, so the flow of 2 is 34.2 high at its source
  // and 37.2 at its sink.
  expect(ends).toEqual([
    [6, 20, 122.6, 20, 122.6],
    [2, 122.6, 156.8, 162.8, 200],
    [2, 162.8, 200, 122.6, 156.8],
  ]);
});

it('has a sign for what the service does not name', () => {
  expect(readFlows([{ consumedCount: 3 }, { comeFromType: null, consumeByType: '', consumedCount: 1 }] as never)).toMatchObject([
    { source: '--', sink: '--' },
    { source: '--', sink: '--' },
  ]);
});

it('keeps bands without energy, draws no ribbon for them, and orders what it does not know last', () => {
  const { sources, sinks, ribbons } = lay([
    [9, '-1', 2],
    [4, -1, 0],
    [1, 100, 3],
    [1, 0, -1],
  ]);
  // The total of source 1 is 3 - 1 = 2: a negative flow counts in the sum although it gets no
  // ribbon.
  expect(sources.map(({ key, total }) => [key, total])).toEqual([
    ['1', 2],
    ['4', 0],
    ['9', 2],
  ]);
  // The sink given as 100 appears under "5", and the unknown "-1" comes after the known ones.
  expect(sinks.map(({ key, height }) => [key, height > 0])).toEqual([
    ['0', false],
    ['5', true],
    ['-1', true],
  ]);
  // A band without energy has no height but still takes its gap of 6.
  expect(sources[2]!.top).toBeCloseTo(sources[1]!.top + 6);
  expect(ribbons.map(({ value }) => value)).toEqual([3, 2]);
});

it.each([
  [
    [98.5, 193, 199],
    [98.5, 182, 198],
  ],
  [
    [21, 31, 121.5],
    [32, 48, 121.5],
  ],
  [
    [150, 160],
    [150, 166],
  ],
])('spreads labels at %j', (wished, expected) => {
  // Labels stay at least 16 apart within 32 to 198. In the first case 199 is pulled back to 198
  // and pushes its neighbour up to 182, while 98.5 has room and stays.
  expect(distributeLabelYs(wished, 32, 198, 16)).toEqual(expected);
});

it('finds the ribbon under a finger, or a thin one beside it', () => {
  const { ribbons } = lay([
    [1, 0, 100],
    [4, 2, 1],
  ]);
  const find = (x: number, y: number) => findRibbon(ribbons, { x, y }, 260)?.value;
  // The ribbon of 1 is only a few points high, so a near miss at 205 still finds it; 219 is too
  // far below.
  expect([find(100, 60), find(100, 205), find(100, 219)]).toEqual([100, 1, undefined]);
});
