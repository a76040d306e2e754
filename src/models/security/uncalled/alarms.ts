/*
 * Joins two lists of alarms in their order, where the first alarm with a key stays and later ones
 * are dropped.
 */
import type { SecurityAlarmEvent } from '../alarms';

/**
 * String makes the ids 1 and '1' equal; the joined fields serve only when the id is null or
 * missing.
 */
const getAlarmKey = ({ alarmId, deviceId, startTime, startTimeShow, alarmType }: SecurityAlarmEvent) =>
  String(alarmId ?? `${deviceId ?? ''}-${startTime ?? startTimeShow ?? ''}-${alarmType ?? ''}`);

/** One list of both, each alarm once. */
export function mergeAlarmPageItems(shown: readonly SecurityAlarmEvent[], more: readonly SecurityAlarmEvent[]): SecurityAlarmEvent[] {
  const alarms = new Map<string, SecurityAlarmEvent>();
  for (const alarm of [...shown, ...more]) {
    const key = getAlarmKey(alarm);
    if (!alarms.has(key)) alarms.set(key, alarm);
  }
  return [...alarms.values()];
}
