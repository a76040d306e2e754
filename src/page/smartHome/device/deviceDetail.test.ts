/*
 * Pins down the order in which the device readers trust their sources: status codes before names,
 * attributes before the device's info, and a placeholder when nothing is known.
 */
import { describe, expect, it } from 'vitest';
import type { Loose } from '@/lib/read';
import { resolveBaseMetrics, resolveOnlineActive, resolveRoomName } from './deviceDetail';

describe('what is told of every device', () => {
  // A status of 2 is neither 1 nor 0, so `online` decides. A code of 1 outweighs a name that says
  // offline, and a name that isn't recognised gives null rather than false.
  it.each<[Loose, Loose, boolean | null]>([
    [{}, { communicationStatus: 2, online: 'true' }, true],
    [{ communicationStatus: 1 }, { communicationStatus: '0' }, false],
    [{ communicationStatus: 1, communicationStatusName: '离线' }, {}, true],
    [{ communicationStatusName: 'Offline' }, {}, false],
    [{ communicationStatusName: 'Asleep' }, {}, null],
    [{}, {}, null],
  ])('%j with %j is online: %s', (info, attributes, isOnline) => expect(resolveOnlineActive(info, attributes)).toBe(isOnline));

  const told = (info: Loose, attributes: Loose = {}) => resolveBaseMetrics(info, attributes).map(({ key, value, tone }) => [key, value, tone]);

  it('says nothing that nobody reported', () => {
    expect(told({})).toEqual([
      ['status', '--', 'muted'],
      ['communication', '--', 'muted'],
    ]);
    // An empty alarm status counts as unknown, not as an alarm. An unrecognised link name is still
    // shown, but without a tone.
    expect(told({ alarmStatus: '', communicationStatusName: 'Asleep' })).toEqual([
      ['status', '--', 'muted'],
      ['communication', 'Asleep', undefined],
    ]);
  });

  it('shows the words of the service before those of the app', () => {
    // A bare 85 gains its percent sign, and an alarm code other than 0 means an alarm.
    expect(told({ batteryRemainPercent: 85, alarmStatus: 2, online: false })).toEqual([
      ['battery', '85%', 'normal'],
      ['status', '告警', 'danger'],
      ['communication', '离线', 'muted'],
    ]);
    // A battery text that already has the sign isn't given a second one.
    expect(told({ batteryRemainPercent: '85%', alarmStatus: 0, alarmStatusName: 'All well' }, { communicationStatus: 1 })).toEqual([
      ['battery', '85%', 'normal'],
      ['status', 'All well', 'normal'],
      ['communication', '在线', 'normal'],
    ]);
  });

  it('names the room from wherever it stands', () => {
    // The blank `roomName` is passed over for `name`, and the info's nested room still comes
    // before the attributes' own `roomName`.
    expect(resolveRoomName({ room: { roomName: '', name: 'Attic' } }, { roomName: 'Hall' })).toBe('Attic');
    expect(resolveRoomName({}, {})).toBe('--');
  });
});
