import type { Loose } from '@/lib/read';
import type { PagedData } from '../request';
import { get, inPath, post, quon, type Id } from './calls';

/** Whether the site is armed, and the scenes that arm and disarm it. */
export type SceneDefenseStatus = {
  defenseStatus?: Id | null;
  defenseStatusName?: string | null;
  armedSceneId?: Id | null;
  disarmedSceneId?: Id | null;
};

type SecurityAlarmQuery = {
  homeId: Id;
  categoryCode?: string;
  startTime: number;
  endTime: number;
  alarmStatusArr?: number[];
  pageNum: number;
  pageSize: number;
};

export const getSceneDefenseStatus = (body: { homeId: Id; sceneCategory: 'smart_home/security/automation' }, signal?: AbortSignal) =>
  post<SceneDefenseStatus>(quon('/v1/scene/manage/defenseStatus'), body, { signal });

export const getFireOverview = (homeId: Id, signal?: AbortSignal) => get<Loose>(quon(`/v2/fire/overview?homeId=${inPath(homeId)}`), { signal });

export const listFireDevices = (body: { homeId: Id; pageNum: number; pageSize: number }, signal?: AbortSignal) =>
  post<Loose[] | PagedData<Loose>>(quon('/v2/fire/device/list'), body, { signal });

export const getEnergySafetyOverview = (homeId: Id, signal?: AbortSignal) => get<Loose>(quon(`/v2/energy/overview?homeId=${inPath(homeId)}`), { signal });

export const getEnergySafetyDeviceRunStatus = (homeId: Id, signal?: AbortSignal) =>
  get<Loose[]>(quon(`/v2/energy/device/runStatus?homeId=${inPath(homeId)}`), { signal });

export const listAlarmPage = (body: SecurityAlarmQuery, signal?: AbortSignal) => post<PagedData<Loose>>(quon('/v2/alarm/page'), body, { signal });

export const listDoorWindowMonitor = (body: { homeId: Id; categoryCode: 'entrance' }, signal?: AbortSignal) =>
  post<Loose[]>(quon('/v1/device/doorWindow/monitor'), body, { signal });
