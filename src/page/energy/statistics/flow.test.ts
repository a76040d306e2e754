/*
 * Checks the flow diagram from raw record to drawn routes, and the overall status beside it. One
 * sample record is varied per case and goes through the readings. The nodes that come out are
 * compared as text, or handed with the boxes to the route builder, whose end points and speeds are
 * then checked.
 */
import { expect, it } from 'vitest';
import type { HomeRunStatus } from '@/services/api/home';
import { getFlowBoxes, getFlowRoutes } from './flowGeometry';
import { readFlowNodes, readSystemStatus, type FlowSource } from './flowReadings';

const live: HomeRunStatus = {
  gridTied: 1,
  gridPower: 4,
  esPower: -2,
  esSoc: 61,
  pvPower: '6.00',
  loadPower: 0,
  chargePileOverviewDTO: null,
  dieselGeneratorOverviewDTO: null,
};
/**
 * Gives undefined for a device that got no node, which is how the charger cases tell hidden from
 * offline.
 */
const find = (source: FlowSource, id: string) => readFlowNodes(source).find((node) => node.id === id);
const read = (source: FlowSource, id: string) => {
  const node = find(source, id);
  // Keeps the last part of the translation key, so 'storage.charging' reads as 'charging', while
  // an unknown status stays null.
  return node && [node.value, node.status?.split('.').at(-1) ?? null, node.color];
};

it('tells directions in words, never by a sign', () => {
  expect(readFlowNodes({ data: live }).map(({ id, value, status }) => [id, value, status?.split('.').at(-1)])).toEqual([
    ['pv', '6 kW', 'generating'],
    ['home', '0 kW', 'standby'],
    ['battery', '2 kW', 'charging'],
    ['grid', '4 kW', 'exporting'],
  ]);
  // The text '0' counts as off grid, and the power of 4 still in the record must not be shown
  // then.
  expect(read({ data: { ...live, gridTied: '0' } }, 'grid')).toEqual(['-- kW', 'offGrid', '#FF5A52']);
  for (const data of [null, {}]) expect(read({ data }, 'pv')).toEqual(['-- kW', null, '#8A949F']);
});

it.each<[string, FlowSource, unknown]>([
  ['null in the record hides the charger', { data: live, hasChargingPile: true }, undefined],
  ['a record without the field leaves it to the device list', { data: {}, hasChargingPile: true }, ['-- kW', 'offline', '#8A949F']],
  ['online says more than an old state', { data: { chargePileOverviewDTO: { status: 0, power: 0 } }, chargingPileOnline: true }, ['0 kW', 'idle', '#71869E']],
  ['so does offline', { data: { chargePileOverviewDTO: { status: 3, power: 7 } }, chargingPileOnline: false }, ['-- kW', 'offline', '#8A949F']],
  ['an unknown state has no name', { data: { chargePileOverviewDTO: { status: 12, power: 7 } }, chargingPileOnline: true }, ['7 kW', null, '#8A949F']],
])('%s', (_, source, expected) => {
  expect(read(source, 'charger')).toEqual(expected);
});

it('runs the dots the way the energy goes, the largest flow fastest', () => {
  // With the panels at 0 the grid's 4 is the largest flow and the battery's 2 is half of it.
  const nodes = readFlowNodes({ data: { ...live, pvPower: 0 } });
  // At a width of 330 the side boxes are 94 wide and the centre spans 113 to 217, which gives the
  // x values below.
  const boxes = getFlowBoxes(330, null, false);
  const routes = Object.fromEntries(getFlowRoutes(nodes, boxes).map((route) => [route.id, route]));
  const ends = (id: string) => [0, -1].map((index) => routes[id]!.points.at(index));
  expect([routes.pv!.speed, routes.battery!.speed, routes.grid!.speed]).toEqual([0, 1.13, 1.65]);
  // The battery charges: from the centre to its box. So does what is sold, to the grid's.
  expect(ends('battery')).toEqual([
    { x: 217, y: 243 },
    { x: 236, y: 155 },
  ]);
  expect(ends('grid')).toEqual([
    { x: 113, y: 267 },
    { x: 94, y: 353 },
  ]);
});

it('moves everything below the panels when their second reading takes more lines', () => {
  // The first line is already part of the base layout, so a height of 12 shifts nothing and 24
  // shifts by 12.
  const [one, two] = [12, 24].map((height) => getFlowBoxes(330, height, false));
  expect(two!.nodes.battery.y - one!.nodes.battery.y).toBe(12);
  expect(two!.height - one!.height).toBe(12);
  expect(two!.nodes.pv.height - one!.nodes.pv.height).toBe(12);
});

it.each([
  [{ status: -1 }, 0, { state: 'alarm', count: 0 }],
  [{ status: 1 }, 3, { state: 'alarm', count: 3 }],
  [{ status: 1 }, null, { state: 'normal' }],
  [null, 0, { state: 'normal' }],
  [null, null, { state: 'unknown' }],
  [null, -1, { state: 'unknown' }],
])('reads record %j with %j alarms as %j', (data, count, expected) => {
  // A count of null or -1 tells nothing, whereas 0 is enough for 'normal' even without a record.
  expect(readSystemStatus(data, count)).toEqual(expected);
});
