/*
 * Checks how raw service records become what a panel's screens show: strategy words, module
 * states, switch operations, the overview, the log of changes and the controller. Several cases
 * run a compose function and hand its record to the matching transform function, so they cover
 * both steps at once. Only the overview cases replace the clock, since one of them depends on the
 * current date; they put the real one back afterwards.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { composeSmartPanelRoru, toSmartPanelApiRequest, transformSmartPanelRoru } from './controller';
import { formatMetricValue, resolveModuleIndicator, transformBreaker, transformRelay } from './uncalled/modules';
import {
  composeSmartPanelModeLogs,
  composeSmartPanelOverview,
  composeSmartPanelV2History,
  composeSmartPanelV2Overview,
  transformOperation,
  transformSmartPanelOverview,
  transformSmartPanelRunStatusOptions,
} from './uncalled/smartPanelRecords';
import {
  getSmartPanelStrategyColor,
  hasNumericValue,
  hasV2StrategyValue,
  resolveSmartPanelRunMode,
  resolveSmartPanelStrategy,
  resolveSmartPanelV2Strategy,
} from './strategyWords';

describe('the words of a panel', () => {
  // Code 9 lies past the eight known codes, so in those rows the words decide alone. "Non-backup
  // maintenance" also holds "backup maintenance", which is why the order of the patterns matters.
  // Blank words leave the choice to the code, and "abc", being no number, is read as code 0.
  it.each([
    [9, 'Non-backup maintenance', 'nonBackupMaintenance'],
    [9, 'Backup Maintenance', 'backupMaintenance'],
    [9, 'Grid fault stop', 'gridFaultStopped'],
    [9, '电网故障停机', 'gridFaultStopped'],
    [9, '电网停机', 'gridStopped'],
    ['2', ' ', 'gridConnected'],
    [3, undefined, 'offGridBackup'],
    [9, '', 'factoryStopped'],
    ['abc', null, 'factoryStopped'],
  ])('call strategy %j "%s" %s', (code, meaning, expected) => expect(resolveSmartPanelStrategy(code, meaning)).toBe(expected));

  it('count from 1 on newer panels', () => {
    // The same number means something else here than on older panels: 2 is exportPriority, not
    // gridConnected. Both 6 and null end as factoryStopped.
    expect([1, '2', 3, 4, 5, 6, null].map(resolveSmartPanelV2Strategy)).toEqual([
      'economy',
      'exportPriority',
      'longestBackup',
      'offGrid',
      'gridConnected',
      'factoryStopped',
      'factoryStopped',
    ]);
    // Code 6 without words counts as no strategy at all, while words without a code are enough.
    expect([hasV2StrategyValue(5, ''), hasV2StrategyValue(6, ' '), hasV2StrategyValue(null, 'Own')]).toEqual([true, false, true]);
  });

  it('tell a missing run mode from 0', () => {
    // Number(null) is 0 and so gives manual, but Number(undefined) is NaN and gives automatic. The
    // mode alone can't show that a reading is missing; hasNumericValue below does.
    expect(['0', 0, null, 1, undefined].map(resolveSmartPanelRunMode)).toEqual(['manual', 'manual', 'manual', 'automatic', 'automatic']);
    expect([' ', '12.5', null, 0, 'x'].map(hasNumericValue)).toEqual([false, true, false, true, false]);
  });

  it('have the colour of what they mean', () => {
    expect((['gridConnected', 'gridFaultStopped', 'economy'] as const).map(getSmartPanelStrategyColor)).toEqual(['#36c763', '#666a73', '#ff9f0a']);
  });
});

// An alarm or a fault wins over a working connection. A blank communicationStatus gives way to
// communicationNormal, where 2 still means online, unlike in the controller's record, where only 1
// does. An alarmStatus of 0 says nothing about the connection, so the result stays undefined.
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
  expect(breaker).toMatchObject({ id: 'QF 3', name: undefined, nameKey: 'qf3', displayName: 'PV', closed: true, statusAvailable: true });
  // The metrics keep their own order, voltage, current, power, whatever the order of the input.
  // Each has its own precision: 229.6 becomes 230, 5 becomes 5.0 and 1.234 becomes 1.23. The
  // current came without a unit, which leaves the space at its end.
  expect(breaker.metrics.map(formatMetricValue)).toEqual(['230 V', '5.0 ', '1.23 kW', '--', '--']);
  expect(transformBreaker({})).toMatchObject({ id: '--', nameKey: '', closed: false, statusAvailable: false });
  // A status of 0 is a reading, so it is available although the relay is open.
  expect(transformRelay({ deviceName: 'KM 1', status: 0 })).toMatchObject({
    nameKey: 'km1',
    descriptionKey: 'km1Description',
    closed: false,
    statusAvailable: true,
  });
});

it('tells what was switched', () => {
  // The id joins code, time and the position passed as second argument, so two operations with the
  // same code and time still differ.
  expect(transformOperation({ breakerName: 'ka2', status: 1, operationTime: '7' }, 3)).toMatchObject({ id: 'ka2-7-3', targetType: 'relay', state: 'closed' });
  expect(transformOperation({ breakerId: 'QF3' }, 0)).toMatchObject({ code: 'QF3', targetType: 'breaker', statusAvailable: false });
  // An option whose code is no number is dropped, and "2" comes out as the number 2. The word
  // follows the older panels' codes; the service's own text is kept as the label.
  expect(transformSmartPanelRunStatusOptions([{ code: 'x' }, { code: '2', meaning: 'On' }])).toEqual([{ code: 2, strategy: 'gridConnected', label: 'On' }]);
  expect(transformSmartPanelRunStatusOptions({})).toEqual([]);
});

describe('the overview', () => {
  // Month 2 is March, so now is noon on 31 March 2024, local time.
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 31, 12) }));
  afterEach(() => void vi.useRealTimers());
  // Takes months from 1, while Date counts them from 0. Local noon matches the text expected below
  // in any time zone.
  const noon = (month: number, day: number) => new Date(2024, month - 1, day, 12).getTime();

  it('knows what is not known', () => {
    const record = composeSmartPanelOverview({
      request: { deviceId: ' 7 ' },
      power: { totalPower: '3', totalPowerEnable: true, pvPower: 2, pvEnable: 'true' },
    });
    expect(record).toMatchObject({ deviceId: '7', serialNumber: '7', deviceName: 'Smart Panel', status: 'offline', statusAvailable: false, totalPower: 3 });
    expect(record.energyNodes.map(({ key }) => key)).toEqual(['pv', 'grid', 'storage', 'diesel', 'nonBackupLoad', 'chargingPile', 'backupLoad']);
    // The text "true" doesn't enable a node, only the boolean would; its power is available all
    // the same.
    expect(record.energyNodes[0]).toEqual({ key: 'pv', power: 2, unit: 'kW', enabled: false, available: true });
    // Without a latest switch the property itself must be absent, not just undefined.
    expect(transformSmartPanelOverview(record, 'UTC')).not.toHaveProperty('latestStrategyChange');
  });

  // Seen from 31 March, the 3rd is 28 days back and the 1st is 30. The limit has to fall between
  // them; one clamped to 29 February would let the second row in.
  it.each([
    [noon(3, 3), true],
    [noon(3, 1), false],
  ])('tells a change of strategy for a month', (switchTime, isTold) => {
    // The previous strategy comes as a code and the current one as words, so both ways of reading
    // are covered.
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
    // This change is 90 days old on the replaced clock and is still reported: the month's limit
    // doesn't apply here. The time zone goes straight to the compose step.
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
  // Of these, 99 lies outside the range from 10 to 50 and null has no time, so two changes remain.
  // A modeName marks a change of run mode; the record without one is a change of strategy.
  const records = [{ recordTime: 20, runStatus: 2 }, { recordTime: 40, modeName: 'Control mode', mode: 0 }, { recordTime: 99 }, { recordTime: null }];
  const operations = [10, 15, 20, 21, 40, 41].map((operationTime) => ({ operationTime, diCode: 'di1', status: 1 }));
  const times = (logs: { operations: { changedAt: number }[] }[]) => logs.map((log) => log.operations.map(({ changedAt }) => changedAt));

  const logs = composeSmartPanelModeLogs(records, operations, 10, 50);
  expect(logs).toMatchObject([
    { id: 'mode-40-0', type: 'runMode', current: 'manual' },
    { id: 'mode-20-1', type: 'strategy', current: 'gridConnected' },
  ]);
  // Newest first. The change at 40 takes what came after 20 up to and including 40; the one at 20
  // takes what came after the start, 10. The operation at 41 follows the last change and belongs
  // to none.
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
  expect(composeSmartPanelModeLogs(records, operations, 50, 60)).toEqual([]);
});

describe('the controller', () => {
  // Runs both steps, so the rows are checked as they are shown.
  const compose = (monitor: object, contacts: unknown = [], brief: object = {}) =>
    transformSmartPanelRoru(composeSmartPanelRoru({ ...monitor }, contacts, { ...brief }));
  // Dropped rows are missing from this object, so toEqual also proves which rows vanish.
  const rows = (record: ReturnType<typeof compose>) => Object.fromEntries(record.deviceInfo.map(({ key, value }) => [key, value]));

  it.each([
    [16, 37.5, 6],
    ['3.9', '33.3', 1.3],
  ])('uses %s × %s % of its memory', (memSize, memRate, memoryUsed) => {
    expect(compose({ memSize, memRate })).toMatchObject({ memoryUsed, memoryAvailable: true, cpuAvailable: false });
  });

  it('says how it runs', () => {
    expect(rows(compose({ communicationNormal: '1', mode: 0, runStatus: 3 }))).toEqual({
      communicationStatus: 'online',
      runMode: 'manual',
      strategy: 'offGridBackup',
    });
    // A blank reading must not pass for offline: the three rows stay, with dashes.
    expect(rows(compose({ communicationNormal: '' }))).toEqual({ communicationStatus: '--', runMode: '--', strategy: '--' });
    // The row comes first only because the brief is empty and the rows before it are dropped.
    expect(compose({ communicationNormal: 2 }).deviceInfo[0]).toMatchObject({ value: 'offline', status: 'offline' });
  });

  it('finds what its panel’s record says, in any spelling', () => {
    const extendAttrs = [
      { type: 'x', value: 1 },
      { englishName: 'Software_Version', value: ' 2.1 ' },
      { chineseName: '操作系统', value: 'Linux' },
    ];
    const record = compose({}, [], { deviceName: 'A', extendAttrs });
    expect(record).toMatchObject({ firmwareVersion: '2.1', operatingSystem: 'Linux' });
    expect(rows(record)).toMatchObject({ gatewayName: 'A', softwareVersion: '2.1' });
  });

  it('numbers inputs without a name', () => {
    expect(compose({}, [{ pointName: 'DI1', status: '1' }, {}]).dryContacts).toEqual([
      { id: 'DI1', nameKey: 'di1', displayName: 'DI1', active: true, statusAvailable: true },
      { id: 'DI2', nameKey: 'di2', displayName: undefined, active: false, statusAvailable: false },
    ]);
  });

  it('is asked only for a known panel', () => {
    expect(toSmartPanelApiRequest({ deviceId: ' 7 ', homeId: 1 })).toEqual({ homeId: '1', smartPanelId: '7' });
    // An id of blanks is as good as none.
    expect(() => toSmartPanelApiRequest({ deviceId: ' ', homeId: 1 })).toThrow('requires homeId and deviceId');
  });
});
