/*
 * Reads how a site is protected (status, arming, alarms, doors, fire and electrical devices) and
 * keeps each answer in the query cache. Its keys begin with the pair from securityKey, and topicOf
 * adds the topic's name, the refresh interval and the rule that an empty site id asks for nothing.
 * The hooks hand these settings to useLiveQuery, while the alarm list builds its own for
 * usePagedQuery. Answers go through checks such as requireAccepted or requireRecord before a hook
 * yields them. Edits write to the same keys, so the names and shapes used on both sides must
 * match.
 */
import { readRecords, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { getAlarmPageSlice, getSecurityAlarmRange, SECURITY_TOPIC_REFRESH_MS, type SecurityAlarmEvent } from '@/models/security/alarms';
import { getPageItems } from '@/models/security/answers';
import { getDefenseState, type SecuritySystemKey } from '@/models/security/states';
import { requireAccepted, requireRecord, ServiceRefusal } from '@/services/answers';
import { getHomeSecurityStatus } from '@/services/api/home';
import {
  getEnergySafetyDeviceRunStatus,
  getEnergySafetyOverview,
  getFireOverview,
  getSceneDefenseStatus,
  listAlarmPage,
  listDoorWindowMonitor,
  listFireDevices,
  type SceneDefenseStatus,
} from '@/services/api/security';
import { queryClient } from '@/stores/queryClient';
import { useSiteStore } from '@/stores/site';
import { putAnswers, readAnew } from './changes';
import { editDeviceIn } from './deviceLists';
import { useLiveQuery } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

/**
 * Goes both into the request and into getAlarmPageSlice, which must reckon with the same page
 * size.
 */
const ALARMS = 10;
/**
 * Fire devices are asked for as a single page, so this is also the most that one read requests.
 */
const FIRE_DEVICES = 100;

/** Whatever is known of a site's protection: a pull asks for all of it anew. */
export const securityKey = (siteId: string) => ['security', siteId];
export const refreshSecurity = (siteId: string) => readAnew(securityKey(siteId));

/** Changes a device wherever it guards the site; null takes it out. */
export function editGuardedDevice(siteId: string, deviceId: string, change: (device: Loose) => Loose | null) {
  const edit = (devices: Loose[]) => editDeviceIn(devices, deviceId, change);
  // These two topics hold bare arrays, so the edit applies to them directly. The names must equal
  // those in useEntrances and useElectricalDevices.
  for (const name of ['entrances', 'electricalDevices']) putAnswers(topicOf(siteId, name).key, edit);
  // The fire topic keeps its list beside an overview, so only the devices are replaced and the
  // overview stays.
  putAnswers<{ devices: Loose[] }>(topicOf(siteId, 'fire').key, (fire) => ({ ...fire, devices: edit(fire.devices) }));
}

export const topicOf = (siteId: string, name: string) => ({
  key: [...securityKey(siteId), name],
  everyMs: SECURITY_TOPIC_REFRESH_MS,
  enabled: siteId !== '',
});

/** How the protection of a site stands; null once it can't be read anew: the page that shows it stays, and says that nobody knows. */
export function useSecurityStatus(siteId: string) {
  const query = useLiveQuery({
    ...topicOf(siteId, 'status'),
    holds: 'record',
    async read(signal) {
      const answer = await getHomeSecurityStatus(siteId, signal);
      const status = requireRecord(answer);
      // Silence is not safety.
      if (!isMissing(answer.code) && isMissing(answer.data)) throw new ServiceRefusal();
      return status;
    },
  });
  // Undefined means that nothing was read yet and is passed on as such. Data that is held but no
  // longer present becomes null, so a page can tell "still loading" from "not known".
  return { ...query, data: query.data === undefined || query.isPresent ? query.data : null };
}

export const defenseKey = (siteId: string) => topicOf(siteId, 'defense').key;

/** Whether the site is armed, asked now. */
export async function readDefense(siteId: string, signal?: AbortSignal): Promise<SceneDefenseStatus> {
  // An accepted answer without data becomes an empty object, so callers needn't check for null.
  return requireAccepted(await getSceneDefenseStatus({ homeId: siteId, sceneCategory: 'smart_home/security/automation' }, signal)) ?? {};
}
/** Shows everywhere what was just read. */
export async function storeDefense(siteId: string, defense: SceneDefenseStatus) {
  // An answer that was asked for earlier doesn't bring the old state back.
  await queryClient.cancelQueries({ queryKey: defenseKey(siteId) });
  // Writes only to queries that the cache already holds; where none has this key, nothing is
  // stored.
  queryClient.setQueriesData({ queryKey: defenseKey(siteId) }, () => defense);
}
export const useDefense = (siteId: string) =>
  useLiveQuery({
    ...topicOf(siteId, 'defense'),
    holds: 'state',
    read: () => readDefense(siteId),
    goesOn: (defense) => getDefenseState(defense) === 'executing',
  });

/**
 * An alarm without an id is known by device, start and type: device d1, start 1700 and type 5 give
 * "d1-1700-5". The shown start time steps in only when startTime is null or undefined.
 */
export const alarmKeyOf = ({ alarmId, deviceId, startTime, startTimeShow, alarmType }: SecurityAlarmEvent) =>
  toText(alarmId) || [deviceId, startTime ?? startTimeShow, alarmType].map(toText).join('-');

/** The year's alarms of a site, or of one of its protection systems, newest first. */
export function useSecurityAlarms(siteId: string, categoryCode?: SecuritySystemKey) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  return usePagedQuery<SecurityAlarmEvent>({
    key: [...securityKey(siteId), 'alarms', categoryCode ?? 'all', siteTimezone ?? null],
    // The time zone is part of the key because the range of dates depends on it; another zone gets
    // a list of its own.
    async readPage(pageNum, signal) {
      const { startTime, endTime } = getSecurityAlarmRange(siteTimezone);
      const query = { homeId: siteId, ...(categoryCode && { categoryCode }), startTime, endTime, pageNum, pageSize: ALARMS };
      // Whether more pages follow is settled before the filter below. If 2 of 10 alarms belong to
      // another site, 8 are shown and the list can still go on.
      const { items, hasMore } = getAlarmPageSlice(requireAccepted(await listAlarmPage(query, signal)), pageNum, ALARMS);
      // An alarm that names no site is kept; only one that names a different site is dropped.
      return { items: items.filter(({ containerId }) => !toText(containerId) || toText(containerId) === siteId), hasMore };
    },
    idOf: alarmKeyOf,
    everyMs: SECURITY_TOPIC_REFRESH_MS,
    enabled: siteId !== '',
  });
}

/** The newest alarm of a system that still goes on. */
export const useActiveAlarm = (siteId: string, categoryCode: SecuritySystemKey) =>
  useLiveQuery({
    ...topicOf(siteId, `active ${categoryCode}`),
    holds: 'state',
    async read(signal) {
      const query = { homeId: siteId, categoryCode, alarmStatusArr: [1], pageNum: 1, pageSize: 1 } as Parameters<typeof listAlarmPage>[0];
      // No such alarm gives null, which differs from the undefined of a query that hasn't read
      // yet.
      return getPageItems<SecurityAlarmEvent>(requireAccepted(await listAlarmPage(query, signal)))[0] ?? null;
    },
  });

/** Doors, windows and locks. */
export const useEntrances = (siteId: string) =>
  useLiveQuery<Loose[]>({
    ...topicOf(siteId, 'entrances'),
    holds: 'record',
    read: async (signal) => readRecords(requireAccepted(await listDoorWindowMonitor({ homeId: siteId, categoryCode: 'entrance' }, signal))),
  });

export const useFireSafety = (siteId: string) =>
  useLiveQuery({
    ...topicOf(siteId, 'fire'),
    holds: 'record',
    async read(signal) {
      const devices = { homeId: siteId, pageNum: 1, pageSize: FIRE_DEVICES };
      // Both are asked for at once, and the read fails as a whole if either does, so an overview
      // is never stored without its list.
      const [overview, list] = await Promise.all([getFireOverview(siteId, signal), listFireDevices(devices, signal)]);
      return { overview: requireRecord(overview), devices: getPageItems(requireAccepted(list)) };
    },
  });

/**
 * Unlike the fire topic, the overview and the devices of electrical safety have separate keys, so
 * one can fail or refresh without the other.
 */
export const useElectricalSafety = (siteId: string) =>
  useLiveQuery<Loose>({
    ...topicOf(siteId, 'electrical'),
    holds: 'record',
    read: async (signal) => requireRecord(await getEnergySafetyOverview(siteId, signal)),
  });

export const useElectricalDevices = (siteId: string) =>
  useLiveQuery({
    ...topicOf(siteId, 'electricalDevices'),
    holds: 'record',
    read: async (signal) => readRecords(requireAccepted(await getEnergySafetyDeviceRunStatus(siteId, signal))),
  });
