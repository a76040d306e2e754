import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';

export type SceneExecuteDetailRecord = {
  executeLogId?: unknown;
  executeId?: unknown;
  deviceName?: unknown;
  actionItemFieldName?: unknown;
  controlTypeName?: unknown;
  deviceRoom?: unknown;
  controlMeaning?: unknown;
  controlValue?: unknown;
  executeNote?: unknown;
  executeTime?: unknown;
  executeStatus?: unknown;
};

/** The latest run of a scene, as the service tells it. */
export type SceneLatestLog = {
  executeId?: unknown;
  sceneId?: unknown;
  sceneNameSnapshot?: string | null;
  /** 1 executing, 2 success, 3 partial, 4 failed, 5 cancelled, 6 not effective. */
  executeStatus?: unknown;
  startTime?: unknown;
  startTimeStr?: string | null;
  sceneExecuteLogDetailRespDTOs?: SceneExecuteDetailRecord[] | null;
};

const runLabels = ['scene.executeExecuting', 'scene.executeSuccess', 'scene.partialSuccess', 'scene.executeFailed', 'scene.cancelled', 'scene.notEffective'] as const;

export const getRunLabel = (status: unknown) => (typeof status === 'number' ? runLabels[status - 1] : undefined);

/** Tells one run from another. */
export function getRunKey({ executeId, sceneId, sceneNameSnapshot, startTime, startTimeStr }: SceneLatestLog): string {
  return toText(executeId) || `${toText(sceneId) || (sceneNameSnapshot ?? '--')}-${toText(startTime ?? startTimeStr)}`;
}

const formatClock = (time: unknown, zone: Zone) =>
  typeof time === 'number' && Number.isFinite(time) ? formatYmdHmsFromTs(time, zone).slice(11, 16) : null;

export const getRunTime = ({ startTimeStr, startTime }: SceneLatestLog, zone?: Zone) => startTimeStr || (formatClock(startTime, zone) ?? '');

const stepStates = ['pending', 'success', 'failed', 'skipped', 'abnormal'] as const;
export type SceneStepState = (typeof stepStates)[number];

export const mapSceneDetailStatus = (status: unknown): SceneStepState => stepStates[Number(status ?? 0)] ?? 'failed';

export type SceneLogChildItem = { id: string; name: string; detail: string; note: string; time: string; status: SceneStepState };

export function buildSceneLogChildItems(steps: SceneExecuteDetailRecord[] | null | undefined, zone?: Zone): SceneLogChildItem[] {
  return (steps ?? []).map((step, index) => ({
    id: toText(step.executeLogId) || `${toText(step.executeId)}-${index}`,
    name: toText(step.deviceName) || toText(step.actionItemFieldName) || toText(step.controlTypeName) || '--',
    detail: `${toText(step.deviceRoom) || '--'} | ${toText(step.controlMeaning) || toText(step.controlValue) || '--'}`,
    note: toText(step.executeNote),
    time: formatClock(step.executeTime, zone) ?? '--',
    status: mapSceneDetailStatus(step.executeStatus),
  }));
}
