import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getDevDetail } from '@/services/api/smartHome';
import { resolveDeviceRoomId } from '@/models/smartHome/deviceAnswer';
import { readDevice } from './smartHomeDevice';

vi.mock('expo-router', () => ({}));
vi.mock('@/services/api/smartHome');

const ledger = { actionItem: [{ field: 'shown' }], deviceInfo: { deviceId: 'd', deviceTypeId: 'smartSocket', roomName: 'Old' } };

beforeEach(() => {
  vi.mocked(getDevDetail).mockReset().mockResolvedValue({ code: '200', data: ledger });
});

describe('reading a device', () => {
  const load = (deviceTypeId = '') => readDevice({ siteId: 'h', deviceId: 'd', deviceTypeId });

  it('asks what it can be told by the type that the service names, and shows the ledger where there is nothing', async () => {
    vi.mocked(getDevDetail).mockImplementation(async ({ actionType }) => ({ code: '200', data: actionType === 'device_ledger' ? ledger : { actionItem: [] } }));
    const { deviceInfo, deviceAttrInfo } = await load('lightSwitch');
    expect(vi.mocked(getDevDetail).mock.calls.map(([{ actionType, deviceType }]) => [actionType, deviceType])).toEqual([
      ['device_ledger', 'lightSwitch'],
      ['device_control', 'smartSocket'],
    ]);
    expect(deviceInfo).toMatchObject({ deviceId: 'd', roomName: 'Old' });
    expect(deviceAttrInfo.actionItem).toEqual([{ field: 'shown' }]);
  });

  it.each([{ code: '500' }, { code: '200', data: null as never }])('gives none for the answer %j', async (answer) => {
    vi.mocked(getDevDetail).mockResolvedValue(answer);
    await expect(load()).rejects.toThrow();
  });

  it('knows the room by its record first', () => {
    expect(resolveDeviceRoomId({ room: { roomId: ' 5 ' }, roomId: '6' })).toBe('5');
    expect(resolveDeviceRoomId({ room: {}, homeRoomId: 7 })).toBe('7');
  });
});
