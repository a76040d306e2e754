/*
 * Checks the in-memory sample home through its exported functions: listing, device details,
 * history, commands and room changes. Each test loads the module anew, because the rooms and
 * devices live in module variables that the calls change. The helpers read a device or its items
 * through the same public calls, so they see what a caller would see.
 */
import { beforeEach, expect, it, vi } from 'vitest';

type Samples = typeof import('./smartHomeSample');

let samples: Samples;

// What a test changes in the sample home ends with it.
beforeEach(async () => {
  // Without the reset, the import below would return the cached module with the previous test's
  // changes.
  vi.resetModules();
  samples = await import('./smartHomeSample');
});

const getDevice = (deviceId: string) => samples.mockSearchRoomDevices({ deviceId }).data![0]!;
const getItems = (deviceId: string, actionType: string) => samples.mockGetDevDetail({ deviceId, actionType }).data!.actionItem!;
/**
 * Milliseconds of a full hour today, in local time.
 */
const today = (hours: number) => new Date().setHours(hours, 0, 0, 0);

it('lists rooms, devices and type cards for the site that asks', () => {
  // A blank id falls back to the default site.
  expect(samples.mockSearchRooms({ homeId: '  ' }).data!.map(({ homeId }) => homeId)).toEqual(Array(5).fill('mock-home-001'));
  // 'all' switches the room filter off, so the devices of all rooms come back.
  expect(samples.mockSearchRoomDevices({ homeId: 7, roomId: 'all' }).data).toHaveLength(10);
  expect(samples.mockSiteDeviceMonitorFlat({ deviceTypeId: 'smokeDetector' }).data!.map(({ deviceId }) => deviceId)).toEqual(['mock-smoke-kitchen']);

  const cards = samples.mockListDeviceStatusStatistics({ homeId: 7 }).data!;
  expect(cards).toHaveLength(10);
  // The group holds one device and it is offline: 1 - 1 leaves 0 online.
  expect(cards.find(({ id }) => id === 'type-smartLightSwitch')).toMatchObject({ homeId: '7', onlineCount: 0, offlineCount: 1 });
  expect(cards.find(({ id }) => id === 'type-smokeDetector')).toMatchObject({ onlineCount: 1, alarmCount: 1 });
});

it('tells what a device shows and what it can be told', () => {
  const { actionItem, deviceInfo } = samples.mockGetDevDetail({ deviceId: 'mock-smoke-kitchen' }).data!;
  expect(actionItem!.map(({ configId }) => configId)).toEqual(['smokeStatus']);
  // The battery point is missing from the items above and shows up here instead.
  expect(deviceInfo!.batteryRemainPercent).toBe(91);
  expect(getItems('mock-breaker-kitchen', 'device_control').map(({ configId }) => configId)).toEqual(['switch']);
  expect(getItems('mock-curtain-balcony', 'device_control').map(({ configId }) => configId)).toEqual([
    'smartCurtain_coverOpen_yk',
    'smartCurtain_coverClose_yk',
  ]);
});

it('keeps the history to the asked range, page by page', () => {
  const request = { deviceId: 'mock-temp-bedroom' };
  expect(samples.mockListDevicePointHisCurve(request).data).toHaveLength(16);
  const morning = samples.mockListDevicePointHisCurve({ ...request, startTime: today(9), endTime: today(13) }).data!;
  // Characters 11 and 12 of the time text are the hour.
  expect(morning.map(({ configId, timeStampStr }) => `${configId} ${timeStampStr!.slice(11, 13)}`)).toEqual(
    ['temperature', 'humidity', 'battery'].flatMap((configId) => [`${configId} 10`, `${configId} 12`]),
  );
  // 16 records at 5 a page make 4 pages; page 3 is full.
  expect(samples.mockPageDevicePointHisRecord({ ...request, pageNum: 3, pageSize: 5 }).data).toMatchObject({ pageNum: 3, size: 5, pages: 4 });
  // Page 9 is pulled back to the last page, which holds the one record left.
  expect(samples.mockPageDevicePointHisRecord({ ...request, pageNum: 9, pageSize: 5 }).data).toMatchObject({ pageNum: 4, size: 1 });
});

// Each row gives the device, the command field, the value sent, the point to look at and what that
// point must then hold.
it.each([
  ['mock-socket-living', 'socketStatusOff', 0, 'smartSocket_socketStatus_yx', { value: 0, valueShow: '关闭' }],
  ['mock-breaker-kitchen', 'switch', 0, 'switch', { value: 0, valueShow: '分闸' }],
  ['mock-curtain-balcony', 'coverOpen', 1, 'position', { value: '100' }],
  ['mock-light-smart-living', 'brightness', 35, 'lightSmartController_brightness_yc', { value: '35', valueShow: '35' }],
])('%s follows %s', (deviceId, actionItemField, value, configId, point) => {
  const before = getDevice(deviceId);
  samples.mockControlSmartHomeDevice({ deviceId, actionItemField, value });
  expect(getDevice(deviceId).actionItemValue.find((entry) => entry.configId === configId)).toMatchObject(point);
  // The copy read before the command must keep its old point, which shows that answers do not
  // share points with the stored device.
  expect(before.actionItemValue.find((entry) => entry.configId === configId)).not.toMatchObject(point);
});

it('moves devices with their rooms and ignores blank names', () => {
  // The home starts with five rooms, so a blank name becomes the sixth.
  expect(samples.mockSaveRoom({ homeId: 7, roomName: ' ' }).data!.roomName).toBe('房间6');
  samples.mockRemoveRoomDevice({ deviceId: 'mock-socket-living' });
  expect(getDevice('mock-socket-living')).toMatchObject({ roomId: 'unassigned', roomName: '未分配' });
  samples.mockRemoveRoom({ roomId: 'kitchen' });
  expect(getDevice('mock-smoke-kitchen').roomId).toBe('unassigned');
  const { name } = getDevice('mock-smoke-kitchen');
  samples.mockEditDeviceName({ deviceId: 'mock-smoke-kitchen', deviceName: '  ' });
  expect(getDevice('mock-smoke-kitchen').name).toBe(name);
});
