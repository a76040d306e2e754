import type { Loose } from '@/lib/read';
import { post, quon, type Id } from './calls';

export type SceneCategory = 'smart_home' | 'security' | 'automation';
export type SceneRecord = { sceneId?: Id; sceneName?: string; [field: string]: unknown };

/** One device step of a run. */
export type SceneExecuteDetailRecord = {
  executeLogId?: Id;
  executeId?: Id;
  deviceName?: string | null;
  actionItemFieldName?: string | null;
  controlTypeName?: string | null;
  deviceRoom?: string | null;
  controlMeaning?: string | null;
  controlValue?: Id | null;
  executeNote?: string | null;
  executeTime?: number | null;
  /** 0 pending, 1 success, 2 failed, 3 skipped, 4 abnormal. */
  executeStatus?: Id | null;
};

export type SceneLatestLog = {
  executeId?: Id;
  sceneId?: Id;
  sceneNameSnapshot?: string | null;
  /** 1 executing, 2 success, 3 partial success, 4 failed, 5 cancelled, 6 not effective. */
  executeStatus?: Id | null;
  startTime?: number | null;
  startTimeStr?: string | null;
  sceneExecuteLogDetailRespDTOs?: SceneExecuteDetailRecord[] | null;
};

const manage = <T = unknown>(action: string, body?: object) => post<T>(quon(`/v1/scene/manage/${action}`), body);

export const listScenes = (body: { homeId: Id; sceneCategory?: string }) => manage<SceneRecord[]>('list', body);

export const listSceneRecom = () => manage<SceneRecord[]>('listSceneRecom');

export const addScene = (body: object) => manage('add', body);

export const getSceneDetail = (body: { homeId: Id; sceneId: Id }) => manage<Loose>('detail', body);

export const editScene = (body: object) => manage('edit', body);

export const deleteScene = (body: { homeId: Id; sceneId: Id; sceneCategory: SceneCategory }) => manage('deleteScene', body);

export const executeScene = (body: { homeId: Id; sceneId: Id }) => manage<Id>('execute', body);

export const clearExecuteLog = (body: { homeId: Id }) => manage('clearExecuteLog', body);

export const listSceneItemControls = (body: { homeId: Id; deviceId?: Id; deviceType?: Id }) => post<Loose[]>(quon('/v1/scene/item/deviceControls'), body);

export const listSupportedDeviceTypes = (body: { homeId: Id }) => post<Loose[]>(quon('/v1/scene/item/deviceTypes'), body);

export const listSceneDevices = (body: { homeId: Id; deviceType?: Id }) => post<Loose[]>(quon('/v1/scene/item/devices'), body);

export const queryLatestLog = (body: { homeId: Id; sceneCategory?: SceneCategory }, signal?: AbortSignal) =>
  post<SceneLatestLog | null>(quon('/v1/scene/log/latest'), body, { signal });

export const listExecuteLogs = (body: { homeId: Id; sceneId?: Id }) => post<Loose[]>(quon('/v1/scene/log/list'), body);

export const listExecuteLogDetails = (body: { homeId: Id; executeId: Id; sceneId?: Id }) =>
  post<SceneExecuteDetailRecord[]>(quon('/v1/scene/log/detail'), body);
