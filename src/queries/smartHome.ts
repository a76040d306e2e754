import type { QueryKey } from '@tanstack/react-query';
import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import { WHOLE_HOME } from '@/models/smartHome/roomTabs';
import { requireSuccess } from '@/services/answers';
import {
  listDeviceStatusStatistics,
  searchRoomDevices,
  searchRooms,
  siteDeviceMonitorFlat,
  type DeviceStatusStatistic,
  type SmartHomeDeviceRecord,
  type SmartHomeRoom,
} from '@/services/api/smartHome';
import { queryClient } from '@/stores/queryClient';
import { useLiveQuery } from './useLiveQuery';

const REFRESH_MS = 30_000;

const roomsKey = (homeId: string) => ['smartHomeRooms', homeId];
const devicesKey = (homeId: string, ...roomId: string[]) => ['roomDevices', homeId, ...roomId];

/** What to read again after rooms were changed, or the devices in them. */
export const roomChanges = (homeId: string) => [roomsKey(homeId), devicesKey(homeId), ['roomChoices', homeId]];

export const refreshRooms = (homeId: string) => Promise.all(roomChanges(homeId).map((queryKey) => queryClient.invalidateQueries({ queryKey })));

/** The rooms of a site in their order; among them the one that holds the devices without a room. */
export const useRooms = (homeId: string) =>
  useLiveQuery({
    key: roomsKey(homeId),
    read: async () =>
      (readRecords(requireSuccess(await searchRooms({ homeId }))) as SmartHomeRoom[])
        .map((room) => ({ ...room, roomId: toText(room.roomId) }))
        .filter(({ roomId }) => roomId),
    everyVisit: true,
    enabled: homeId !== '',
  });

export type Room = NonNullable<ReturnType<typeof useRooms>['data']>[number];

/** Shows the order that the service has just taken. */
export const applyRoomOrder = (homeId: string, roomIds: readonly string[]) =>
  queryClient.setQueriesData<Room[]>({ queryKey: roomsKey(homeId) }, (rooms) => {
    const place = ({ roomId }: Room) => (roomIds.includes(roomId) ? roomIds.indexOf(roomId) : roomIds.length);
    return rooms && [...rooms].sort((a, b) => place(a) - place(b));
  });

export const fetchRoomDevices = async (homeId: string, roomId: string) =>
  readRecords(requireSuccess(await siteDeviceMonitorFlat({ homeId, roomId, domain: 2 }))) as SmartHomeDeviceRecord[];

/** The devices of a room; none is asked without one. States that can't be read any more are not shown: a failed refresh leaves no devices. */
export function useRoomDevices(homeId: string, roomId: string) {
  const query = useLiveQuery({
    key: devicesKey(homeId, roomId),
    read: () => fetchRoomDevices(homeId, roomId),
    everyMs: REFRESH_MS,
    enabled: homeId !== '' && roomId !== '',
  });
  return withoutOldStates(query);
}

/** How many devices of each type the whole home has, online and offline. */
export function useDeviceTypes(homeId: string, isShown = true) {
  const query = useLiveQuery({
    key: devicesKey(homeId, WHOLE_HOME),
    read: async () => readRecords(requireSuccess(await listDeviceStatusStatistics({ homeId }))) as DeviceStatusStatistic[],
    everyMs: REFRESH_MS,
    enabled: isShown && homeId !== '',
  });
  return withoutOldStates(query);
}

const withoutOldStates = <T>({ data, state, error, ...query }: ReturnType<typeof useLiveQuery<T[]>>) => ({
  ...query,
  items: (!error && data) || [],
  state: error && state === 'ready' ? ('failed' as const) : state,
});

/** Lets a room open without the states of an earlier look. */
export const forgetRoomDevices = (homeId: string, roomId: string) => queryClient.removeQueries({ queryKey: devicesKey(homeId, roomId) });

/** Shows a device as it was read anew in all lists whose keys begin so; one that was asked for earlier doesn't bring its old state back. */
export function replaceDevice(queryKey: QueryKey, device: SmartHomeDeviceRecord) {
  void queryClient.cancelQueries({ queryKey, predicate: ({ state }) => state.data !== undefined });
  queryClient.setQueriesData<SmartHomeDeviceRecord[]>({ queryKey }, (devices) =>
    devices?.map((known) => (readDeviceId(known) === readDeviceId(device) ? device : known)),
  );
}

export const replaceRoomDevice = (homeId: string, device: SmartHomeDeviceRecord) => replaceDevice(devicesKey(homeId), device);

const deviceStates: unknown[] = ['roomDevices', 'devicesOfType', 'smartHomeDevice'];

/** Reads devices again on whatever page shows them. */
export const refreshDevices = () => queryClient.invalidateQueries({ predicate: ({ queryKey }) => deviceStates.includes(queryKey[0]) });

/** When a device has usually done what it was told, and when a slow one has. */
const LOOKS_MS = [3000, 8000];
let looks: ReturnType<typeof setTimeout>[] = [];

/** A device was told something: its new state shows also where somebody went meanwhile. */
export function followDevices() {
  looks.forEach(clearTimeout);
  looks = LOOKS_MS.map((ms) => setTimeout(() => void refreshDevices(), ms));
}

/** The devices that a room holds, asked anew for each question about it; none is asked without a room. */
export const useRoomHoldings = (homeId: string, roomId: string) =>
  useLiveQuery({
    key: ['roomHoldings', homeId, roomId],
    read: async () => readRecords(requireSuccess(await searchRoomDevices({ homeId, roomId }))),
    remembers: false,
    enabled: homeId !== '' && roomId !== '',
  });
