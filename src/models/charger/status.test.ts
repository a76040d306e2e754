/*
 * Checks how raw charger data becomes a mode, metric texts and duration parts, how the connector
 * toast remembers earlier modes, and how analysis rows become chart series.
 */
import { expect, it } from 'vitest';
import { transformChargingAnalysisChart } from './analysisChart';
import {
  getChargingPileConnectingOutcome,
  getChargingPileControlAction,
  getChargingPileDurationParts,
  getChargingPileHeaderStatus,
  getChargingPileMetricValues,
  shouldShowChargingPileConnectorToast,
  toChargingPileStatusSnapshot,
} from './status';

// Codes are matched as text against a mode's position in the list, so "2" works but "03" does not.
// A null or undefined status counts as 1, idle, whereas an empty text is unknown: its mode is
// undefined, though the header still shows idle and a start stays pending.
it.each([
  [undefined, 'idle', 'idle', null, 'pending'],
  [null, 'idle', 'idle', null, 'pending'],
  [0, 'offline', 'offline', null, 'failed'],
  ['2', 'connected', 'connected', 'start', 'pending'],
  [3, 'charging', 'charging', 'stop', 'started'],
  ['4', 'completed', 'completed', 'start', 'pending'],
  [7, 'unavailable', 'unavailable', null, 'failed'],
  [9, undefined, 'idle', null, 'pending'],
  ['03', undefined, 'idle', null, 'pending'],
  ['', undefined, 'idle', null, 'pending'],
])('takes the status %o for %s', (status, expected, header, action, outcome) => {
  const { mode } = toChargingPileStatusSnapshot({ status });
  expect(mode).toBe(expected);
  expect([getChargingPileHeaderStatus(mode), getChargingPileControlAction(mode), getChargingPileConnectingOutcome(mode)]).toEqual([header, action, outcome]);
});

it('writes each reading with its unit, also where the service sends a number or nothing', () => {
  const snapshot = toChargingPileStatusSnapshot({
    power: 7.2,
    powerUnit: ' kW ',
    voltage: ' 230 ',
    current: '',
    energyUnit: 'kWh',
    stopReason: '  ',
    lastCommunicationTime: '',
  });
  // A unit is appended even when the value is missing, hence "-kWh"; a missing unit leaves the
  // value alone.
  expect(getChargingPileMetricValues(snapshot)).toEqual(['7.2kW', '230', '-', '-kWh']);
  expect(snapshot).toMatchObject({ stopReason: undefined, lastCommunicationTime: '-' });
});

// Minutes are floored and negatives raised to 0. Hours don't wrap at 24, so 6000 minutes give 100
// hours. Numeric text is refused.
it.each([
  [125, { hours: '02', minutes: '05' }],
  [59.9, { hours: '00', minutes: '59' }],
  [-5, { hours: '00', minutes: '00' }],
  [6000, { hours: '100', minutes: '00' }],
  ['125', null],
  [Infinity, null],
  [undefined, null],
])('splits %o minutes', (minutes, expected) => {
  expect(getChargingPileDurationParts(minutes)).toEqual(expected);
});

it('announces a connector once for each time that it is plugged in', () => {
  const show = (mode: 'connected' | 'charging', deviceId = 'a') => shouldShowChargingPileConnectorToast(deviceId, mode);
  // The calls share one map and must run in this order. An empty id is neither announced nor
  // remembered, "b" has its own entry, and charging in between lets "a" be announced again.
  expect([show('connected'), show('connected'), show('connected', ''), show('connected', 'b'), show('charging'), show('connected')]).toEqual([
    true,
    false,
    false,
    true,
    false,
    true,
  ]);
});

// Blank or unreadable energy is expected as null, a gap distinct from a real 0.
it.each<[string, unknown, string[], (number | null)[]]>([
  [
    'by their times',
    [
      { timestamp: 3000, dateStr: 'c', fullDateStr: 'C', energyKwh: '7.5' },
      { timestamp: '1000', fullDateStr: 'a', energyKwh: '' },
      { timestamp: 2000, dateStr: ' ', fullDateStr: 'B', energyKwh: 0 },
    ],
    ['a', '2000', 'c'],
    [null, 0, 7.5],
  ],
  [
    'as they come',
    [
      { dateStr: 2, energyKwh: 'abc' },
      { timestamp: 0, energyKwh: 1 },
    ],
    ['2', '--'],
    [null, 1],
  ],
  ['of no list', { list: [] }, [], []],
])('charts the days %s', (_name, data, times, values) => {
  expect(transformChargingAnalysisChart(data)).toEqual({ times, values });
});
