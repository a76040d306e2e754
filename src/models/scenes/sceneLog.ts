/*
 * Turns the raw records of runs into entries grouped by day. The runs are sorted first and then
 * put one by one into a map of days, so the order of both the days and the entries within them
 * comes from that one sort. Day and clock time are cut from the same formatted moment.
 */
import { readNumber, type Loose } from '@/lib/read';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { getSecuritySceneIconByType } from './sceneCards';
import { sceneTemplateByTypeOrName, type SceneIcon } from './sceneTemplates';

/**
 * The order is the service's numbering from 1: code 2 reads index 1, "success". Moving a word
 * changes what stored runs show.
 */
const statuses = ['executing', 'success', 'partial', 'failed', 'cancelled', 'notEffective'] as const;
export type SceneRunStatus = (typeof statuses)[number];

/** What became of a run; what nobody knows counts as failed. */
export const getSceneRunStatus = (status: unknown): SceneRunStatus => statuses[(readNumber(status) ?? 0) - 1] ?? 'failed';

export const isSceneRunning = (status: unknown) => getSceneRunStatus(status) === 'executing';

export type SceneLogEntry = {
  id: string;
  /** What the service knows the run by; without it there are no details. */
  executeId: string;
  sceneId: string;
  title: string;
  icon: SceneIcon;
  time: string;
  status: SceneRunStatus;
  counts: { itemCount: number; successCount: number; failedCount: number };
};

/** `day` is "YYYY-MM-DD" by the phone's clock; empty where the time is unknown. */
export type SceneLogDay = { key: string; day: string; logs: SceneLogEntry[] };

/** The runs below their days, newest first. */
export function buildSceneLogDays(runs: readonly Loose[]): SceneLogDay[] {
  const days = new Map<string, SceneLogDay>();
  // Runs without a time count as 0 and so sink to the end.
  const sorted = runs.map((run) => ({ run, start: readNumber(run.startTime) })).sort((a, b) => (b.start ?? 0) - (a.start ?? 0));
  // The index is the place after sorting, so a "run-…" id can shift when a newer run joins the
  // list.
  for (const [index, { run, start }] of sorted.entries()) {
    // An unknown time leaves this empty, and with it the day; the clock time then becomes "--".
    const moment = start === undefined ? '' : formatYmdHmsFromTs(start);
    const day = moment.slice(0, 10);
    const executeId = toText(run.executeId);
    const entry: SceneLogEntry = {
      id: executeId || `run-${index}`,
      executeId,
      sceneId: toText(run.sceneId),
      title: toText(run.sceneName) || '--',
      icon: getSecuritySceneIconByType(run.sceneType) ?? sceneTemplateByTypeOrName(toText(run.sceneType), toText(run.sceneName)).icon,
      time: moment.slice(11, 16) || '--',
      status: getSceneRunStatus(run.sceneExecuteStatus),
      counts: {
        itemCount: readNumber(run.itemCount) ?? 0,
        successCount: readNumber(run.successItemCount) ?? 0,
        failedCount: readNumber(run.failedItemCount) ?? 0,
      },
    };
    // A map keeps the order of insertion, so a day stays where its newest run put it.
    const known = days.get(day);
    if (known) known.logs.push(entry);
    else days.set(day, { key: day || 'unknown', day, logs: [entry] });
  }
  return [...days.values()];
}
