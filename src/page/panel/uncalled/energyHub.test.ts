/*
 * Pins down the speeds and curves of the energy hub, and how the drawn panel finds its modules by
 * name.
 */
import { expect, it } from 'vitest';
import { transformBreaker, transformRelay } from './modules';
import type { SmartPanelEnergyNode } from './panelRecords';
import { findFirstModule, getModuleEntries } from './breakers/moduleLayout';
import { getHubRoutes, resolveFlowSpeed } from './energyHub';

// The expected speeds lie on a line from 0.55 to 1.6, rounded to two places: 5 of 10 gives 0.55 +
// 0.5 × 1.05 = 1.075, so 1.08. The sign does not count, and a zero on either side stops the flow.
it.each([
  [5, 10, 1.08],
  [-1, 10, 0.66],
  [10, 10, 1.6],
  [3, 4, 1.34],
  [0, 4, 0],
  [3, 0, 0],
])('a flow of %s among flows up to %s runs at %s', (power, largest, speed) => expect(resolveFlowSpeed(power, largest)).toBe(speed));

const node = (key: SmartPanelEnergyNode['key'], power: number, more: Partial<SmartPanelEnergyNode> = {}): SmartPanelEnergyNode => ({
  ...{ key, power, unit: 'kW', enabled: true, available: true },
  ...more,
});

it('leads energy from the sources to the hub, and on to the loads', () => {
  const nodes = [node('backupLoad', 2), node('grid', -4), node('pv', 9, { enabled: false })];
  const routes = getHubRoutes(300, nodes, true);
  // The disabled `pv` does not count towards the largest flow, so `grid` with 4 runs fastest and
  // the load with 2 at half the range.
  expect(routes.map(({ node: { key }, speed }) => [key, speed])).toEqual([
    ['grid', 1.6],
    ['pv', 0],
    ['backupLoad', 1.08],
  ]);
  // For a width of 300, 66 is 4 + 84 - 22 and 119 is 150 - 31.
  expect(routes[1]!.curve).toMatchObject({ p0: { x: 66, y: 136 }, p1: { x: 119, y: 180 } });
  expect(routes[2]!.curve).toMatchObject({ p0: { x: 181, y: 180 }, p1: { x: 234, y: 70 } });
  expect(getHubRoutes(300, nodes, false).every(({ speed }) => speed === 0)).toBe(true);
  // Too narrow for a curve.
  expect(getHubRoutes(180, nodes, true)[0]!.curve).toMatchObject({ c1: { x: 66 }, c2: { x: 59 } });
});

it('finds modules by any spelling, relays before breakers', () => {
  const entries = getModuleEntries(
    [transformBreaker({ breakerName: 'km1' }), transformBreaker({ breakerName: 'QF 3' })],
    [transformRelay({ deviceName: 'KM1' })],
  );
  expect([entries.get('km1')?.kind, findFirstModule(entries), findFirstModule(new Map())]).toEqual(['relay', 'qf3', undefined]);
});
