import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';

export type RoomChoice = { roomId: string; roomName: string };

/** The service's name for no room at all; nothing is put there or taken from there. */
export const isUnassignedRoom = (roomId: string) => roomId === '' || roomId.toLowerCase() === 'unassigned';

/** The rooms that a device can be put into, each once. */
export function normalizeRooms(data: unknown): RoomChoice[] {
  const rooms = readRecords(data)
    .map(({ roomId, roomName }) => ({ roomId: toText(roomId), roomName: toText(roomName) }))
    .filter(({ roomId, roomName }) => !isUnassignedRoom(roomId) && roomName);
  return rooms.filter(({ roomId }, index) => rooms.findIndex((room) => room.roomId === roomId) === index);
}
