import { expect, it, vi } from 'vitest';
import { getNotificationRoute } from './notifications';

vi.mock('expo-router', () => ({ router: {} }));

const message = { datatype: '2', msgServiceBusinessId: 31, title: 'Update' };

it.each([
  ['an alarm', { datatype: 1, alarmId: 77 }, { pathname: '/page/alarms/[id]', params: { id: '77' } }],
  ['an alarm by the other name of its type', { dataType: '1', alarmId: ' 77 ' }, { pathname: '/page/alarms/[id]', params: { id: '77' } }],
  ['a system message', message, { pathname: '/page/messages/[id]', params: { id: '31', data: JSON.stringify(message), type: '2' } }],
  ['a service message without an id', { datatype: 7 }, { pathname: '/page/messages/[id]', params: { id: ' ', data: '{"datatype":7}', type: '7' } }],
  ['a family application', { datatype: 3, applyId: '5' }, { pathname: '/page/messages/family', params: { datatype: 3, applyId: '5' } }],
  ['both names of the type', { datatype: 1, dataType: 3, alarmId: 'a' }, { pathname: '/page/alarms/[id]', params: { id: 'a' } }],
  ['an unknown type', { datatype: 4, alarmId: 77 }, null],
  ['no type', {}, null],
])('leads a tap on %s to its page, if it has one', (_name, data, route) => {
  expect(getNotificationRoute(data)).toEqual(route);
});
