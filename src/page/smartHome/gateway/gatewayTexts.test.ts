/*
 * Checks the texts shown for a gateway's connection and for a measured point.
 */
import { expect, it } from 'vitest';
import { getPointValue, normalizeCommunicationStatusLabel } from './gatewayTexts';

// A code of 1 or 0 beats the name; otherwise the name is matched without regard to case or outer
// spaces.
it.each([
  ['0', 'Online', '离线'],
  [1, undefined, '在线'],
  [2, ' OFFLINE ', '离线'],
  [null, 'Updating', 'Updating'],
  [undefined, undefined, ''],
])('a gateway with the status %j and the name %j is "%s"', (status, name, label) => expect(normalizeCommunicationStatusLabel(status, name)).toBe(label));

// configUnit goes before unit, and a missing value drops the unit too.
it.each([
  [{ value: 0, unit: 's', configUnit: '%' }, '0 %'],
  [{ value: '0', unit: 's' }, '0 s'],
  [{ value: 49.300000000000004, unit: '%' }, '49.3 %'],
  [{ value: '', unit: 's' }, '--'],
  [{}, '--'],
])('a point %j shows "%s"', (point, shown) => expect(getPointValue(point)).toBe(shown));
