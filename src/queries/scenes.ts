import { readRecords, type Loose } from '@/lib/read';
import type { SceneDevice, SceneDeviceType, SceneItemControl } from '@/models/scenes/sceneControls';
import type { SceneDetailRecord } from '@/models/scenes/sceneDrafts';
import { isSceneRunning, type SceneRunStatus } from '@/models/scenes/sceneLog';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import {
  getSceneDetail,
  listExecuteLogDetails,
  listExecuteLogs,
  listSceneDevices,
  listSceneItemControls,
  listSceneRecom,
  listScenes,
  listSupportedDeviceTypes,
  type SceneCategory,
  type SceneExecuteDetailRecord,
  type SceneRecord,
} from '@/services/api/scenes';
import { energyKey } from './energy';
import { useLiveQuery } from './useLiveQuery';

export const scenesKey = (homeId: string) => ['scenes', homeId];

/** What to read again after a scene was made, changed, deleted or run: every list that shows it. */
export const sceneChanges = (homeId: string) => [scenesKey(homeId), ['homeScenes', homeId], ['latestSceneRun', homeId], [...energyKey(homeId), 'dashboard']];

const hasRunningScene = (records: Loose[]) => records.some(({ sceneExecuteStatus }) => isSceneRunning(sceneExecuteStatus));

export const useScenes = (homeId: string, sceneCategory: SceneCategory) =>
  useLiveQuery({
    key: [...scenesKey(homeId), 'list', sceneCategory],
    read: async () => readRecords(requireSuccess(await listScenes({ homeId, sceneCategory }))) as SceneRecord[],
    goesOn: hasRunningScene,
    everyVisit: true,
    enabled: homeId !== '',
  });

/** A scene with its actions; an answer without one is none: saved, it would take the actions away. */
export const useSceneDetail = (homeId: string, sceneId: string, enabled = true) =>
  useLiveQuery<SceneDetailRecord>({
    key: [...scenesKey(homeId), 'detail', sceneId],
    async read() {
      const detail = requireSuccess(await getSceneDetail({ homeId, sceneId }));
      if (!detail) throw new ServiceRefusal();
      return detail;
    },
    remembers: false,
    enabled: enabled && homeId !== '' && sceneId !== '',
  });

export const useRecommendedScenes = () => useLiveQuery({ key: ['recommendedScenes'], read: async () => readRecords(requireSuccess(await listSceneRecom())) });

/** What can take part in a scene: kinds of devices, or single ones. */
export const useSceneDeviceTypes = (homeId: string, enabled: boolean) =>
  useLiveQuery<SceneDeviceType[]>({
    key: [...scenesKey(homeId), 'deviceTypes'],
    read: async () => readRecords(requireSuccess(await listSupportedDeviceTypes({ homeId }))),
    enabled: enabled && homeId !== '',
  });
export const readSceneDevices = async (homeId: string, deviceType?: string): Promise<SceneDevice[]> =>
  readRecords(requireSuccess(await listSceneDevices({ homeId, ...(deviceType && { deviceType }) })));
export const useSceneDevices = (homeId: string, enabled: boolean) =>
  useLiveQuery<SceneDevice[]>({ key: [...scenesKey(homeId), 'devices'], read: () => readSceneDevices(homeId), enabled: enabled && homeId !== '' });

type Controlled = { deviceId?: string; deviceType?: string };

/** What a device, or a kind of device, can be told to do. */
export const useSceneControls = (homeId: string, { deviceId = '', deviceType = '' }: Controlled) =>
  useLiveQuery<SceneItemControl[]>({
    key: [...scenesKey(homeId), 'controls', deviceId, deviceType],
    read: async () => readRecords(requireSuccess(await listSceneItemControls({ homeId, ...(deviceId && { deviceId }), ...(deviceType && { deviceType }) }))),
    enabled: homeId !== '' && Boolean(deviceId || deviceType),
  });

const runsKey = (homeId: string) => [...scenesKey(homeId), 'runs'];
export const sceneRunChanges = (homeId: string) => [runsKey(homeId), ['latestSceneRun', homeId]];

export const useSceneRuns = (homeId: string, sceneId: string) =>
  useLiveQuery<Loose[]>({
    key: [...runsKey(homeId), sceneId],
    read: async () => readRecords(requireSuccess(await listExecuteLogs({ homeId, ...(sceneId && { sceneId }) }))),
    goesOn: hasRunningScene,
    everyVisit: true,
    enabled: homeId !== '',
  });

/** `status` is the run's own: once it has changed, so have the steps. */
export const useSceneRunSteps = (homeId: string, executeId: string, sceneId: string, status: SceneRunStatus) =>
  useLiveQuery<SceneExecuteDetailRecord[]>({
    key: [...runsKey(homeId), 'steps', executeId, status],
    read: async () => readRecords(requireSuccess(await listExecuteLogDetails({ homeId, executeId, ...(sceneId && { sceneId }) }))),
    goesOn: () => status === 'executing',
    enabled: homeId !== '' && executeId !== '',
  });
