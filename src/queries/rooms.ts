import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { normalizeRooms } from '@/models/smartHome/deviceRooms';
import { requireSuccess } from '@/services/answers';
import { removeRoom, saveRoom, saveRoomSort, searchRoomDevices, searchRooms, updateRoom, type SmartHomeRoom } from '@/services/api/smartHome';
import { queryClient } from '@/stores/queryClient';
import { outdateAnswer, putAnswer } from './changes';
import { command } from './command';
import { deviceListsKey } from './deviceLists';
import { editRoomOfDevices } from './deviceRoom';
import { useLiveQuery, type Answer } from './useLiveQuery';

export type Room = SmartHomeRoom & { roomId: string };

const roomsOf = (siteId: string): Answer<Room[]> => ({
  key: ['rooms', siteId],
  read: async () =>
    (readRecords(requireSuccess(await searchRooms({ homeId: siteId }))) as SmartHomeRoom[])
      .map((room) => ({ ...room, roomId: toText(room.roomId) }))
      .filter(({ roomId }) => roomId),
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '',
});

/** The rooms of a site in their order; among them the one that holds the devices without a room. */
export const useRooms = (siteId: string) => useLiveQuery(roomsOf(siteId));

/** The rooms into which a device can be put. */
export function useRoomChoices(siteId: string) {
  const rooms = useRooms(siteId);
  return { ...rooms, data: rooms.data && normalizeRooms(rooms.data) };
}

/** The devices that a room holds, asked anew for each question about it; none is asked without a room. */
export const useRoomHoldings = (siteId: string, roomId: string) =>
  useLiveQuery({
    key: ['roomHoldings', siteId, roomId],
    read: async () => readRecords(requireSuccess(await searchRoomDevices({ homeId: siteId, roomId }))),
    holds: 'record',
    remembers: false,
    enabled: siteId !== '' && roomId !== '',
  });

/** Rooms stand in their own list and beside the devices in them. */
const roomChanges = (siteId: string) => [roomsOf(siteId).key, deviceListsKey(siteId)];

/** Reads the rooms of a site and their devices again. */
export const refreshRooms = (siteId: string) => Promise.all(roomChanges(siteId).map((queryKey) => queryClient.invalidateQueries({ queryKey })));

/** Adds a room; its id, unless the service names none. */
export const addRoom = command({
  async send(siteId: string, roomName: string) {
    const room = requireSuccess(await saveRoom({ homeId: siteId, roomName })) as { roomId?: unknown; id?: unknown } | undefined;
    return toText(room?.roomId ?? room?.id);
  },
  shows(roomId, siteId, roomName) {
    if (roomId) putAnswer(roomsOf(siteId), (rooms) => [...rooms, { roomId, roomName }]);
    else outdateAnswer(roomsOf(siteId));
  },
  changes: roomChanges,
});

export const renameRoom = command({
  send: async (siteId: string, roomId: string, roomName: string) => void requireSuccess(await updateRoom({ homeId: siteId, roomId, roomName })),
  shows(_done, siteId, roomId, roomName) {
    putAnswer(roomsOf(siteId), (rooms) => rooms.map((room) => (room.roomId === roomId ? { ...room, roomName } : room)));
    editRoomOfDevices(siteId, roomId, roomName);
  },
  changes: roomChanges,
});

/** Its devices belong to no room from then on. */
export const deleteRoom = command({
  send: async (siteId: string, roomId: string) => void requireSuccess(await removeRoom({ homeId: siteId, roomId })),
  shows(_done, siteId, roomId) {
    putAnswer(roomsOf(siteId), (rooms) => rooms.filter((room) => room.roomId !== roomId));
    editRoomOfDevices(siteId, roomId);
  },
  changes: roomChanges,
});

export const sortRooms = command({
  send: async (siteId: string, roomIds: string[]) => void requireSuccess(await saveRoomSort({ homeId: siteId, roomIds })),
  shows: (_done, siteId, roomIds) =>
    putAnswer(roomsOf(siteId), (rooms) => {
      const place = ({ roomId }: Room) => (roomIds.includes(roomId) ? roomIds.indexOf(roomId) : roomIds.length);
      return [...rooms].sort((a, b) => place(a) - place(b));
    }),
  changes: roomChanges,
});
