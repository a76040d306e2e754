/*
 * Checks how the device monitor's answer becomes tabs, lists and live values, and how alarms and
 * pictures are derived. Most tests send one device through toDeviceOverview by way of getDevice
 * and look at a single part of the result. The inputs mix numbers, numeric text, blanks and nulls,
 * as the conversions have to accept them.
 */
import { expect, it } from 'vitest';
import { isDeviceAlarmActive, resolveDeviceImageSource, toDeviceOverview } from './deviceOverview';

/**
 * The given fields are spread last, so a test may also override the id. The site id "7" comes back
 * as homeId.
 */
const getDevice = (device: object, deviceTypeId = 'battery') =>
  toDeviceOverview({ deviceTypes: [{ deviceTypeId, deviceList: [{ deviceId: 1, ...device }] }] }, '7').allList[0];

it('sorts the devices of a site by their types', () => {
  // Two battery groups share one tab, named by the first. "chargingPile" is the name within the
  // app, not a type of the service, so device 15 is left out, and "constructor" must not hit an
  // inherited property. Devices with an empty or absent id are dropped.
  const data = {
    deviceTypes: [
      { deviceTypeId: 'battery', deviceTypeName: 'Battery', deviceList: [{ deviceId: 11 }, { deviceId: '' }, { deviceName: 'lost' }] },
      { deviceTypeId: 'diesel_generator', deviceTypeName: 'Generator', deviceList: [{ deviceId: 12 }] },
      { deviceTypeId: 'battery', deviceTypeName: 'More batteries', deviceList: [{ deviceId: 13 }] },
      { deviceTypeId: 'charging_pile', deviceTypeName: null, deviceList: [{ deviceId: 14 }] },
      { deviceTypeId: 'chargingPile', deviceList: [{ deviceId: 15 }] },
      { deviceTypeId: 'constructor', deviceList: null },
      { deviceTypeId: 'pv' },
      { deviceTypeId: null },
    ],
  };
  const { tabs, list, allList, deviceTypeIds } = toDeviceOverview(data, '7', 'battery');
  expect(tabs).toEqual([
    { key: 'all', label: 'all' },
    { key: 'battery', label: 'Battery' },
    { key: 'chargingPile', label: 'chargingPile' },
    { key: 'pv', label: 'pv' },
  ]);
  expect([list, allList].map((devices) => devices.map(({ deviceId }) => deviceId))).toEqual([
    ['11', '13'],
    ['11', '13', '14'],
  ]);
  // The raw types keep their order and duplicates, and include those without a tab; only the null
  // one is gone.
  expect(deviceTypeIds).toEqual(['battery', 'diesel_generator', 'battery', 'charging_pile', 'chargingPile', 'constructor', 'pv']);
});

it.each([null, 'busy', [], { deviceTypes: '-' }])('finds no device in %o', (data) => {
  expect(toDeviceOverview(data, '7')).toEqual({ tabs: [{ key: 'all', label: 'all' }], list: [], allList: [], deviceTypeIds: [] });
});

// Zero and unreadable input both mean that the battery does nothing.
it.each([
  ['3', 3],
  [-2.5, -2.5],
  [0, undefined],
  ['', undefined],
  ['abc', undefined],
  [null, undefined],
])('takes the work of a battery from %o', (chargeOrDischarge, workStatus) => {
  expect(getDevice({ chargeOrDischarge })!.workStatus).toBe(workStatus);
});

it('shows what is known of a device', () => {
  // A parentId or serial number of 0 is a value and becomes "0", while a dash as the name counts
  // as empty.
  expect(getDevice({ parentId: 0, deviceName: ' — ', iotGatewaySn: 0, communicationStatus: '1', communicationStatusName: null, factoryType: null })).toEqual({
    homeId: '7',
    parentId: '0',
    deviceId: '1',
    deviceTypeId: 'battery',
    category: 'battery',
    categoryName: 'battery',
    deviceName: '--',
    sn: '0',
    imageType: 'battery',
    onlineStatus: 1,
    onlineStatusName: '--',
    alarmStatus: undefined,
    metrics: [],
    factoryType: '',
  });
});

// dataValue wins whenever it has text, so "-" gives "--" and the "3 kW" beside it is ignored. If
// displayValue starts with a number, the unit is what follows it: "-12.5 kW" splits in two, and a
// bare 12.5 has no unit.
it.each([
  [
    { dataValue: '0', unit: 'kW' },
    { value: '0', unit: 'kW' },
  ],
  [
    { dataValue: '-', displayValue: '3 kW', unit: 'kW' },
    { value: '--', unit: 'kW' },
  ],
  [
    { dataValue: '', displayValue: '-12.5 kW' },
    { value: '-12.5', unit: 'kW' },
  ],
  [
    { displayValue: 12.5, unit: 'kW' },
    { value: '12.5', unit: '' },
  ],
  [
    { displayValue: 'Normal', unit: '' },
    { value: 'Normal', unit: '' },
  ],
  [
    { displayValue: null, unit: 'kW' },
    { value: '--', unit: 'kW' },
  ],
])('reads the live value %o', (entry, expected) => {
  expect(getDevice({ realData: [{ field: 'power', ...entry }] })!.metrics).toEqual([{ key: 'power', label: 'power', ...expected }]);
});

it('orders live values by their number', () => {
  // The orders are 3, then 1 from the position, 0 for the unreadable "x", and 2, which gives a, B,
  // metric-3, c.
  const realData = [{ field: 'c', sortNo: 3 }, { displayName: ' B ' }, { labelI18nKey: 'a', sortNo: 'x' }, { sortNo: '2' }];
  expect(getDevice({ realData })!.metrics.map(({ key, label }) => [key, label])).toEqual([
    ['a', 'a'],
    ['B', 'B'],
    ['metric-3', '--'],
    ['c', 'c'],
  ]);
});

it('tells an alarm from silence', () => {
  expect([0, '0', '', '  ', null, undefined].filter(isDeviceAlarmActive)).toEqual([]);
  expect([1, '1', 2, 'x'].every(isDeviceAlarmActive)).toBe(true);
});

// The maker counts for chargers only: a battery with the same factory type keeps its storage
// picture. Kinds without a picture are drawn as an inverter.
it.each([
  [' charging_pile ', ' device_factory_0013 ', 'device_factory_0013'],
  ['chargingPile', undefined, 'device_factory_0012'],
  ['battery', 'device_factory_0013', 'storage'],
  ['heatPump', '', 'inverter'],
  [null, null, 'inverter'],
])('pictures a %s of %s as %s', (kind, factoryType, picture) => {
  expect(resolveDeviceImageSource(kind, factoryType)).toBe(picture);
});
