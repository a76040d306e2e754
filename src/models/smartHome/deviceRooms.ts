import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { removeRoomDevice, saveRoomDevice } from '@/services/api/smartHome';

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

/** A device that could not be moved; `cause` is the answer or error that stopped it. */
export class MoveFailure extends Error {
  constructor(
    cause: unknown,
    /** A smart-home text for when the service has no words of its own. */
    readonly text: '移出失败' | '设备分配失败',
    /** It was taken out of its room and could not be put back. */
    readonly isRoomless = false,
  ) {
    super(text, { cause });
  }
}

type Move = { homeId: string; deviceId: string; from: string; to: string };

/** Takes a device out of its room and puts it into another one; back into the old one when that fails. */
export async function moveDeviceToRoom({ homeId, deviceId, from, to }: Move): Promise<void> {
  const putInto = async (roomId: string) => void requireSuccess(await saveRoomDevice({ homeId, roomId, deviceIds: [deviceId] }));
  const hasRoom = !isUnassignedRoom(from) && from !== to;
  if (hasRoom) {
    try {
      requireSuccess(await removeRoomDevice({ homeId, roomId: from, deviceId }));
    } catch (error) {
      throw new MoveFailure(error, '移出失败');
    }
  }
  try {
    await putInto(to);
  } catch (error) {
    const isBack =
      !hasRoom ||
      (await putInto(from).then(
        () => true,
        () => false,
      ));
    throw new MoveFailure(error, '设备分配失败', !isBack);
  }
}
