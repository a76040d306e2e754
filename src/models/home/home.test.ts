/*
 * Pins down the figures and states of the home page with small tables of input and expected
 * output. They cover the text, speed and direction of power flows, the inverter's balance, the
 * parts of the house that show or link to a device, the charger's state, the length of backup and
 * the state of protection.
 */
import { expect, it } from 'vitest';
import { getBackupDuration } from './backup';
import { getProtection } from './protection';
import { formatFlowMetric, getChargerState, getFlowDirection, getFlowSpeed, getInverterOutput, hasNode, resolveDeviceLink } from './flow';

// A unit inside the text beats the one passed beside it, so '12.5kW' with 'W' stays in kW. A
// missing power shows dashes without a unit, whereas 0 is a real reading and keeps its unit.
it.each([
  [-4.7, null, { value: '4.7', unit: 'kW' }],
  ['12.5kW', 'W', { value: '12.5', unit: 'kW' }],
  ['-4.70', 'MW', { value: '4.7', unit: 'MW' }],
  [null, 'kW', { value: '--', unit: '' }],
  [0, 'kW', { value: '0', unit: 'kW' }],
  ['off', null, { value: 'off', unit: 'kW' }],
])('writes the power %s (%s)', (value, unit, expected) => {
  expect(formatFlowMetric(value, unit)).toEqual(expected);
});

// Half the cap gives half the span: 4000 - 2800 * 5 / 10 = 2600. A power of 25 is cut to the cap
// of 10 and so takes the fast time exactly.
it.each([
  [5, 1200, 4000, 10, 2600],
  [25, 1200, 4000, 10, 1200],
  [2.1, 3000, 4000, 20, 3895],
  [0, 1500, 3000, 10, 3000],
])('runs a flow of %s in the time it takes', (power, fast, slow, cap, expected) => {
  expect(getFlowSpeed(power, fast, slow, cap)).toBeCloseTo(expected);
});

// Units are converted before adding: 850 W is 0.85 kW, which the battery's -0.85 cancels out. The
// sum is rounded to three decimals, which lets the exact comparison hold for 2.49 - 0.2.
it.each([
  ['the sun feeds house and battery', { pvPower: 2.49, esPower: -0.2 }, 2.29],
  ['the grid charges the battery', { pvPower: 0, esPower: '-3' }, -3],
  ['the sun only charges the battery', { pvPower: 850, pvPowerUnit: 'W', esPower: -0.85, esPowerUnit: 'kW' }, 0],
  ['nothing is known', null, 0],
])('tells what the inverter gives when %s', (_, status, expected) => {
  expect(getInverterOutput(status)).toBe(expected);
});

it('keeps a direction until the service tells another', () => {
  // A zero is a reading and turns the flow to 'reverse'; null is none and leaves the previous
  // direction.
  expect([getFlowDirection(-2.5, 'reverse'), getFlowDirection(null, 'forward'), getFlowDirection('0', 'forward')]).toEqual(['forward', 'forward', 'reverse']);
});

it('shows what the site has, and everything while that is unknown', () => {
  // The battery is named but null, so it hides, while a status that names no part at all hides
  // nothing. The camera shows, yet has no link because its deviceId is missing.
  const status = { batteryOverviewDTO: null, pcsOverviewDTO: { containerId: 7, deviceId: ' a ' }, cameraOverviewDTO: { containerId: 7 } };
  expect([hasNode(null, 'battery'), hasNode({ status: 1 }, 'battery'), hasNode(status, 'battery'), hasNode(status, 'camera')]).toEqual([
    true,
    true,
    false,
    true,
  ]);
  expect(resolveDeviceLink(status, 'pcs')).toEqual({ containerId: '7', deviceId: 'a' });
  expect(resolveDeviceLink(status, 'camera')).toBeNull();
});

it('knows a plugged charger by its number', () => {
  // The text '3' is not matched, because the codes are compared without conversion.
  const states = [3, 5, 1, '3'].map((status) => getChargerState({ chargePileOverviewDTO: { status } }));
  expect(states).toEqual([
    { isPlugged: true, isCharging: true },
    { isPlugged: true, isCharging: false },
    { isPlugged: false, isCharging: false },
    { isPlugged: false, isCharging: false },
  ]);
});

// Rounding can fill up a day: 23.97 hours become 24.0, which must read as one day and 0.0 hours,
// not as 24.0 hours.
it.each([
  ['50', { days: 2, hours: '2.0' }],
  [5.25, { days: 0, hours: '5.3' }],
  [23.97, { days: 1, hours: '0.0' }],
  [0, null],
  ['', null],
])('splits %s hours of backup', (hours, expected) => {
  expect(getBackupDuration(hours)).toEqual(expected);
});

// Case and outer spaces of the status don't matter, and a missing alarm count reads as 0.
it.each([
  [{ videoStatus: ' NoDevice ' }, { state: 'noDevice', alarms: 0 }],
  [
    { videoStatus: 'alarm', videoAlarmCount: '2' },
    { state: 'alarm', alarms: 2 },
  ],
  [{ videoStatus: 'OFFLINE ' }, { state: 'offline', alarms: 0 }],
  [{}, { state: 'unknown', alarms: 0 }],
  [null, { state: 'unknown', alarms: 0 }],
])('reads the protection of %o', (status, expected) => {
  expect(getProtection(status, 'video')).toEqual(expected);
});
