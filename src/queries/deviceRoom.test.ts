/*
 * Checks what moving a device and deleting a room ask of the service and what they leave in the
 * query cache. The API is mocked while the cache is the real one, seeded before each test with the
 * lamp in room `old`. The tests therefore compare two things: the rooms named in the put requests,
 * in order, and the room that the cache shows afterwards.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { normalizeRooms } from '@/models/smartHome/deviceRooms';
import { removeRoom, removeRoomDevice, saveRoomDevice } from '@/services/api/smartHome';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { MoveFailure, moveDevice } from './deviceRoom';
import { deleteRoom } from './rooms';
import { ownKey } from './useLiveQuery';

vi.mock('expo-router', () => ({}));
vi.mock('@/services/api/smartHome');

const ok = { code: '200', data: true };
/**
 * Must be the key under which the query itself stores its answer, user included; under the bare
 * key the commands' edits would not be seen here.
 */
const roomKey = ownKey(['deviceRoom', 'site', 'lamp'], useAuthStore.getState().user.userId);
const shownRoom = () => queryClient.getQueryData<{ roomId: string }>(roomKey)?.roomId;

beforeEach(() => {
  // The reset also drops calls and one-time answers left by an earlier test, which would otherwise
  // spoil the counts and the order.
  vi.mocked(saveRoomDevice).mockReset().mockResolvedValue(ok);
  vi.mocked(removeRoomDevice).mockReset().mockResolvedValue(ok);
  queryClient.setQueryData(roomKey, { roomId: 'old', roomName: 'Old' });
});

describe('moving a device', () => {
  const move = (from: string) => moveDevice('site', 'lamp', from, 'new', 'New');
  const puts = () => vi.mocked(saveRoomDevice).mock.calls.map(([{ roomId }]) => roomId);

  it('offers each room once, and never the one that is none', () => {
    const room = { roomId: 1, roomName: 'Hall' };
    // The numeric id becomes text, the first name given for an id wins, and entries without a name
    // or that are null drop out.
    expect(normalizeRooms([room, { ...room, roomName: 'Again' }, { roomId: 'UnAssigned', roomName: 'x' }, { roomId: 2 }, null])).toEqual([
      { roomId: '1', roomName: 'Hall' },
    ]);
  });

  it('takes it out of its room only when it has one', async () => {
    await move('Unassigned');
    expect(removeRoomDevice).not.toHaveBeenCalled();
    // The room to leave is the one passed in, not the one cached, which is already `new` by now.
    await move('old');
    expect(removeRoomDevice).toHaveBeenCalledTimes(1);
    expect([puts(), shownRoom()]).toEqual([['new', 'new'], 'new']);
  });

  it.each([
    ['back', ok, 'old'],
    ['nowhere when that fails, too', { code: '500' }, 'unassigned'],
  ])('puts it %s when the new room refuses it', async (_name, answer, room) => {
    // The first answer meets the put into the new room, the second the attempt to put the lamp
    // back.
    vi.mocked(saveRoomDevice).mockResolvedValueOnce({ code: '500', msg: 'Full' }).mockResolvedValueOnce(answer);
    const failure = await move('old').catch((error: unknown) => error);
    expect(failure).toBeInstanceOf(MoveFailure);
    expect(failure).toMatchObject({ cause: { message: 'Full' } });
    // A successful return leaves the cache as it was; only a failed one writes that the lamp has
    // no room.
    expect([puts(), shownRoom()]).toEqual([['new', 'old'], room]);
  });

  it('leaves it in no room once its own is deleted', async () => {
    vi.mocked(removeRoom).mockResolvedValue(ok);
    await deleteRoom('site', 'other');
    expect(shownRoom()).toBe('old');
    await deleteRoom('site', 'old');
    expect(shownRoom()).toBe('unassigned');
  });
});
