/*
 * Checks how a climate summary is drawn from the shapes that device values come in, and when
 * placeholders or null take its place.
 */
import { expect, it } from 'vitest';
import { resolveRoomClimateSummary } from './roomClimate';

/**
 * The second argument adds fields to the sensor or overrides them.
 */
const sensor = (realData: unknown, more = {}) => ({ deviceTypeId: 'temperatureHumiditySensor', realData, ...more });

/**
 * The first point is shown as it is; the second is put together from 48 and its unit.
 */
const points = [
  { field: 'temperatureHumiditySensor_temperature_yc', displayValue: '21.5℃' },
  { field: 'temperatureHumiditySensor_humidity_yc', dataValue: 48, unit: '%' },
];

// A bare 0 must come out as '0', not as the placeholder.
it.each([
  ['a list of points', [{ deviceTypeId: 'smartSocket' }, sensor(points)], { temperature: '21.5℃', humidity: '48%' }],
  ['values by name', [sensor({ humidity: 0, temp: { value: 20, unit: '℃' } })], { temperature: '20℃', humidity: '0' }],
  ['an offline sensor', [sensor(points, { communicationStatus: 0 })], { temperature: '--', humidity: '--' }],
  ['a sensor without values', [sensor(null)], { temperature: '--', humidity: '--' }],
  ['no sensor', [{ deviceTypeId: 'smartSocket', realData: points }], null],
])('tells the climate of a room with %s', (_name, devices, climate) => expect(resolveRoomClimateSummary(devices)).toEqual(climate));
