/*
 * Checks how loose service rows become modules, overviews and logs, with most weight on values
 * that are missing or come as text. The overview tests run on a frozen clock, because the last
 * change of strategy is shown or dropped by its age. The log tests send one set of records and
 * operations through both composers, to show where they part at the start of the range.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { formatMetricValue, resolveModuleIndicator, transformBreaker, transformRelay } from './modules';
import {
  composeSmartPanelModeLogs,
  composeSmartPanelOverview,
  composeSmartPanelV2History,
  composeSmartPanelV2Overview,
  transformOperation,
  transformSmartPanelOverview,
  transformSmartPanelRunStatusOptions,
} from './panelRecords';

// An empty `communicationStatus` is skipped, so `communicationNormal` decides. An `alarmStatus` of
// 0 rules out an alarm but does not prove that the module is online, hence undefined in the last
// row.
it.each([
  [{ communicationStatus: 1, alarmStatus: '2' }, 'alarm'],
  [{ communicationStatus: 1, faultStatusName: '故障' }, 'alarm'],
  [{ communicationStatus: '', communicationNormal: 0 }, 'offline'],
  [{ communicationStatusName: 'Offline' }, 'offline'],
  [{ communicationNormal: 2, alarmStatus: 0 }, 'online'],
  [{ alarmStatus: 0 }, undefined],
])('a module with %j is %s', (row, expected) => expect(resolveModuleIndicator(row)).toBe(expected));

it('reads breakers and relays', () => {
  const breaker = transformBreaker({
    breakerId: 'QF 3',
    breakerMeaning: 'PV',
    status: '1',
    voltage: '229.6',
    voltageUnit: 'V',
    power: 1.234,
    powerUnit: 'kW',
    current: 5,
  });
  // Without a `breakerName` the id stands in for the key, but `name` stays undefined.
  expect(breaker).toMatchObject({ id: 'QF 3', name: undefined, nameKey: 'qf3', displayName: 'PV', closed: true, statusAvailable: true });
  // Numbers sent as text are rounded like any other, 229.6 to 230. The current has no unit, which
  // leaves the space after "5.0", and the two metrics that were not sent give the placeholder.
  expect(breaker.metrics.map(formatMetricValue)).toEqual(['230 V', '5.0 ', '1.23 kW', '--', '--']);
  expect(transformBreaker({})).toMatchObject({ id: '--', nameKey: '', closed: false, statusAvailable: false });
  expect(transformRelay({ deviceName: 'KM 1', status: 0 })).toMatchObject({
    nameKey: 'km1',
    descriptionKey: 'km1Description',
    closed: false,
    statusAvailable: true,
  });
});

it('tells what was switched', () => {
  // The id joins code, time and place in the list. Lower-case "ka2" still counts as a relay.
  expect(transformOperation({ breakerName: 'ka2', status: 1, operationTime: '7' }, 3)).toMatchObject({ id: 'ka2-7-3', targetType: 'relay', state: 'closed' });
  expect(transformOperation({ breakerId: 'QF3' }, 0)).toMatchObject({ code: 'QF3', targetType: 'breaker', statusAvailable: false });
  // An option whose code is no number is dropped, and "2" becomes the number 2.
  expect(transformSmartPanelRunStatusOptions([{ code: 'x' }, { code: '2', meaning: 'On' }])).toEqual([{ code: 2, strategy: 'gridConnected', label: 'On' }]);
  expect(transformSmartPanelRunStatusOptions({})).toEqual([]);
});

describe('the overview', () => {
  // Noon on the last day of March in a leap year. One month back names a day that February lacks,
  // so the limit rolls on to noon on the second of March, which is why the third is told and the
  // first is not.
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 31, 12) }));
  // Puts the real clock back, so the frozen one does not reach the tests after this block.
  afterEach(() => void vi.useRealTimers());
  const noon = (month: number, day: number) => new Date(2024, month - 1, day, 12).getTime();

  it('knows what is not known', () => {
    const record = composeSmartPanelOverview({
      request: { deviceId: ' 7 ' },
      power: { totalPower: '3', totalPowerEnable: true, pvPower: 2, pvEnable: 'true' },
    });
    // The device id is trimmed and also serves as serial number. With no monitor data the status
    // reads offline, and `statusAvailable` tells that this is not a report.
    expect(record).toMatchObject({ deviceId: '7', serialNumber: '7', deviceName: 'Smart Panel', status: 'offline', statusAvailable: false, totalPower: 3 });
    expect(record.energyNodes.map(({ key }) => key)).toEqual(['pv', 'grid', 'storage', 'diesel', 'nonBackupLoad', 'chargingPile', 'backupLoad']);
    // The text "true" does not enable a node; only the boolean does.
    expect(record.energyNodes[0]).toEqual({ key: 'pv', power: 2, unit: 'kW', enabled: false, available: true });
    expect(transformSmartPanelOverview(record, 'UTC')).not.toHaveProperty('latestStrategyChange');
  });

  it.each([
    [noon(3, 3), true],
    [noon(3, 1), false],
  ])('tells a change of strategy for a month', (switchTime, isTold) => {
    const latestSwitch = { switchTime, previousStatusCode: 2, currentStatus: 'Off-grid' };
    const { latestStrategyChange } = transformSmartPanelOverview(composeSmartPanelOverview({ request: {}, latestSwitch }), null);
    const change = {
      previous: 'gridConnected',
      previousAvailable: true,
      current: 'offGridBackup',
      currentLabel: 'Off-grid',
      changedAtText: '2024-03-03 12:00:00',
    };
    if (isTold) expect(latestStrategyChange).toMatchObject(change);
    else expect(latestStrategyChange).toBeUndefined();
  });

  it('reads newer panels by their own codes', () => {
    const monitor = { onlineStatus: 1, latestUpdateTime: Date.UTC(2024, 0, 2), strategy: 4 };
    // Code 6 has a strategy name and still counts as not available. The run mode is not available
    // either, as this composer does not hand one on.
    const record = composeSmartPanelV2Overview(
      { request: {}, monitor, latestSwitch: { switchTime: Date.UTC(2024, 0, 1), previousStrategyCode: 6, currentStrategyCode: 1 } },
      'UTC',
    );
    expect(record).toMatchObject({
      status: 'online',
      statusAvailable: true,
      strategy: 'offGrid',
      strategyAvailable: true,
      runModeAvailable: false,
      updatedAtText: '2024-01-02 00:00:00',
      latestStrategyChange: { previous: 'factoryStopped', previousAvailable: false, current: 'economy', changedAtText: '2024-01-01 00:00:00' },
    });
  });
});

it('gives each change the operations since the one before', () => {
  // Two of the four records drop out, one for lying beyond 50 and one for having no time.
  const records = [{ recordTime: 20, runStatus: 2 }, { recordTime: 40, modeName: 'Control mode', mode: 0 }, { recordTime: 99 }, { recordTime: null }];
  const operations = [10, 15, 20, 21, 40, 41].map((operationTime) => ({ operationTime, diCode: 'di1', status: 1 }));
  const times = (logs: { operations: { changedAt: number }[] }[]) => logs.map((log) => log.operations.map(({ changedAt }) => changedAt));

  const logs = composeSmartPanelModeLogs(records, operations, 10, 50);
  expect(logs).toMatchObject([
    { id: 'mode-40-0', type: 'runMode', current: 'manual' },
    { id: 'mode-20-1', type: 'strategy', current: 'gridConnected' },
  ]);
  // An operation at the very moment of a change belongs to that change, as 40 and 20 show. The one
  // at 41 comes after the newest change and belongs to none, and the one at 10 lies on the start,
  // which does not count here.
  expect(times(logs)).toEqual([
    [40, 21],
    [20, 15],
  ]);
  // Here the first moment of the range counts as well.
  const history = composeSmartPanelV2History(records, operations, 10, 50);
  expect(times(history)).toEqual([
    [40, 21],
    [20, 15, 10],
  ]);
  expect(history[1]!.operations[0]).toMatchObject({ id: 'di1-20-0', code: 'DI1', targetKey: 'di1', state: 'closed', statusAvailable: true });
  // Operations alone make no log: without a record in the range the result is empty.
  expect(composeSmartPanelModeLogs(records, operations, 50, 60)).toEqual([]);
});
