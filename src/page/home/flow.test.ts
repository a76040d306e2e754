/*
 * Checks the functions that turn a site's live record into what the house picture shows: figures,
 * speed and direction of a flow, inverter output, device links and which devices exist. Plain
 * values go in and results are compared, with nothing rendered. Several rows cover missing input,
 * because unknown must not read as absent.
 */
import { expect, it } from 'vitest';
import {
  formatFlowMetric,
  getFlowDirection,
  getFlowSpeed,
  getInverterOutput,
  hasBattery,
  isChargingPilePlugged,
  resolveDeviceLink,
  resolveDeviceLinks,
  toHomeFlowData,
} from './flow';
import { hasHomeDevice, resolveHasDistributionBox } from './presence';

// A unit inside the text wins over the one passed, so '12.5kW' with 'W' stays kW; kW fills in when
// neither tells. A missing power gets no unit at all.
it.each([
  [-4.7, null, { value: '4.7', unit: 'kW' }],
  ['12.5kW', 'W', { value: '12.5', unit: 'kW' }],
  ['-4.70', 'MW', { value: '4.7', unit: 'MW' }],
  [null, 'kW', { value: '--', unit: '' }],
  [0, 'kW', { value: '0', unit: 'kW' }],
  ['off', null, { value: 'off', unit: 'kW' }],
  [-2.5999999999999996, 'kW', { value: '2.6', unit: 'kW' }],
  [1.1102230246251565e-16, 'kW', { value: '0', unit: 'kW' }],
])('writes the power %s (%s)', (value, unit, expected) => {
  expect(formatFlowMetric(value, unit)).toEqual(expected);
});

// First row: 4000 - (2800 * 5) / 10 = 2600. A power of 25 is capped at 10 and gives the fast time.
it.each([
  [5, 1200, 4000, 10, 2600],
  [25, 1200, 4000, 10, 1200],
  [2.1, 3000, 4000, 20, 3895],
  [0, 1500, 3000, 10, 3000],
])('runs a flow of %s in the time it takes', (power, fast, slow, cap, expected) => {
  expect(getFlowSpeed(power, fast, slow, cap)).toBeCloseTo(expected);
});

// Both powers become kilowatts before they are added, so 850 W and -0.85 kW cancel out.
it.each([
  ['the sun feeds house and battery', { pvPower: 2.49, esPower: -0.2 }, 2.29],
  ['the grid charges the battery', { pvPower: 0, esPower: '-3' }, -3],
  ['the sun only charges the battery', { pvPower: 850, pvPowerUnit: 'W', esPower: -0.85, esPowerUnit: 'kW' }, 0],
  ['nothing is known', null, 0],
])('tells what the inverter gives when %s', (_, status, expected) => {
  expect(getInverterOutput(toHomeFlowData(status, { gridDirection: 'forward', storageDirection: 'forward' }))).toBe(expected);
});

it('keeps a direction until the service tells another', () => {
  // Each starts from the opposite direction, so only the power can bring the result; 0 counts as
  // reverse.
  const told = [getFlowDirection(-2.5, 'reverse'), getFlowDirection('0', 'forward')];
  const untold = [null, '', '--', { value: 2 }].map((power) => getFlowDirection(power, 'forward'));
  expect([...told, ...untold]).toEqual(['forward', 'reverse', 'forward', 'forward', 'forward', 'forward']);
});

it('leads to a device only with both of its ids', () => {
  // The ids come out as trimmed text, 7 as '7'; the camera lacks a deviceId.
  const status = { pcsOverviewDTO: { containerId: 7, deviceId: ' a ' }, cameraOverviewDTO: { containerId: 7 } };
  const links = resolveDeviceLinks(null, status);
  expect(resolveDeviceLink(links, 'pcs')).toMatchObject({ containerId: '7', deviceId: 'a', config: { deviceTypeId: 'pcs' } });
  expect(resolveDeviceLink(links, 'camera')).toBeNull();
  // The selected site tells nothing of its devices.
  expect(resolveDeviceLinks(null, { containerId: 7 })).toBeNull();
});

// Neither list names a charger, yet it stays true: only the box is ruled out by a list here. In a
// live record a null overview beats hasDistributionBox.
it.each<[string, unknown, { box: boolean; charger: boolean }]>([
  ['nothing', null, { box: true, charger: true }],
  ['the selected site', { containerId: 7, status: 4 }, { box: true, charger: true }],
  ['a live record', { distributionBoxOverviewDTO: null, chargePileOverviewDTO: {}, hasDistributionBox: true }, { box: false, charger: true }],
  ['a live record without the device', { pcsOverviewDTO: null }, { box: false, charger: false }],
  ['flags', { chargePile: '?', chargePileEnabled: ' FALSE ', distributionBox: 0 }, { box: false, charger: false }],
  ['flags further in', { data: { config: { hasChargingPile: 0, distributionBoxEnabled: '1' } } }, { box: true, charger: false }],
  ['a list of devices', { deviceList: ['pcs', { deviceName: 'Smart Distribution-Box' }] }, { box: true, charger: true }],
  ['a list without a box', { data: [{ type: 'pcs' }, 5] }, { box: false, charger: true }],
])('reads from %s which devices a site has', (_, config, expected) => {
  expect({ box: resolveHasDistributionBox(config), charger: hasHomeDevice(config, 'chargePile') }).toEqual(expected);
});

// Once a site tells of its devices, an unlisted battery needs a power or a charge to show.
it('shows a battery that is not listed while its figures arrive', () => {
  const site = { pcsOverviewDTO: {} };
  expect([hasBattery(null, null, null), hasBattery(site, null, 84), hasBattery(site, null, null), hasBattery({}, null, null)]).toEqual([
    true,
    true,
    false,
    true,
  ]);
});

// The comparison is strict, so the text '3' doesn't count as plugged.
it('knows a plugged charger by its number', () => {
  expect([2, 3, 4, 5, 1, 0, 6, '3', undefined].map(isChargingPilePlugged)).toEqual([true, true, true, true, false, false, false, false, false]);
});
