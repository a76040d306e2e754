import { useMemo, useState } from 'react';
import { readRecords, type Loose } from '@/lib/read';
import { readDeviceId } from '@/models/smartHome/records';
import { WHOLE_HOME } from '@/models/smartHome/roomTabs';
import { requireSuccess } from '@/services/answers';
import { listDeviceStatusStatistics, siteDeviceMonitorFlat, type DeviceStatusStatistic, type SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { queryClient } from '@/stores/queryClient';
import { peekAnswer, putAnswer, putAnswers } from './changes';
import { useLiveQuery, type Answer } from './useLiveQuery';

const REFRESH_MS = 30_000;

/** All lists of a site's smart-home devices begin so. */
export const deviceListsKey = (siteId: string) => ['smartHomeDevices', siteId];

const namedListsKey = (siteId: string) => [...deviceListsKey(siteId), 'named'];

/** Which devices are listed. */
export type RoomOrType = { roomId: string } | { deviceTypeId: string };

const devicesOf = (siteId: string, group: RoomOrType): Answer<SmartHomeDeviceRecord[]> => ({
  key: [...namedListsKey(siteId), group],
  read: async () => readRecords(requireSuccess(await siteDeviceMonitorFlat({ homeId: siteId, domain: 2, ...group }))),
  holds: 'state',
  everyMs: REFRESH_MS,
  enabled: siteId !== '' && Object.values(group).every(Boolean),
});

const described = [
  ...['deviceId', 'id', 'deviceName', 'name', 'deviceTypeId', 'devTypeId', 'deviceTypeName', 'deviceModel', 'deviceModelName'],
  ...['roomId', 'roomName', 'iotGatewaySn', 'fileId'],
];

/** What a device is, without what it did when it was read. */
export const forgetState = (device: Loose): Loose => ({ ...Object.fromEntries(described.map((field) => [field, device[field]])), isStateUnknown: true });

/** While a list is read again after a pause its entries stay, so that nobody loses their place in it. Their states don't. */
function useList(answer: Answer<SmartHomeDeviceRecord[]>) {
  const list = useLiveQuery(answer);
  const { data, state } = list;
  const of = JSON.stringify(answer.key);
  const [last, setLast] = useState({ of, data });
  if (last.of !== of || (data ? data !== last.data : last.data && state === 'failed')) setLast({ of, data });
  // The cache also knows what was done to the devices since, but not for long.
  const known = data ? undefined : last.data && (peekAnswer(answer) ?? last.data);
  const entries = useMemo(() => known?.map(forgetState), [known]);
  return entries ? { ...list, data: entries, state: 'ready' as const } : list;
}

/** The devices of a room, or of a type. */
export const useDevices = (siteId: string, group: RoomOrType) => useList(devicesOf(siteId, group));

const deviceTypesOf = (siteId: string): Answer<DeviceStatusStatistic[]> => ({
  key: [...deviceListsKey(siteId), 'types'],
  read: async () => readRecords(requireSuccess(await listDeviceStatusStatistics({ homeId: siteId }))),
  holds: 'state',
  everyMs: REFRESH_MS,
  enabled: siteId !== '',
});

const contentOf = (siteId: string, roomId: string): Answer<SmartHomeDeviceRecord[]> =>
  roomId === WHOLE_HOME ? deviceTypesOf(siteId) : devicesOf(siteId, { roomId });

/** What a room shows: its devices; of the whole home how many there are of each type, online and offline. */
export const useRoomContent = (siteId: string, roomId: string) => useList(contentOf(siteId, roomId));

/** Lets a room open without the states of an earlier look. */
export const forgetRoomContent = (siteId: string, roomId: string) => queryClient.removeQueries({ queryKey: contentOf(siteId, roomId).key });

/** Changes a device among others; null takes it out. */
export const editDeviceIn = (devices: Loose[], deviceId: string, change: (device: Loose) => Loose | null): Loose[] =>
  devices.map((device) => (readDeviceId(device) === deviceId ? change(device) : device)).filter((device) => device !== null);

/** Changes a device wherever it is listed; null takes it out. */
export const editListedDevice = (siteId: string, deviceId: string, change: (device: Loose) => Loose | null) =>
  putAnswers<Loose[]>(namedListsKey(siteId), (devices) => editDeviceIn(devices, deviceId, change), 'state');

/** Devices that have left a room don't stand in it any more; the room that they are in lists them once it is read again. */
export const takeFromRoomList = (siteId: string, roomId: string, deviceIds: string[]) =>
  putAnswer(devicesOf(siteId, { roomId }), (devices) => devices.filter((device) => !deviceIds.includes(readDeviceId(device))));

/** Reads a list again for the sake of one device, and shows that one as it is now; undefined when it isn't listed any more. */
export async function readListedDevice(siteId: string, group: RoomOrType, deviceId: string): Promise<SmartHomeDeviceRecord | undefined> {
  const device = (await devicesOf(siteId, group).read(new AbortController().signal)).find((one) => readDeviceId(one) === deviceId);
  if (device) editListedDevice(siteId, deviceId, () => device);
  return device;
}
