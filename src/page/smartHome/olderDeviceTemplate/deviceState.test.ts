/*
 * Checks how the readers of deviceState turn the device record and its detail into states and
 * tiles, and how an alarm is assigned to a day.
 */
import { expect, it } from 'vitest';
import { isAlarmOfDay, readAlarmState, readMetricTiles, readOnlineState, readSwitchState, type DeviceState } from './deviceState';

/**
 * An expected state in the device's own wording, which is not translated.
 */
const own = (label: string, tone: DeviceState['tone']) => ({ label, isKey: false, tone });
/**
 * An expected state whose label is a text key, to be translated.
 */
const word = (label: string, tone: DeviceState['tone']) => ({ label, isKey: true, tone });

// A name sent by the device is kept as the label, while the code can still set the tone:
// 'Reachable' with 1 is normal. With codes alone, the detail beats the device record, so 1 against
// '0' reads as offline.
it.each([
  [readOnlineState, { communicationStatus: 1, communicationStatusName: 'Reachable' }, {}, own('Reachable', 'normal')],
  [readOnlineState, { communicationStatusName: 'ONLINE' }, {}, own('ONLINE', 'normal')],
  [readOnlineState, { communicationStatusName: 'Offline' }, {}, own('Offline', 'muted')],
  [readOnlineState, { communicationStatus: 1 }, { communicationStatus: '0' }, word('离线', 'muted')],
  [readOnlineState, {}, {}, own('--', 'muted')],
  [readAlarmState, { alarmStatus: 2 }, {}, word('有告警', 'danger')],
  [readAlarmState, { alarmStatus: '0' }, {}, word('无告警', 'muted')],
  [readAlarmState, { alarmStatusName: 'Smoke' }, { alarmStatus: 1 }, own('Smoke', 'danger')],
  [readAlarmState, {}, {}, own('--', 'muted')],
  [readSwitchState, { deviceTypeId: 'smartCircuitBreaker', onOffStatus: 1 }, {}, word('合', 'accent')],
  [readSwitchState, {}, { actionItem: [{ field: 'switch', valueShow: 'ON' }] }, own('ON', 'muted')],
  [readSwitchState, {}, { actionItem: [{ field: 'switch', valueShow: '开' }] }, own('开', 'accent')],
  [readSwitchState, {}, {}, own('--', 'muted')],
])('%o reads %j with the detail %j', (read, deviceInfo, deviceAttrInfo, state) => {
  expect(read(deviceInfo, deviceAttrInfo)).toEqual(state);
});

it('makes a tile of each measurement', () => {
  // The empty object still makes a tile with a placeholder, the bare string makes none, and a val
  // of 0 is shown. The detail's list is used instead of the one in the device record.
  const actionItem = [{}, 'noise', { name: 'Power', val: 0, unit: 'W' }];
  expect(readMetricTiles({ actionItemValue: [{ label: 'Old' }] }, { actionItem })).toEqual([
    { label: '', value: '--', unit: '' },
    { label: 'Power', value: '0', unit: 'W' },
  ]);
});

// The start text goes before the number, so a startTime of 0 does no harm beside it. Numbers may
// be milliseconds or seconds. Months count from 0 in Date, so 4 is May, and the local noon keeps
// the day the same in every time zone.
it.each([
  [{ startTimeStr: ' 2026-05-04 23:59:59', startTime: 0 }, true],
  [{ startTime: new Date(2026, 4, 4, 12).getTime() }, true],
  [{ startTime: new Date(2026, 4, 4, 12).getTime() / 1000 }, true],
  [{ startTimeStr: '2026-05-03 23:59:59', startTime: new Date(2026, 4, 3, 12).getTime() }, false],
  [{}, false],
])('%j began on the day: %s', (alarm, isOfDay) => {
  expect(isAlarmOfDay(alarm, '2026-05-04')).toBe(isOfDay);
});
