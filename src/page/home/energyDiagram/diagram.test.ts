import { expect, it } from 'vitest';
import { getChargeText, getDiagramFlow, getHeadPlace } from './diagram';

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

it('lets heads enter and leave a line softly', () => {
  expect(getHeadPlace(0, 0, 80)).toEqual({ distance: -12, opacity: 0 });
  expect(getHeadPlace(0.5, 0, 80)).toEqual({ distance: 40, opacity: 1 });
  expect(getHeadPlace(0.75, 0.75, 80).distance).toBeCloseTo(40);
  expect(getHeadPlace(98 / 104, 0, 80).opacity).toBeCloseTo(0.5);
});

it('keeps the charge between empty and full', () => {
  expect([104.6, -3, 55.5, null].map(getChargeText)).toEqual(['100%', '0%', '56%', '--']);
});
