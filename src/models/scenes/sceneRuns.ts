/*
 * Words a run and its steps for display. Labels are translation keys that the caller still has to
 * translate, while times are formatted here in the zone passed in. Runs and steps number their
 * states differently: runs from 1, steps from 0.
 */
import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { SceneExecuteDetailRecord, SceneLatestLog } from '@/services/api/scenes';

export type { SceneExecuteDetailRecord, SceneLatestLog };

const runLabels = [
  'scene.executeExecuting',
  'scene.executeSuccess',
  'scene.partialSuccess',
  'scene.executeFailed',
  'scene.cancelled',
  'scene.notEffective',
] as const;

/**
 * Only numbers are looked up: 3 gives "scene.partialSuccess", the text "3" gives undefined.
 */
export const getRunLabel = (status: unknown) => (typeof status === 'number' ? runLabels[status - 1] : undefined);

/** Tells one run from another. */
export function getRunKey({ executeId, sceneId, sceneNameSnapshot, startTime, startTimeStr }: SceneLatestLog): string {
  // Without an `executeId`, scene and start make the key: scene 5 started at 0 gives "5-0".
  return toText(executeId) || `${toText(sceneId) || (sceneNameSnapshot ?? '--')}-${toText(startTime ?? startTimeStr)}`;
}

/**
 * Null leaves the placeholder to the callers, who use different ones.
 */
const formatClock = (time: unknown, zone: Zone) => (typeof time === 'number' && Number.isFinite(time) ? formatYmdHmsFromTs(time, zone).slice(11, 16) : null);

export const getRunTime = ({ startTimeStr, startTime }: SceneLatestLog, zone?: Zone) => startTimeStr || (formatClock(startTime, zone) ?? '');

const stepStates = ['pending', 'success', 'failed', 'skipped', 'abnormal'] as const;
export type SceneStepState = (typeof stepStates)[number];

/**
 * A missing status counts as 0, "pending"; a code outside the list, such as 7, as "failed".
 */
const mapSceneDetailStatus = (status: unknown): SceneStepState => stepStates[Number(status ?? 0)] ?? 'failed';

export type SceneLogChildItem = { id: string; name: string; detail: string; note: string; time: string; status: SceneStepState };

export function buildSceneLogChildItems(steps: SceneExecuteDetailRecord[] | null | undefined, zone?: Zone): SceneLogChildItem[] {
  // Values are turned into text before `||`, so a value of 0 is shown as "0" and not as "--".
  return (steps ?? []).map((step, index) => ({
    id: toText(step.executeLogId) || `${toText(step.executeId)}-${index}`,
    name: toText(step.deviceName) || toText(step.actionItemFieldName) || toText(step.controlTypeName) || '--',
    detail: `${toText(step.deviceRoom) || '--'} | ${toText(step.controlMeaning) || toText(step.controlValue) || '--'}`,
    note: toText(step.executeNote),
    time: formatClock(step.executeTime, zone) ?? '--',
    status: mapSceneDetailStatus(step.executeStatus),
  }));
}
