/*
 * Pins down how the security models read what the service sends: answers, pages of alarms, shown
 * times, device states, the four protection systems and the arming of a site. Most tests are
 * tables of loose input, with numbers as text, nulls and stray spaces, against the one value
 * expected. Only the test of the year's range depends on the clock, which it freezes.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { getAlarmDateKey, getAlarmPageSlice, getAlarmTimeText, getSecurityAlarmRange, openAlarmItem } from './alarms';
import { getPageItems, hasMeaningfulData, isSuccessResponse } from './answers';
import { buildSecuritySystemStatuses, getDefenseState, isAlarmStatus, resolveDeviceState } from './states';
import { mergeAlarmPageItems } from './uncalled/alarms';

// A frozen clock would otherwise stay in place for the tests that follow.
afterEach(() => void vi.useRealTimers());

// Either sign is enough: a code of 500 passes with success true. The code is compared as text
// without trimming, so '200 ' fails, and the flag must be the boolean true.
it.each([
  [{ code: 200 }, true],
  [{ code: 500, success: true }, true],
  [{ code: '200 ' }, false],
  [{ success: 'true' }, false],
  ['200', false],
  [null, false],
])('judges the answer %o', (answer, expected) => {
  expect(isSuccessResponse(answer)).toBe(expected);
});

it('tells an empty record from one with a zero', () => {
  // Emptiness is judged all the way down: a record whose only leaf is an empty text holds nothing.
  expect([null, '', [], {}, { a: [null, { b: '' }] }].some(hasMeaningfulData)).toBe(false);
  expect([0, false, ' ', { a: [null, 0] }].every(hasMeaningfulData)).toBe(true);
});

it('takes the alarms of a year, in the days of the site', () => {
  // In Auckland it is the 8th already, and daylight saving began within the year.
  vi.useFakeTimers({ now: Date.parse('2024-05-07T12:30:00Z') });
  // Today is 8 May 2024 in Auckland, and 365 days earlier is 9 May 2023, as 29 February 2024 lies
  // between. Midnight there is 12:00 UTC of the day before, and the range ends on the last
  // millisecond of today.
  expect(getSecurityAlarmRange('Pacific/Auckland')).toEqual({
    startTime: Date.parse('2023-05-08T12:00:00Z'),
    endTime: Date.parse('2024-05-08T12:00:00Z') - 1,
    timeRangeType: 2,
  });
});

const alarms = (count: number) => Array.from({ length: count }, (_, index) => ({ alarmId: index }));

// Each case asks for page 2 with 10 entries. The page's own numbers win over those, then the count
// of pages over the total: a total of 21 leaves more after 2 * 10 = 20, a total of 20 does not.
// With neither, a full list suggests another page.
it.each<[string, unknown, number, boolean]>([
  ['the first of three pages', { list: alarms(10), pageNum: 1, pages: 3 }, 1, true],
  ['the last page', { list: alarms(10), pageNum: '3', pages: '3' }, 3, false],
  ['the rest of a total', { records: alarms(4), total: 14, pageNum: 2, pageSize: 10 }, 2, false],
  ['a full last page', { list: alarms(10), total: 20, pageNum: 2, pageSize: 10 }, 2, false],
  ['a page that does not count itself', { list: alarms(10), pageNum: null, pageSize: null, total: 21 }, 2, true],
  ['a full bare list', alarms(10), 2, true],
  ['a short bare list', alarms(9), 2, false],
  ['nothing', null, 2, false],
])('pages through %s', (_name, data, pageNum, hasMore) => {
  expect(getAlarmPageSlice(data, 2, 10)).toEqual({ items: getPageItems(data), pageNum, hasMore });
});

it('shows each alarm once', () => {
  const shown = [
    { alarmId: 1, deviceName: 'first' },
    { deviceId: 'd', startTimeShow: 't', alarmType: 'a' },
  ];
  // The text '1' is the same alarm as the number 1. Without an id, device, time and type must all
  // agree, so type b is new and type a is not. An id of 0 is still an id.
  const more = [
    { alarmId: '1', deviceName: 'again' },
    { deviceId: 'd', startTimeShow: 't', alarmType: 'b' },
    { deviceId: 'd', startTimeShow: 't', alarmType: 'a' },
    { alarmId: 0 },
  ];
  expect(mergeAlarmPageItems(shown, more)).toEqual([...shown, more[1], more[3]]);
});

it('leads to an alarm', () => {
  // The slash is escaped, so that the id stays one segment of the path.
  expect([{ alarmId: 'a/b' }, { alarmId: '' }, {}].map(openAlarmItem)).toEqual(['/page/alarms/a%2Fb', '/page/alarms', '/page/alarms']);
});

// Without a space between day and time nothing is split: the day is null and the time shows
// dashes.
it.each([
  ['2026-09-16 10:24:15', '2026-09-16', '10:24:15'],
  [' 2026-09-16  10:24 ', '2026-09-16', '10:24'],
  ['2026-09-16', null, '--:--:--'],
  [null, null, '--:--:--'],
])('splits the time %s', (startTimeShow, day, time) => {
  expect([getAlarmDateKey({ startTimeShow }), getAlarmTimeText({ startTimeShow })]).toEqual([day, time]);
});

it('knows an alarm by many words', () => {
  // Words are found anywhere in the text: '10' holds a 1, and 'No alarm' holds alarm.
  expect([1, '10', ' ALARM ', 'No alarm', '门磁报警'].every(isAlarmStatus)).toBe(true);
  expect([0, 2, '', '  ', null, undefined, 'normal'].some(isAlarmStatus)).toBe(false);
});

// The order of the checks shows here: offline hides an alarm, and an alarm hides a fault. A null
// communicationStatus counts as 0, while a missing one leaves the device online.
it.each([
  [{ communicationStatus: 0, alarmStatus: 1 }, 'offline'],
  [{ communicationStatus: null }, 'offline'],
  [{ communicationStatus: '1', alarmStatus: '1', faultStatus: 0 }, 'alarm'],
  [{ communicationStatus: 1, alarmStatus: 0, faultStatus: '0' }, 'fault'],
  [{ faultStatus: 1, alarmStatus: 0 }, 'normal'],
  [{}, 'normal'],
])('finds the state of %o', (device, key) => {
  const texts = { normalText: 'normal', alarmText: 'alarm', offlineText: 'offline', faultText: 'fault' };
  expect(resolveDeviceState({ ...device, ...texts })).toMatchObject({ key, text: key });
});

it('reads the four systems', () => {
  expect(buildSecuritySystemStatuses(null).map(({ state, alarmCount }) => [state, alarmCount])).toEqual(Array(4).fill(['unknown', 0]));
  const status = {
    videoStatus: 'NODEVICE',
    videoAlarmCount: '3.7',
    entranceStatus: 'offline',
    entranceAlarmCount: -2,
    fireStatus: ' Alarm ',
    fireAlarmCount: '3 alarms',
    electricalStatus: 'normal',
  };
  // Offline is reported as unknown here. Of the counts, '3.7' is cut to 3, while -2, '3 alarms'
  // and a missing one give 0.
  expect(buildSecuritySystemStatuses(status)).toEqual([
    { key: 'video', state: 'noDevice', alarmCount: 3 },
    { key: 'entrance', state: 'unknown', alarmCount: 0 },
    { key: 'fire', state: 'alarm', alarmCount: 0 },
    { key: 'electrical', state: 'normal', alarmCount: 0 },
  ]);
});

// A known status wins over the name, as with '0' beside a name for armed, unless the name says
// executing. A status that is not known leaves the name to decide.
it.each([
  [{ defenseStatus: 1 }, 'armed'],
  [{ defenseStatus: ' UNSET ' }, 'disarmed'],
  [{ defenseStatus: 'what', defenseStatusName: '布防中' }, 'executing'],
  [{ defenseStatus: '0', defenseStatusName: '已布防' }, 'disarmed'],
  [{ defenseStatus: 'unset', defenseStatusName: '执行中' }, 'executing'],
  [{ defenseStatus: null }, null],
  [null, null],
])('reads the arming of %o', (status, expected) => {
  expect(getDefenseState(status)).toBe(expected);
});
