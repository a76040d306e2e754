import type { PagedData } from '../request';
import { formHeaders, get, post, quon, type Id } from './calls';
import { sampled } from './sampled';
import type {
  ControlHistoryRecord,
  DeviceActionTree,
  DeviceStatusStatistic,
  HistoryRange,
  PointHistoryRecord,
  SmartHomeControlPayload,
  SmartHomeDeviceRecord,
  SmartHomeRoom,
} from './smartHomeRecords';

export type * from './smartHomeRecords';

type Paged = { pageNum: number; pageSize: number };

const posted =
  <T, Request extends object>(path: string) =>
  (body: Request) =>
    post<T>(quon(path), body);

export const searchRooms = sampled('mockSearchRooms', posted<SmartHomeRoom[], { homeId: Id }>('/v1/homeRoom/searchRooms'));

export const searchRoomDevices = sampled(
  'mockSearchRoomDevices',
  posted<SmartHomeDeviceRecord[], { homeId: Id; roomId: Id }>('/v1/homeRoom/searchRoomDevices'),
);

export const siteDeviceMonitorFlat = sampled(
  'mockSiteDeviceMonitorFlat',
  posted<SmartHomeDeviceRecord[], { homeId: Id; domain: 2; roomId?: Id; deviceTypeId?: Id }>('/v1/device/siteDeviceMonitorFlat'),
);

export const listDeviceStatusStatistics = sampled(
  'mockListDeviceStatusStatistics',
  posted<DeviceStatusStatistic[], { homeId: Id }>('/v1/homeRoom/listDeviceStatusStatistics'),
);

export const getDevDetail = sampled(
  'mockGetDevDetail',
  posted<DeviceActionTree, { actionType: string; containerId: Id; deviceId: Id; deviceType?: Id | null; level: 1 }>('/v1/actionType/tree'),
);

export const listActionTypeConfigs = sampled(
  'mockListActionTypeConfigs',
  posted<string[], { containerId: Id; actionType: string; factoryType?: string; deviceType?: Id; deviceId: Id; level: 1; needFill: true }>(
    '/v1/actionType/config/list',
  ),
);

/** Callers may know more of a command than the service takes. */
export const controlSmartHomeDevice = sampled('mockControlSmartHomeDevice', ({ homeId, deviceId, actionItemField, value }: SmartHomeControlPayload) =>
  post(quon('/v1/device/control'), { homeId, deviceId, actionItemField, value }),
);

export const listDevicePointHisCurve = sampled(
  'mockListDevicePointHisCurve',
  posted<PointHistoryRecord[], HistoryRange & { minuteInterval: number; configIds: string[] }>('/v1/device/devicePoint/listHisCurve'),
);

export const pageDevicePointHisRecord = sampled(
  'mockPageDevicePointHisRecord',
  posted<PagedData<PointHistoryRecord> | PointHistoryRecord[], HistoryRange & Paged & { configIds: string[] }>('/v1/device/devicePoint/pageHisRecord'),
);

export const pageDeviceControlHistory = sampled('mockPageDeviceControlHistory', (query: HistoryRange & Paged) =>
  get<PagedData<ControlHistoryRecord> | ControlHistoryRecord[]>(quon('/v1/device/control/pageHis'), { query }),
);

export const getDeviceRoomByDeviceId = sampled('mockGetDeviceRoomByDeviceId', (query: { homeId: Id; deviceId: Id }) =>
  get<Partial<SmartHomeRoom>>(quon('/v1/device/room/getByDeviceId'), { query }),
);

/** Renames any device of a site, energy devices too. */
export const editDeviceName = sampled(
  'mockEditDeviceName',
  posted<unknown, { homeId: Id; containerId: Id; deviceId: Id; deviceName: string }>('/quonPlatform/overview/editDeviceName'),
);

export const saveRoom = sampled('mockSaveRoom', posted<SmartHomeRoom, { homeId: Id; roomName: string }>('/v1/homeRoom/saveRoom'));

export const updateRoom = sampled('mockUpdateRoom', posted<unknown, { homeId: Id; roomId: Id; roomName: string }>('/v1/homeRoom/updateRoom'));

export const removeRoom = sampled('mockRemoveRoom', posted<unknown, { homeId: Id; roomId: Id }>('/v1/homeRoom/removeRoom'));

export const saveRoomSort = posted<unknown, { homeId: Id; roomIds: Id[] }>('/v1/homeRoom/batchSortRooms');

export const saveRoomDevice = sampled('mockSaveRoomDevice', posted<unknown, { homeId: Id; roomId: Id; deviceIds: Id[] }>('/v1/homeRoom/saveRoomDevice'));

export const removeRoomDevice = sampled('mockRemoveRoomDevice', posted<unknown, { homeId: Id; roomId: Id; deviceId: Id }>('/v1/homeRoom/removeRoomDevice'));

export const isContainerControlPasswordSet = (containerId: Id) =>
  post<boolean>(quon('/v1/container/isContainerControlPasswordSet'), undefined, { query: { containerId }, headers: formHeaders });

export const checkContainerControlPassword = posted<boolean, { containerId: Id; publicKey: string; password: string }>(
  '/v1/container/checkContainerControlPassword',
);
