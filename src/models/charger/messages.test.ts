import { expect, it } from 'vitest';
import {
  getChargingPileUnreadCount,
  getLatestChargingPileAlarmMessage,
  transformChargingPileMessagePageMeta,
  transformChargingPileMessages,
  type ChargingPileMessageGroup,
} from './messages';
import { mergeChargingPileMessages } from './uncalled/messages';

it('shows a message with what the service sent of it', () => {
  const [full, bare] = transformChargingPileMessages(
    [
      { id: 5, msgServiceBusinessId: ' b5 ', eventTypeI18n: ' ', eventTypeName: 'Started', summary: '7 kW', occurTime: '1772955000000', readStatus: '0' },
      { occurTime: -5, occurTimeStr: ' ', categoryName: '通讯通知' },
    ],
    'America/New_York',
  );
  // Half an hour after New York skipped from two to three.
  expect(full).toMatchObject({ key: '5', msgServiceBusinessId: 'b5', title: 'Started', body: '7 kW', timeText: '2026-03-08 03:30:00', unread: true });
  expect(bare).toEqual({
    key: '0-1',
    msgServiceBusinessId: '',
    title: '通讯通知',
    body: '--',
    timeText: '--',
    unread: false,
    visualType: 'communication',
    timestamp: 0,
  });
});

it.each<[object, ChargingPileMessageGroup, string]>([
  [{ categoryName: 'Charging', severity: 'CRITICAL' }, 'all', 'charging'],
  [{ eventType: 'charge_start' }, 'operation', 'charging'],
  [{ eventType: 'Offline' }, 'all', 'communication'],
  [{ categoryName: '运维通知' }, 'all', 'operation'],
  [{ severity: ' major ' }, 'communication', 'alarm'],
  [{ eventType: 'EVENT', severity: 'INFO' }, 'communication', 'communication'],
  [{ eventType: 'EVENT', severity: 'INFO' }, 'all', 'operation'],
])('looks at %o in "%s" as %s', (entry, group, expected) => {
  expect(transformChargingPileMessages([entry], undefined, group)[0]!.visualType).toBe(expected);
});

it('tells read from unread', () => {
  const messages = transformChargingPileMessages([0, '0', '', 1, '1', null].map((readStatus) => ({ readStatus })));
  expect(messages.map(({ unread }) => unread)).toEqual([true, true, true, false, false, false]);
});

it('adds a page without repeating messages', () => {
  const [a, b, again] = transformChargingPileMessages([{ id: 1 }, { id: 2 }, { id: 2, summary: 'later' }]);
  expect(mergeChargingPileMessages([a!], [a!, b!, again!])).toEqual([a, b]);
});

it.each([
  [
    { total: 25, pageSize: 10 },
    { pageNum: 2, pageSize: 10, pages: 3, total: 25 },
  ],
  [
    { total: '25', pageNum: '3', pageSize: null, pages: 9 },
    { pageNum: 3, pageSize: 20, pages: 9, total: 25 },
  ],
  [null, { pageNum: 2, pageSize: 20, pages: 0, total: 0 }],
])('reads the paging of %o', (data, expected) => {
  expect(transformChargingPileMessagePageMeta(data, 2, 20)).toEqual(expected);
});

it('counts whole messages', () => {
  expect([3.7, '4', 'abc', -2, null].map((totalUnreadCount) => getChargingPileUnreadCount({ totalUnreadCount }))).toEqual([3, 4, 0, 0, 0]);
});

it('words the latest alarm', () => {
  expect(getLatestChargingPileAlarmMessage({ lastAlarmTimeStr: ' 10:00 ', alarmDesc: 'Hot' })).toBe('10:00   Hot');
  expect([{ alarmDesc: 'Hot' }, { alarmDesc: ' ' }, null].map(getLatestChargingPileAlarmMessage)).toEqual(['Hot', null, null]);
});
