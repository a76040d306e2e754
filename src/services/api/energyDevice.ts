import type { Loose } from '@/lib/read';
import type { ApiEnvelope } from '../request';
import { get, inPath, post, quon, type Id } from './calls';
import { listBrief } from './camera';

type DeviceActionTreeRequest = {
  containerId?: Id;
  parentId?: Id;
  actionType: string;
  factoryType?: string;
  deviceType?: Id;
  deviceId?: Id;
  level: 0 | 1;
};

type DeviceParamsRequest = { deviceId: Id; deviceSN?: string; keyValueList: { key: string; value: string; valueType?: string }[] };

export type DeviceBrief = Loose & { deviceId?: Id | null; deviceName?: string | null };

/** 1 PV, 2 battery, 3 grid, 4 load. */
export type EleStatisticsType = 1 | 2 | 3 | 4;

/** What a device shows and how it is set, as the service describes it. */
export const getDeviceActionTree = (body: DeviceActionTreeRequest) => post<Loose | null>(quon('/v1/actionType/tree'), body);

export const setDeviceParams = (body: DeviceParamsRequest) => post(quon('/v1/actionType/param/set'), body);

export const getListBrief = (body: { homeId: Id; deviceTypeId?: Id }) => listBrief(body) as Promise<ApiEnvelope<DeviceBrief[]>>;

export const getTypeEleStatistics = ({ homeId, type, deviceId }: { homeId: Id; type: EleStatisticsType; deviceId: Id }) =>
  get<Loose>(quon(`/v1/statistics/getTypeEleStatistics?homeId=${inPath(homeId)}&type=${type}&deviceId=${inPath(deviceId)}`));
