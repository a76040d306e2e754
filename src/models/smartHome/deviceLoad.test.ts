/*
 * Checks how a device is loaded from its ledger, its room and its control description, and how it
 * is moved between rooms. The service calls are mocked: `beforeEach` lets all four succeed, and a
 * case replaces only the answers it is about. The order of the recorded calls is part of what is
 * checked.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getDevDetail, getDeviceRoomByDeviceId, removeRoomDevice, saveRoomDevice } from '@/services/api/smartHome';
import { loadSmartHomeDevice, resolveDeviceRoomId } from './deviceLoad';
import { MoveFailure, moveDeviceToRoom, normalizeRooms } from './deviceRooms';

// Vitest hoists this above the imports, so the modules under test get the mocked calls as well.
vi.mock('@/services/api/smartHome');

const ok = { code: '200', data: true };
/**
 * The type is one that takes commands, so a load that gets this ledger asks for the control
 * description, too.
 */
const ledger = { actionItem: [{ field: 'shown' }], deviceInfo: { deviceId: 'd', deviceTypeId: 'smartSocket', roomName: 'Old' } };

beforeEach(() => {
  // The reset also drops recorded calls and queued one-time answers, so call counts start at zero
  // in each case.
  vi.mocked(getDevDetail).mockReset().mockResolvedValue({ code: '200', data: ledger });
  vi.mocked(getDeviceRoomByDeviceId)
    .mockReset()
    .mockResolvedValue({ code: '200', data: { roomId: 'r', roomName: 'Hall' } });
  vi.mocked(saveRoomDevice).mockReset().mockResolvedValue(ok);
  vi.mocked(removeRoomDevice).mockReset().mockResolvedValue(ok);
});

describe('reading a device', () => {
  const load = (deviceTypeId = '') => loadSmartHomeDevice({ homeId: 'h', deviceId: 'd', deviceTypeId });

  it('asks what it can be told by the type that the service names, and shows the ledger where there is nothing', async () => {
    // An empty control list must not hide the ledger's points.
    vi.mocked(getDevDetail).mockImplementation(async ({ actionType }) => ({ code: '200', data: actionType === 'device_ledger' ? ledger : { actionItem: [] } }));
    const { deviceInfo, deviceAttrInfo } = await load('lightSwitch');
    // The ledger is asked with the caller's type, the control description with the type found in
    // the ledger, so the second call has to wait for the first.
    expect(vi.mocked(getDevDetail).mock.calls.map(([{ actionType, deviceType }]) => [actionType, deviceType])).toEqual([
      ['device_ledger', 'lightSwitch'],
      ['device_control', 'smartSocket'],
    ]);
    expect(deviceInfo).toMatchObject({ deviceId: 'd', roomId: 'r', roomName: 'Hall' });
    expect(deviceAttrInfo.actionItem).toEqual([{ field: 'shown' }]);
  });

  it('shows a device without its room, but none that the service refused', async () => {
    // The failed room call counts as an empty record, which leaves the ledger's own room name in
    // place.
    vi.mocked(getDeviceRoomByDeviceId).mockRejectedValue(new Error('late'));
    expect((await load()).deviceInfo.roomName).toBe('Old');
    // This call resolves with a failure code, and the load has to turn that into a rejection.
    vi.mocked(getDevDetail).mockResolvedValue({ code: '500' });
    await expect(load()).rejects.toThrow();
  });

  it('knows the room by its record first', () => {
    expect(resolveDeviceRoomId({ room: { roomId: ' 5 ' }, roomId: '6' })).toBe('5');
    expect(resolveDeviceRoomId({ room: {}, homeRoomId: 7 })).toBe('7');
  });
});

describe('moving a device', () => {
  const move = (from: string) => moveDeviceToRoom({ homeId: 'h', deviceId: 'd', from, to: 'new' });
  // The rooms the device was put into, in the order of the calls.
  const puts = () => vi.mocked(saveRoomDevice).mock.calls.map(([{ roomId }]) => roomId);

  it('offers each room once, and never the one that is none', () => {
    // Number 1 becomes the text '1', the first name of a repeated id stays, and an entry without a
    // name is left out.
    const room = { roomId: 1, roomName: 'Hall' };
    expect(normalizeRooms([room, { ...room, roomName: 'Again' }, { roomId: 'UnAssigned', roomName: 'x' }, { roomId: 2 }, null])).toEqual([
      { roomId: '1', roomName: 'Hall' },
    ]);
  });

  it('takes it out of its room only when it has one', async () => {
    await move('Unassigned');
    expect(removeRoomDevice).not.toHaveBeenCalled();
    await move('old');
    expect(removeRoomDevice).toHaveBeenCalledTimes(1);
    // Both moves are counted, since the mocks are reset only between cases.
    expect(puts()).toEqual(['new', 'new']);
  });

  // The second column answers the attempt to put the device back, the third says whether it ends
  // up without a room.
  it.each([
    ['back', ok, false],
    ['nowhere when that fails, too', { code: '500' }, true],
  ])('puts it %s when the new room refuses it', async (_name, answer, isRoomless) => {
    vi.mocked(saveRoomDevice).mockResolvedValueOnce({ code: '500', msg: 'Full' }).mockResolvedValueOnce(answer);
    const failure = await move('old').catch((error: unknown) => error);
    expect(failure).toBeInstanceOf(MoveFailure);
    // The cause stays the new room's refusal, even when putting the device back fails as well.
    expect(failure).toMatchObject({ isRoomless, cause: { message: 'Full' } });
    expect(puts()).toEqual(['new', 'old']);
  });
});
