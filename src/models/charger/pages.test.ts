import { expect, it } from 'vitest';
import { transformChargingAnalysisDetails, transformChargingAnalysisSummary } from './analysis';
import { normalizeChargingCurrent, readChargingCurrent } from './current';
import { toChargingRecord } from './records';

it.each([
  [{ chargingCount: 3.7, totalEnergyDisplay: '1,234.5 kWh' }, ['3', '1,234.5', 'kWh']],
  [{ chargingCount: -2, totalEnergyKwh: 12.5 }, ['0', '12.5', 'kWh']],
  [{ chargingCount: '', totalEnergyDisplay: 'about 5' }, ['--', 'about 5', '']],
  [undefined, ['--', '--', '']],
])('sums up %j', (data, texts) => expect(Object.values(transformChargingAnalysisSummary(data))).toEqual(texts));

it('dates a day without a text in the zone of the site', () => {
  const timestamp = Date.UTC(2026, 4, 1, 22);
  expect(
    transformChargingAnalysisDetails([{ timestamp, energyKwh: 4 }, {}], 'Europe/Berlin').map(({ dateText, energyText }) => [dateText, energyText]),
  ).toEqual([
    ['2026-05-02', '4 kWh'],
    ['--', '--'],
  ]);
});

it.each([
  [0, 'charging', undefined],
  [1, 'completed', undefined],
  ['1', 'abnormal', 'Cable pulled'],
])('a record of status %j is %s', (status, expected, abnormalReason) => {
  expect(toChargingRecord({ status, stopReason: 'Cable pulled', energyKwh: 7.25 })).toMatchObject({ status: expected, energy: '7.25kWh' });
  expect(toChargingRecord({ status, stopReason: 'Cable pulled' }).abnormalReason).toBe(abnormalReason);
});

it('refuses limits that contradict each other', () => {
  expect(readChargingCurrent({ current: 40, minCurrent: 6, maxCurrent: 32 })).toBeNull();
  expect(readChargingCurrent({ current: 16, minCurrent: 32, maxCurrent: 6 })).toBeNull();
  expect(readChargingCurrent({ current: '16', minCurrent: 6, maxCurrent: 32 })).toEqual({ current: undefined, minCurrent: 6, maxCurrent: 32 });
  expect([15.5, 3, 99].map((value) => normalizeChargingCurrent(value, 6, 32))).toEqual([16, 6, 32]);
});
