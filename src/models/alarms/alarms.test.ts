import { expect, it } from 'vitest';
import { formatAlarmDuration, getAlarmBody, readAlarmText } from './alarms';

const units = { day: 'd', hour: 'h', minute: 'min' };

it.each([
  ['2024-05-01 10:00:00', '2024-05-02 12:30:00', '1d2h30min'],
  ['2024-05-01 10:00:00.0', '2024/5/1 12:00', '2h'],
  ['2024-05-01T10:00:00Z', Date.UTC(2024, 4, 1, 10, 0, 40), '0min'],
  ['1714557600000', 1714557660000, '1min'],
  ['2024-05-02 10:00:00', '2024-05-01 10:00:00', '--'],
  ['2024-05-01 10:00:00', null, '--'],
  ['soon', 1714557660000, '--'],
])('an alarm from %s to %s lasts %s', (start, end, text) => expect(formatAlarmDuration(start, end, units)).toBe(text));

it.each([
  ['Motion detected image=/file?id=1, deviceid=42 password=secret', 'Motion detected'],
  ['Door opened, password: 1234', 'Door opened'],
  ['Door opened，password：1234', 'Door opened'],
  ['image=/file?id=1, Door opened, password=1234, twice', 'Door opened, twice'],
  ['Wrong password entered', 'Wrong password entered'],
  ['filecode=9', ''],
])('shows of "%s" only what people read', (description, text) => expect(readAlarmText(description)).toBe(text));

it('falls back where a description holds codes only', () => {
  expect(getAlarmBody({ alarmDesc: 'image="/a b"', alarmType: 'Motion' })).toBe('Motion');
});
