import { readRecords, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { getAlarmPageSlice, getSecurityAlarmRange, SECURITY_TOPIC_REFRESH_MS, type SecurityAlarmEvent } from '@/models/security/alarms';
import { getPageItems } from '@/models/security/answers';
import { getDefenseState, type SecuritySystemKey } from '@/models/security/states';
import { isDeliberate, requireAccepted, requireRecord, ServiceRefusal } from '@/services/answers';
import { getCameraList, type CameraListItem } from '@/services/api/camera';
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
import { createCameraEncryption } from './cameras';
import { useLiveQuery } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

const ALARMS = 10;
const FIRE_DEVICES = 100;

/** Whatever is known of a site's protection: a pull asks for all of it anew. */
export const securityKey = (homeId: string) => ['security', homeId];
export const refreshSecurity = (homeId: string) => queryClient.invalidateQueries({ queryKey: securityKey(homeId) });

const useTopic = <T>(homeId: string, name: string, read: (signal: AbortSignal) => Promise<T>, goesOn?: (data: T) => boolean) =>
  useLiveQuery({ key: [...securityKey(homeId), name], read, goesOn, everyMs: SECURITY_TOPIC_REFRESH_MS, enabled: homeId !== '' });

export const useSecurityStatus = (homeId: string) =>
  useTopic(homeId, 'status', async (signal) => {
    const answer = await getHomeSecurityStatus(homeId, signal);
    const status = requireRecord(answer);
    // Silence is not safety.
    if (!isMissing(answer.code) && isMissing(answer.data)) throw new ServiceRefusal();
    return status;
  });

export const defenseKey = (homeId: string) => [...securityKey(homeId), 'defense'];

/** Whether the site is armed, asked now; every screen that shows it follows. */
export async function readDefense(homeId: string): Promise<SceneDefenseStatus> {
  return requireAccepted(await getSceneDefenseStatus({ homeId, sceneCategory: 'smart_home/security/automation' })) ?? {};
}
export async function storeDefense(homeId: string, defense: SceneDefenseStatus) {
  // An answer that was asked for earlier doesn't bring the old state back.
  await queryClient.cancelQueries({ queryKey: defenseKey(homeId) });
  queryClient.setQueriesData({ queryKey: defenseKey(homeId) }, () => defense);
}
export const useDefense = (homeId: string) =>
  useTopic(
    homeId,
    'defense',
    () => readDefense(homeId),
    (defense) => getDefenseState(defense) === 'executing',
  );

export const alarmKeyOf = ({ alarmId, deviceId, startTime, startTimeShow, alarmType }: SecurityAlarmEvent) =>
  toText(alarmId) || [deviceId, startTime ?? startTimeShow, alarmType].map(toText).join('-');

/** The year's alarms of a site, or of one of its protection systems, newest first. */
export function useSecurityAlarms(homeId: string, categoryCode?: SecuritySystemKey) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  return usePagedQuery<SecurityAlarmEvent>({
    key: [...securityKey(homeId), 'alarms', categoryCode ?? 'all', siteTimezone ?? null],
    async readPage(pageNum, signal) {
      const { startTime, endTime } = getSecurityAlarmRange(siteTimezone);
      const query = { homeId, ...(categoryCode && { categoryCode }), startTime, endTime, pageNum, pageSize: ALARMS };
      const { items, hasMore } = getAlarmPageSlice(requireAccepted(await listAlarmPage(query, signal)), pageNum, ALARMS);
      return { items: items.filter(({ containerId }) => !toText(containerId) || toText(containerId) === homeId), hasMore };
    },
    idOf: alarmKeyOf,
    everyMs: SECURITY_TOPIC_REFRESH_MS,
    enabled: homeId !== '',
  });
}

/** The newest alarm of a system that still goes on. */
export const useActiveAlarm = (homeId: string, categoryCode: SecuritySystemKey) =>
  useTopic(homeId, `active ${categoryCode}`, async (signal) => {
    const query = { homeId, categoryCode, alarmStatusArr: [1], pageNum: 1, pageSize: 1 } as Parameters<typeof listAlarmPage>[0];
    return getPageItems<SecurityAlarmEvent>(requireAccepted(await listAlarmPage(query, signal)))[0] ?? null;
  });

/** A camera as a list shows it. The codes that open it never enter the cache. */
export type ListedCamera = Omit<CameraListItem, 'validateCode'>;

const camerasKey = (homeId: string) => [...securityKey(homeId), 'cameras'];

export function useSiteCameras(homeId: string, enabled = true) {
  const query = useLiveQuery<ListedCamera[]>({
    key: camerasKey(homeId),
    async read(signal) {
      const { pubKey } = await createCameraEncryption();
      // A home without cameras may be answered with no list at all.
      const cameras = readRecords(requireAccepted(await getCameraList({ containerId: homeId, publicKey: pubKey }, signal)));
      return (cameras as CameraListItem[]).map(({ validateCode: _code, ...camera }) => camera);
    },
    everyMs: SECURITY_TOPIC_REFRESH_MS,
    enabled: enabled && homeId !== '',
  });
  /** The service refuses to name the cameras, as it does to who was removed from the home: then nobody watches them here. */
  return { ...query, isShutOut: isDeliberate(query.error) };
}

/** Shows a camera's new name everywhere at once. */
export const showCameraName = (homeId: string, deviceId: string, deviceName: string) =>
  queryClient.setQueriesData<ListedCamera[]>({ queryKey: camerasKey(homeId) }, (cameras) =>
    cameras?.map((camera) => (toText(camera.deviceId) === deviceId ? { ...camera, deviceName } : camera)),
  );

export const useEntrances = (homeId: string, enabled = true) =>
  useLiveQuery<Loose[]>({
    key: [...securityKey(homeId), 'entrances'],
    read: async (signal) => readRecords(requireAccepted(await listDoorWindowMonitor({ homeId, categoryCode: 'entrance' }, signal))),
    everyMs: SECURITY_TOPIC_REFRESH_MS,
    enabled: enabled && homeId !== '',
  });

export const useFireSafety = (homeId: string) =>
  useTopic(homeId, 'fire', async (signal) => {
    const [overview, devices] = await Promise.all([getFireOverview(homeId, signal), listFireDevices({ homeId, pageNum: 1, pageSize: FIRE_DEVICES }, signal)]);
    return { overview: requireRecord(overview), devices: getPageItems(requireAccepted(devices)) };
  });

export const useElectricalSafety = (homeId: string) =>
  useTopic(homeId, 'electrical', async (signal) => requireRecord(await getEnergySafetyOverview(homeId, signal)));

export const useElectricalDevices = (homeId: string) =>
  useTopic(homeId, 'electricalDevices', async (signal) => readRecords(requireAccepted(await getEnergySafetyDeviceRunStatus(homeId, signal))));
