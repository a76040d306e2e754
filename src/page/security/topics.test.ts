import { expect, it } from 'vitest';
import { getBackupState, getEnergyDeviceRoute, getEntranceState, readCharge, readDuration } from './topics';

it.each([
  [{ status: '1', statusName: 'Open' }, 'open'],
  [{ status: '0' }, 'closed'],
  [{ statusName: '未锁定' }, 'open'],
  [{ statusName: '已锁定' }, 'closed'],
  [{ status: '2', statusName: 'Offline' }, 'unknown'],
  [{ statusName: 'Disconnected' }, 'unknown'],
])('reads the entrance %j as %s', (device, state) => expect(getEntranceState(device)).toBe(state));

it('leads to the pages of energy devices', () => {
  const page = (deviceTypeId: string, deviceId = '7') => getEnergyDeviceRoute({ deviceTypeId, deviceId }, '1')?.pathname.split('/').at(-1);
  expect([page('inverter'), page('charging_pile'), page('collector'), page('toaster'), page('pv', '')]).toEqual([
    'inverter',
    'chargingPile',
    'communicationRod',
    undefined,
    undefined,
  ]);
});

it('reads how long a battery lasts', () => {
  expect([18.6, '30.25h', 24, 23.96, 23.94, 0, -1, 'long'].map(readDuration)).toEqual([
    { days: 0, hours: 18.6 },
    { days: 1, hours: 6.3 },
    { days: 1, hours: 0 },
    { days: 1, hours: 0 },
    { days: 0, hours: 23.9 },
    { days: 0, hours: 0 },
    undefined,
    undefined,
  ]);
  expect([120, 0, null, 55.5].map(readCharge)).toEqual([100, 0, undefined, 55.5]);
  expect([getBackupState('READY'), getBackupState('ready')]).toEqual(['ready', 'unknown']);
});
