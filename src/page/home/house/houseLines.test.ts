/*
 * Checks the geometry of the house: that lines meet their devices, appear only with them and run
 * the right way, and that touch areas stay apart. Most cases start from the sample powers and a
 * fully equipped house, change a few fields through `draw` and look lines up by key.
 */
import { expect, it } from 'vitest';
import type { HomeFlowData } from '../flow';
import { fitDeviceLine, getHouseLines, getTrack, type HousePresence } from './houseLines';
import { DEVICES, devicePoint, getTouchAreas, type Box } from './layout';
import { SAMPLE_FLOW } from './sampleFlow';

const GRID_TOP = 64;
const full: HousePresence = { hasBox: true, hasBattery: true, hasCharger: true, hasGenerator: true, isPlugged: true, isCharging: true };
const draw = (data: Partial<HomeFlowData> = {}, presence: Partial<HousePresence> = {}) =>
  Object.fromEntries(getHouseLines({ ...SAMPLE_FLOW, ...data }, { ...full, ...presence }, GRID_TOP).map((line) => [line.key, line]));

/**
 * The slack lets a line end a little outside a picture; the touch area test passes 0 to be exact.
 */
const isAt = (box: Box, { x, y }: { x: number; y: number }, slack = 4.5) =>
  x >= box.x - slack && x <= box.x + box.width + slack && y >= box.y - slack && y <= box.y + box.height + slack;

// `null` marks an end that meets no device: the grid's card, the roof and the socket of the loads.
it.each<[string, boolean, keyof typeof DEVICES | null, keyof typeof DEVICES | null]>([
  ['grid', true, null, 'distributionBox'],
  ['grid', false, null, 'pcs'],
  ['pv', true, null, 'pcs'],
  ['battery', true, 'pcs', 'battery'],
  ['boxInverter', true, 'distributionBox', 'pcs'],
  ['boxCharge', true, 'distributionBox', 'chargePile'],
  ['generator', true, 'distributionBox', 'dieselGenerator'],
  ['generator', false, 'pcs', 'dieselGenerator'],
  ['load', true, 'distributionBox', null],
  ['load', false, 'pcs', null],
])('leads the line "%s" from device to device (box: %s)', (key, hasBox, from, to) => {
  const track = getTrack(draw({}, { hasBox })[key]!);
  if (from) expect(isAt(DEVICES[from], track[0]!)).toBe(true);
  if (to) expect(isAt(DEVICES[to], track.at(-1)!)).toBe(true);
});

// With a box the scale is 194.75 / 201.25, about 0.968, and the path's last x of 0.75 lands at 60
// + 0.73. A precision of 0 allows a difference below 0.5.
it('starts the line of the grid below its card and ends that of the loads at the socket', () => {
  const { grid, load } = draw();
  expect(getTrack(grid!)[0]!.y).toBeCloseTo(GRID_TOP);
  expect(getTrack(load!).at(-1)!.x).toBeCloseTo(60.7, 0);
});

it('draws only the lines of devices that are there', () => {
  const keys = (presence: Partial<HousePresence>) => Object.keys(draw({}, presence)).sort().join();
  // Without a box its two lines go, though the charger and its cable stay.
  expect(keys({ hasBox: false, hasGenerator: false })).toBe('battery,chargingCable,grid,load,pv');
  expect(keys({ hasBattery: false, hasGenerator: false, isPlugged: false })).toBe('boxCharge,boxInverter,grid,load,pv');
});

it('lets energy run the way it goes', () => {
  const ways = (data: Partial<HomeFlowData>) => {
    const { grid, battery, boxInverter } = draw(data);
    // Gives `false` for a line without power, otherwise its direction.
    return [grid, battery, boxInverter].map((line) => line!.power > 0 && line!.direction);
  };
  // Powers may come as text or below zero and still count as flow. "reverse" on `boxInverter`
  // means from the inverter to the box.
  expect(ways({ pvPowerKw: 5, storagePowerKw: '-2', storageDirection: 'forward', gridDirection: 'reverse' })).toEqual(['reverse', 'forward', 'reverse']);
  expect(ways({ pvPowerKw: 0, storagePowerKw: -2, storageDirection: 'forward', gridDirection: 'forward' })).toEqual(['forward', 'forward', 'forward']);
  expect(ways({ pvPowerKw: null, storagePowerKw: 0, gridOutputKw: 'n/a' })).toEqual([false, false, false]);
  expect(draw({}, { isCharging: false }).chargingCable!.power).toBe(0);
});

it('fits a drawing between two points, or draws none', () => {
  const [pA, pB] = [
    { x: 0, y: 0 },
    { x: 10, y: 20 },
  ];
  // The scales are 20 / 10 = 2 and 20 / 20 = 1, so the margin of 3 becomes 6 across and 3 down,
  // and the stroke 4 * 2 / 1.
  expect(fitDeviceLine({ x: 100, y: 100 }, { x: 120, y: 120 }, pA, pB, 10, 20)).toEqual({ box: { x: 94, y: 97, width: 32, height: 26 }, strokeWidth: 8 });
  expect(fitDeviceLine({ x: 100, y: 100 }, { x: 90, y: 120 }, pA, pB, 10, 20)).toBeNull();
  expect(fitDeviceLine(null, { x: 90, y: 120 }, pA, pB, 10, 20)).toBeNull();
});

it('gives each device its own place to tap, around its picture', () => {
  const areas = getTouchAreas(Object.keys(DEVICES) as (keyof typeof DEVICES)[]);
  for (const area of areas) {
    expect(isAt(area, devicePoint(area.name, 0, 0), 0) && isAt(area, devicePoint(area.name, 1, 1), 0)).toBe(true);
    for (const other of areas.filter(({ name }) => name !== area.name)) {
      // Areas may share an edge but not overlap.
      const isApart = area.x + area.width <= other.x || other.x + other.width <= area.x || area.y + area.height <= other.y || other.y + other.height <= area.y;
      expect(isApart, `${area.name} and ${other.name}`).toBe(true);
    }
  }
  // No neighbour limits the camera: 11 + 2 * 18 = 47.
  expect(areas.find(({ name }) => name === 'camera')).toMatchObject({ width: 47, height: 47 });
});
