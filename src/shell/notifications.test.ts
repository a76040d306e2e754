import { expect, it, vi } from 'vitest';
import { getNotificationRoute } from './notifications';

vi.mock('expo-router', () => ({ router: {} }));

const words = { msgTitle: 'Call this number', messageBody: 'Have your password ready' };
const message = (id: string, type: string) => ({ pathname: '/page/messages/[id]', params: { id, type } });

it.each([
  ['an alarm', { datatype: 1, alarmId: 77 }, { pathname: '/page/alarms/[id]', params: { id: '77' } }],
  ['an alarm by the other name of its type', { dataType: '1', alarmId: ' 77 ' }, { pathname: '/page/alarms/[id]', params: { id: '77' } }],
  ['a system message', { datatype: '2', msgServiceBusinessId: 31, ...words }, message('31', '2')],
  ['a service message', { datatype: 7, msgServiceBusinessId: 'c-5', ...words }, message('c-5', '7')],
  ['a system message without an id', { datatype: 2, ...words }, { pathname: '/page/messages/system' }],
  ['a service message without an id', { datatype: 7, ...words }, { pathname: '/page/messages/service' }],
  ['a family application', { datatype: 3, applyId: '5', ...words }, { pathname: '/page/messages/family' }],
  ['both names of the type', { datatype: 1, dataType: 3, alarmId: 'a' }, { pathname: '/page/alarms/[id]', params: { id: 'a' } }],
  ['an unknown type', { datatype: 4, alarmId: 77 }, null],
  ['no type', {}, null],
])('leads a tap on %s to its page, if it has one, without the words that came along', (_name, data, route) => {
  expect(getNotificationRoute(data)).toEqual(route);
});
