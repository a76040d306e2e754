/*
 * Checks the labels, status texts, grouping and page parameters that device cards use. The
 * grouping and page tests share one overview built from raw service data, so they also rely on how
 * toDeviceOverview orders and normalises devices.
 */
import { expect, it } from 'vitest';
import { toDeviceOverview } from '@/models/energyDevices/deviceOverview';
import { getCategoryLabel, getDevicePage, getOnlineStatusText, groupByCategoryName, type CategoryKey } from './deviceCards';

/**
 * Marks translated text with brackets, so a passed-through name can't be mistaken for a
 * translation.
 */
const say = (key: string) => `<${key}>`;

// A bare code is translated, while a real name such as "Ladestation" stays. 'pcs' has no codes of
// its own, so even its code is shown as sent.
it.each<[CategoryKey, string, string]>([
  ['all', 'all', '<device-v2.all>'],
  ['chargingPile', 'charging_pile', '<device-v2.chargingPile>'],
  ['chargingPile', 'Ladestation', 'Ladestation'],
  ['smartPanel', 'smartPanel', '<device-v2.smartPanel.title>'],
  ['pcs', 'pcs', 'pcs'],
])('names the type %s, which the service calls "%s"', (category, name, label) => {
  expect(getCategoryLabel(category, name, say)).toBe(label);
});

// The 2 stands for a status that is neither 1 nor 0.
it('tells an unknown state from an offline device', () => {
  expect([1, 0, 2].map((status) => getOnlineStatusText(status, say))).toEqual(['<load.online>', '<load.offline>', '--']);
});

/**
 * "Metering" comes first and last with "Roof" between, which shows that grouping joins devices
 * that aren't neighbours.
 */
const overview = toDeviceOverview(
  {
    deviceTypes: [
      { deviceTypeId: 'meter', deviceTypeName: 'Metering', deviceList: [{ deviceId: 1 }] },
      { deviceTypeId: 'pv', deviceTypeName: 'Roof', deviceList: [{ deviceId: 2 }] },
      { deviceTypeId: 'charging_pile', deviceTypeName: 'Metering', deviceList: [{ deviceId: 3, deviceName: 'Garage', alarmStatus: 1 }] },
    ],
  },
  '7',
);

it('puts types of one name under one heading', () => {
  const groups = groupByCategoryName(overview.allList).map(({ name, devices }) => [name, devices.map(({ deviceId }) => deviceId)]);
  expect(groups).toEqual([
    ['Metering', ['1', '3']],
    ['Roof', ['2']],
  ]);
});

it('hands the page of a device everything as text', () => {
  const [meter, , charger] = overview.allList.map(getDevicePage);
  expect(charger).toEqual({
    pathname: '/page/devices-v2/devices/chargingPile',
    params: {
      deviceName: 'Garage',
      deviceId: '3',
      deviceTypeId: 'charging_pile',
      deviceTypeName: 'Metering',
      factoryType: '',
      sn: '--',
      homeId: '7',
      parentId: '',
      alarmStatus: '1',
    },
  });
  // The meter was sent without an alarm status, which must not become the text "undefined".
  expect(meter!.params.alarmStatus).toBe('');
});
