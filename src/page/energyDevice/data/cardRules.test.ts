/*
 * Checks how the card rules read a battery, a meter and the layout of metrics. Details are made by
 * buildDeviceOverview from raw items rather than by hand, so a change in how it sorts items into
 * badges, primary and secondary metrics can fail these tests too.
 */
import { expect, it } from 'vitest';
import { buildDeviceOverview } from '@/models/energyDevices/deviceDetail';
import { hasPrimaryMetric, layOutMetrics, readBattery, readMeterStatus } from './cardRules';

/**
 * The group travels as a string inside JSON. Here 0 makes a badge, 1 a primary metric and 2 a
 * small card.
 */
const item = (group: number, label: string, value: unknown, field = '') => ({ label, value, field, extInfo: JSON.stringify({ group: String(group) }) });
const build = (...actionItem: object[]) => buildDeviceOverview({ actionItem }, {});

// 12.49 / 25 is just under 0.5 and rounds to level 0; 12.5 / 25 is 0.5 and rounds up to 1.
it.each([
  [85.5, '86', 3],
  [12.49, '12', 0],
  [12.5, '13', 1],
  [87.5, '88', 4],
  [120, '100', 4],
  [-3, '0', 0],
  ['--', '--', 0],
])('reads a charge of %s', (value, text, level) => {
  // Voltage comes first and the label "Charge" lacks "soc", so only the field name can lead to the
  // right metric.
  expect(readBattery(build(item(1, 'Voltage', 51), item(1, 'Charge', value, 'batterySoc')))).toMatchObject({ text, level });
});

it.each([
  ['Discharging', 'discharging'],
  ['放电中', 'discharging'],
  ['充电中', 'charging'],
  ['Standby', 'idle'],
])('takes a battery that is %s for %s', (badge, state) => {
  expect(readBattery(build(item(0, 'Status', badge), item(1, 'SOC', 50)))).toMatchObject({ state });
});

it.each([
  ['购电', { text: '购电', state: 'buying' }],
  ['Feed-out', { text: 'Feed-out', state: 'buying' }],
  ['Feed-in', { text: 'Feed-in', state: 'selling' }],
  ['--', null],
])('takes a grid that is %s for %o', (value, expected) => {
  expect(readMeterStatus(build(item(1, 'Grid feed status', value), item(1, 'Power', 1)))).toEqual(expected);
});

it('lays out small cards beside a headline, and in rows without one', () => {
  const small = [1, 2, 3, 4, 5].map((value) => item(2, `Metric ${value}`, value));
  const count = (detail: ReturnType<typeof build>) => {
    const { beside, rows } = layOutMetrics(detail);
    return [hasPrimaryMetric(detail), beside.length, rows.map((row) => row.length)];
  };
  expect(count(build(...small))).toEqual([false, 0, [2, 2, 1]]);
  // Three small metrics are left: two stand beside the headline and one fills a row.
  expect(count(build(item(1, 'Power', 1), ...small.slice(2)))).toEqual([true, 2, [1]]);
});
