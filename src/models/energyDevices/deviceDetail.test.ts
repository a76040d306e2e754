/*
 * Checks the detail of a device from raw items to finished view: the headline metric, the sorting
 * by group, the fallbacks, the badge colours, the running and settings sections, and the branches
 * of a meter. The inputs are small hand-made trees that mix numbers, padded text, nulls and broken
 * JSON, because the builders must cope with these. The helpers inGroup, overview, ofBranch and
 * readMeter wrap bare items in the shape the builders expect.
 */
import { expect, it } from 'vitest';
import { getDeviceBadgeColor } from './badgeColor';
import { buildDeviceOverview } from './deviceDetail';
import { buildDeviceSections } from './deviceSections';
import { buildMeterOverview } from './meterBranches';

/**
 * The group travels as JSON text inside extInfo, which the builder parses again.
 */
const inGroup = (group: string, item: object) => ({ ...item, extInfo: JSON.stringify({ group }) });
const overview = (...actionItem: object[]) => buildDeviceOverview({ actionItem }, {});

// The cases follow the order of preference. In the first, "Grid status" also has the unit kW, yet
// it is passed over because "buy" makes it a direction; in the second, "n/a" is no number and "7"
// is.
it.each([
  [
    'the active power, past a direction and a voltage',
    [
      { label: 'Grid status', value: 'buy', unit: 'kW' },
      { label: 'Voltage', value: 230, unit: 'V' },
      { label: 'Active power', value: '1.5', unit: 'kW' },
    ],
    'Active power',
  ],
  [
    'the first number',
    [
      { label: 'Voltage', value: 'n/a' },
      { label: 'Current', value: '7' },
    ],
    'Current',
  ],
  [
    'the first that measures',
    [
      { label: '电网状态', value: '售电' },
      { label: 'Mode', value: 'eco' },
    ],
    'Mode',
  ],
  ['a direction when there is no more', [{ label: 'Grid status', value: 'sell' }], 'Grid status'],
])('puts first %s', (_name, items, label) => {
  const { primaryMetric, primaryMetrics } = overview(...items.map((item) => inGroup('1', item)));
  expect(primaryMetric.label).toBe(label);
  expect(primaryMetrics).toHaveLength(items.length);
});

// Group 0 reads only `value`, so "Running" in `valueShow` makes no badge. In group 2 a blank
// `value` gives way to `valueShow`, but in group 3 a "-" counts as given and shows as "--". Group
// 4 and items with unreadable extInfo appear nowhere.
it('sorts the items of a device by their groups', () => {
  const detail = overview(
    inGroup('0', { field: 'state', value: ' 充电中 ', valueShow: 'no' }),
    inGroup('0', { value: '', valueShow: 'Running' }),
    inGroup('2', { label: null, value: ' ', valueShow: 12.5, unit: 'kWh' }),
    inGroup('3', { label: 'Model', value: '-', valueShow: 'X1', unit: 'V' }),
    inGroup('4', { label: 'Other' }),
    { label: 'Loose', extInfo: 'broken' },
    { label: 'Looser', extInfo: null },
  );
  expect(detail).toEqual({
    overview: {
      deviceName: '--',
      deviceTypeName: undefined,
      sn: '--',
      alarmStatus: null,
      badges: [{ key: 'state', label: '充电中', bgColor: '#4b3a16', textColor: '#fa8c16' }],
      group3Metrics: [{ key: 'group3-0', label: 'Model', value: '--', unit: '' }],
    },
    primaryMetric: { key: 'primary', label: '--', value: '--', unit: '' },
    primaryMetrics: [],
    secondaryMetrics: [{ key: '0', label: '--', value: '12.5', unit: 'kWh' }],
  });
});

// A "--" from the service counts as no name, so the query fills in. An alarmStatus of 0 is an
// answer and must not be replaced by the "1" of the query.
it('falls back to what is known of the device', () => {
  const query = { deviceName: 'Roof', sn: 'S1', alarmStatus: '1' };
  const known = { deviceName: 'Roof', sn: 'S1', alarmStatus: '1' };
  expect(buildDeviceOverview({}, query).overview).toMatchObject(known);
  expect(buildDeviceOverview({ deviceInfo: { deviceName: '--', assetNo: null, alarmStatus: null } }, query).overview).toMatchObject(known);
  const info = { deviceName: 'Attic', assetNo: 7, alarmStatus: 0, deviceTypeName: ' PV ' };
  expect(buildDeviceOverview({ deviceInfo: info }, query).overview).toMatchObject({ deviceName: 'Attic', sn: '7', alarmStatus: 0, deviceTypeName: 'PV' });
});

it.each([
  ['CHARGING', '#fa8c16'],
  ['charging now', '#52c41a'],
  ['放电中', '#4da3ff'],
  [' Off ', '#8c8c8c'],
  ['Islanded', '#FF5A52'],
  ['', '#9ca3af'],
  ['运行', '#52c41a'],
])('colours the state "%s"', (status, textColor) => {
  expect(getDeviceBadgeColor(status).textColor).toBe(textColor);
});

it('finds the running data that an item points to', () => {
  // " DC " finds "dc " since both are trimmed and lowered. "ac" has no child and "lost" names no
  // target, so neither makes a section.
  const runData = {
    actionItem: [{ targetActionType: ' DC ', label: '' }, { targetActionType: 'ac' }, { label: 'lost' }],
    actionChildList: [
      null,
      {
        actionType: 'dc ',
        actionName: 'DC data',
        actionItem: 'none',
        actionItemValue: [{ configId: 'p1', label: '电池功率', value: 3.2, unit: 'kW' }, { configId: null, field: ' ', unit: 'kW' }, {}],
      },
    ],
  };
  // The second entry has no targetActionType, so its field "grid" stands in.
  const paramConfig = { actionItem: [{ label: 'Limits', targetActionType: 'limits' }, { field: 'grid' }] };
  const { runningSections, settingEntries } = buildDeviceSections(runData, paramConfig);
  expect(runningSections).toMatchObject([
    {
      key: 'DC',
      title: 'DC data',
      items: [
        { key: 'p1-0', value: '3.2kW' },
        { key: 'item-1', label: '--', value: '--kW' },
        { key: '2-2', label: '--', value: '--' },
      ],
    },
  ]);
  // The label must be the translated text, not the bare key it is looked up by.
  expect(runningSections[0]!.items[0]!.label).not.toContain('device-v2');
  expect(settingEntries).toEqual([
    { key: '0', title: 'Limits', targetActionType: 'limits' },
    { key: '1', title: '--', targetActionType: 'grid' },
  ]);
  expect(buildDeviceSections(null, null)).toEqual({ runningSections: [], settingEntries: [] });
});

/**
 * Group 2 puts the items among the secondary metrics, the list whose labels readMeter returns.
 */
const ofBranch = (branch: unknown, label: string, configId?: string) => ({ label, configId, extInfo: JSON.stringify({ group: '2', branch }) });
const readMeter = (items: object[], wanted?: string) => {
  const { detail, branches } = buildMeterOverview({ actionItem: items }, {}, wanted);
  return { branches, labels: detail!.secondaryMetrics.map(({ label }) => label) };
};

it('splits a meter into its branches', () => {
  // The ids " c2 " and "c2" become one, and "Power 2 total" has no id to add. The numeric branch 0
  // marks an item that belongs to no single branch.
  const items = [
    ofBranch('10', 'Power 10', 'c10'),
    ofBranch(2, 'Power 2', ' c2 '),
    ofBranch('2', '功率 2', 'c2'),
    ofBranch(' 2 ', 'Power 2 total'),
    ofBranch('1', 'Power 1', 'c1'),
    ofBranch('1', 'Voltage', 'v1'),
    ofBranch(0, 'Power', 'all'),
  ];
  // The order is by number; sorted as text, "10" would come before "2".
  const branches = [
    { key: '1', configIds: ['c1'] },
    { key: '2', configIds: ['c2'] },
    { key: '10', configIds: ['c10'] },
  ];
  // Branch 2 loses the number at the end of its power labels, but "Power 2 total" does not end in
  // one and stays.
  expect(readMeter(items, '2')).toEqual({ branches, labels: ['Power', '功率', 'Power 2 total', 'Power'] });
  // There is no branch 3, so the first one is shown, along with the shared "Power".
  expect(readMeter(items, '3')).toEqual({ branches, labels: ['Power 1', 'Voltage', 'Power'] });
  // Letters give no numeric difference and are compared as text.
  expect(readMeter([ofBranch('B', 'b'), ofBranch('A', 'a')]).branches.map(({ key }) => key)).toEqual(['A', 'B']);
});

it('gives a meter without branches a single one', () => {
  // The asked branch 2 does not exist here, so "Power 2" keeps its number. "Voltage" is listed as
  // a power point because of its configId "meter_power".
  expect(readMeter([ofBranch(null, 'Power 2', 'p'), ofBranch('', 'Voltage', 'meter_power'), ofBranch(false, 'Current', 'i')], '2')).toEqual({
    branches: [{ key: '1', configIds: ['p', 'meter_power'] }],
    labels: ['Power 2', 'Voltage', 'Current'],
  });
});
