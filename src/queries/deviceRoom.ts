import { withDeviceRoom, type SmartHomeDeviceDetail } from '@/models/smartHome/deviceAnswer';
import { isUnassignedRoom, type RoomChoice } from '@/models/smartHome/deviceRooms';
import { UNASSIGNED } from '@/models/smartHome/roomTabs';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { getDeviceRoomByDeviceId, removeRoomDevice, saveRoomDevice } from '@/services/api/smartHome';
import { putAnswer, putAnswers } from './changes';
import { command } from './command';
import { deviceListsKey, editListedDevice, takeFromRoomList } from './deviceLists';
import { smartHomeDeviceKey } from './smartHomeDevice';
import { useLiveQuery, type Answer } from './useLiveQuery';

/** An answer that names no room leaves the word to what the device says of itself; this one doesn't. */
const noRoom: RoomChoice = { roomId: UNASSIGNED, roomName: '' };

const deviceRoomsKey = (siteId: string) => ['deviceRoom', siteId];
const roomNamesKey = (siteId: string) => ['deviceRoomNames', siteId];

const deviceRoomOf = (siteId: string, deviceId: string): Answer<RoomChoice> => ({
  key: [...deviceRoomsKey(siteId), deviceId],
  async read() {
    const room = requireSuccess(await getDeviceRoomByDeviceId({ homeId: siteId, deviceId }));
    return { roomId: toText(room?.roomId), roomName: toText(room?.roomName) };
  },
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '' && deviceId !== '',
});

/** The room in which a device is. */
export const useDeviceRoom = (siteId: string, deviceId: string) => useLiveQuery(deviceRoomOf(siteId, deviceId));

/** The rooms of devices whose list doesn't name them, by device; one that can't be read is left out. */
export const useRoomNames = (siteId: string, deviceIds: string[]) =>
  useLiveQuery({
    key: [...roomNamesKey(siteId), deviceIds],
    async read(signal) {
      const readName = async (deviceId: string) =>
        [
          deviceId,
          (
            await deviceRoomOf(siteId, deviceId)
              .read(signal)
              .catch(() => noRoom)
          ).roomName,
        ] as const;
      return Object.fromEntries(await Promise.all(deviceIds.map(readName)));
    },
    holds: 'record',
    everyVisit: true,
    enabled: siteId !== '' && deviceIds.length > 0,
  }).data ?? {};

function showMove(siteId: string, deviceId: string, from: string, room: RoomChoice) {
  putAnswer(deviceRoomOf(siteId, deviceId), () => room);
  putAnswers<SmartHomeDeviceDetail>(smartHomeDeviceKey(siteId, deviceId), (detail) => withDeviceRoom(detail, room), 'state');
  takeFromRoomList(siteId, from || UNASSIGNED, [deviceId]);
  editListedDevice(siteId, deviceId, (device) => ({ ...device, ...room }));
}

/** Shows the new name of a room beside the devices in it; none once the room is gone. */
export const editRoomOfDevices = (siteId: string, roomId: string, roomName?: string) =>
  putAnswers<RoomChoice>(deviceRoomsKey(siteId), (room) => (room.roomId !== roomId ? room : roomName === undefined ? noRoom : { roomId, roomName }));

const roomChanges = (siteId: string) => [deviceRoomsKey(siteId), roomNamesKey(siteId), deviceListsKey(siteId)];

/** Takes a device out of its room; it stays in the site. */
export const takeOutOfRoom = command({
  send: async (siteId: string, deviceId: string, roomId: string) => void requireSuccess(await removeRoomDevice({ homeId: siteId, roomId, deviceId })),
  shows: (_done, siteId, deviceId, roomId) => showMove(siteId, deviceId, roomId, noRoom),
  changes: roomChanges,
});

/** Puts devices without a room into one. */
export const putIntoRoom = command({
  send: async (siteId: string, roomId: string, deviceIds: string[]) => void requireSuccess(await saveRoomDevice({ homeId: siteId, roomId, deviceIds })),
  shows: (_done, siteId, _roomId, deviceIds) => takeFromRoomList(siteId, UNASSIGNED, deviceIds),
  changes: roomChanges,
});

/** A device that could not be moved; `cause` is what stopped it. */
export class MoveFailure extends Error {
  constructor(
    cause: unknown,
    /** A smart-home text for when the service has no words of its own. */
    readonly text: '移出失败' | '设备分配失败',
  ) {
    super(text, { cause });
  }
}

/** Takes a device out of its room and puts it into another one; back into the old one when that fails. */
export const moveDevice = command({
  async send(siteId: string, deviceId: string, from: string, to: string, _toName: string) {
    const putInto = async (roomId: string) => void requireSuccess(await saveRoomDevice({ homeId: siteId, roomId, deviceIds: [deviceId] }));
    const hasRoom = !isUnassignedRoom(from) && from !== to;
    if (hasRoom) {
      try {
        requireSuccess(await removeRoomDevice({ homeId: siteId, roomId: from, deviceId }));
      } catch (error) {
        throw new MoveFailure(error, '移出失败');
      }
    }
    try {
      await putInto(to);
    } catch (error) {
      if (hasRoom) await putInto(from).catch(() => showMove(siteId, deviceId, from, noRoom));
      throw new MoveFailure(error, '设备分配失败');
    }
  },
  shows: (_done, siteId, deviceId, from, roomId, roomName) => showMove(siteId, deviceId, from, { roomId, roomName }),
  changes: roomChanges,
});
