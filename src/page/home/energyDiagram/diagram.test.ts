/*
 * Checks how powers become flows, how far the heads' path reaches beyond its line, and how a
 * charge is limited and rounded.
 */
import { expect, it } from 'vitest';
import { getChargeText, getDiagramFlow, getHeadLine } from './diagram';

// The periods show the scale: 5 is half of the solar cap of 10, so 2100 lies halfway between 3200
// and 1000, while 12 exceeds the storage cap and gets the fastest, 1200. Only the fields named in
// a row are compared.
it.each([
  ['grid', -3, { direction: 'forward', isActive: true, color: '#10B981', period: 2900, line: { x1: 72, y1: 185, x2: 152, y2: 185 } }],
  ['storage', 12, { direction: 'reverse', isActive: true, color: '#ff7600', period: 1200, line: { x1: 308, y1: 185, x2: 220, y2: 185 } }],
  ['pv', 5, { direction: 'forward', isActive: true, period: 2100 }],
  ['load', '11.5', { direction: 'forward', isActive: true, period: 1000 }],
  ['pv', 0, { direction: 'forward', isActive: false }],
  ['grid', 0, { isActive: false }],
  ['load', 'n/a', null],
  ['grid', undefined, null],
] as const)('shows %s at %s', (name, power, flow) => {
  if (flow) expect(getDiagramFlow(name, power)).toMatchObject(flow);
  else expect(getDiagramFlow(name, power)).toBeNull();
});

it('lets heads enter before a line and leave behind it', () => {
  // The line is 88 long and runs to the left; 12 more at each end make 112, from 320 to 208.
  const { segments, total } = getHeadLine({ x1: 308, y1: 185, x2: 220, y2: 185 });
  expect([total, segments[0]!.sx, segments[0]!.ex]).toEqual([112, 320, 208]);
});

it('keeps the charge between empty and full', () => {
  expect([104.6, -3, 55.5, null].map(getChargeText)).toEqual(['100%', '0%', '56%', '--']);
});
