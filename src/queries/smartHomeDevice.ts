import { useEffect, useRef } from 'react';
import { readRecords } from '@/lib/read';
import type { Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { CurveQuery } from '@/models/smartHome/deviceCurves';
import { loadSmartHomeDevice, type DeviceAddress, type SmartHomeDeviceDetail } from '@/models/smartHome/deviceLoad';
import { normalizeRooms, type RoomChoice } from '@/models/smartHome/deviceRooms';
import { readRecordPage, RECORD_PAGE_SIZE, type RecordRowItem, type RecordTab } from '@/models/smartHome/recordRows';
import { normalizeDeviceRoomDisplayText } from '@/models/smartHome/records';
import { requireSuccess } from '@/services/answers';
import { listAlarmMsg } from '@/services/api/alarms';
import {
  getDeviceRoomByDeviceId,
  pageDeviceControlHistory,
  pageDevicePointHisRecord,
  searchRooms,
  siteDeviceMonitorFlat,
  type SmartHomeDeviceRecord,
} from '@/services/api/smartHome';
import type { ApiEnvelope } from '@/services/request';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { replaceDevice } from './smartHome';
import { ownKey, useLiveQuery, usePull, useVisit } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

const REFRESH_MS = 30_000;

/** All devices of one type, as the service lists them now. */
export async function fetchDeviceListStatus(homeId: string, deviceTypeId: string): Promise<SmartHomeDeviceRecord[]> {
  return readRecords(requireSuccess(await siteDeviceMonitorFlat({ homeId, domain: 2, deviceTypeId })));
}

/** The devices of one type. States that can't be read any more are not shown: a failed refresh leaves no devices. */
export function useDevicesOfType(homeId: string, deviceTypeId: string) {
  const key = ['devicesOfType', homeId, deviceTypeId, useVisit()];
  const enabled = homeId !== '' && deviceTypeId !== '';
  const { data, state, error, refresh, pull } = useLiveQuery({
    key,
    read: () => fetchDeviceListStatus(homeId, deviceTypeId),
    everyMs: REFRESH_MS,
    enabled,
  });
  return {
    devices: (!error && data) || [],
    isLoading: enabled && state === 'loading',
    // While it is asked again by itself, it has still failed.
    hasFailed: state === 'failed' || error !== null,
    refresh,
    pull,
    /** Shows a device as it was read anew. */
    replace: (device: SmartHomeDeviceRecord) => replaceDevice(key, device),
  };
}

/** The rooms of devices whose list doesn't name them, by device; one that can't be read is left out. */
export const useRoomNames = (homeId: string, deviceIds: string[]) =>
  useLiveQuery({
    key: ['roomNames', homeId, deviceIds],
    read: async () => {
      const readName = async (deviceId: string) => {
        const room = await getDeviceRoomByDeviceId({ homeId, deviceId }).then(requireSuccess, () => null);
        return [deviceId, normalizeDeviceRoomDisplayText(room)] as const;
      };
      return Object.fromEntries(await Promise.all(deviceIds.map(readName)));
    },
    everyMs: REFRESH_MS,
    enabled: homeId !== '' && deviceIds.length > 0,
  }).data ?? {};

/** The room in which a device is now; undefined until it could be read. */
export const useDeviceRoom = (homeId: string, deviceId: string, enabled: boolean) =>
  useLiveQuery<RoomChoice>({
    key: ['deviceRoom', homeId, deviceId],
    async read() {
      const room = requireSuccess(await getDeviceRoomByDeviceId({ homeId, deviceId }));
      return { roomId: toText(room?.roomId), roomName: normalizeDeviceRoomDisplayText(room) };
    },
    remembers: false,
    enabled,
  }).data;

/** The rooms into which a device can be put, read anew each time somebody chooses. */
export const useRoomChoices = (homeId: string) =>
  useLiveQuery({
    key: ['roomChoices', homeId],
    read: async () => normalizeRooms(requireSuccess(await searchRooms({ homeId }))),
    remembers: false,
    enabled: homeId !== '',
  });

/** Counts the reads of devices as they begin. */
let reads = 0;

type Reading = {
  detail: SmartHomeDeviceDetail;
  order: number;
  /** An action has changed it after it could no longer be read. */
  isOld?: boolean;
};

const nothing: SmartHomeDeviceDetail = { deviceInfo: {}, deviceAttrInfo: {} };

/**
 * One device of the selected site. A state that can't be read any more is not shown: a failed refresh leaves nothing,
 * while one that somebody asked for keeps what there is. Of two reads the one that began later counts.
 */
export function useSmartHomeDevice(address: DeviceAddress) {
  const { homeId, deviceId } = address;
  const key = ['smartHomeDevice', address, useVisit()];
  const userId = useAuthStore((state) => state.user.userId);
  const queryKey = ownKey(key, userId);
  const getShown = () => queryClient.getQueryData<Reading>(queryKey);
  const enabled = homeId !== '' && deviceId !== '';

  async function read(): Promise<Reading> {
    const order = ++reads;
    const getNewer = () => {
      const shown = getShown();
      return shown && shown.order > order ? shown : null;
    };
    try {
      const detail = await loadSmartHomeDevice(address);
      return getNewer() ?? { detail, order };
    } catch (error) {
      const newer = getNewer();
      if (newer) return newer;
      throw error;
    }
  }

  const query = useLiveQuery({ key, read, everyMs: REFRESH_MS, enabled });
  const hasFailed = query.state === 'failed' || query.error !== null || query.data?.isOld === true;

  /** Reads the device now and shows what it gives; a failure changes nothing and is the caller's. */
  async function reload(): Promise<SmartHomeDeviceDetail> {
    const reading = await read();
    // The page may have closed meanwhile, and the next visit begins without an answer.
    if (queryClient.getQueryState(queryKey)) queryClient.setQueryData<Reading>(queryKey, reading);
    return reading.detail;
  }

  return {
    ...((!hasFailed && query.data?.detail) || nothing),
    /** The device as last read, also after a failed refresh: what a dialog is about doesn't change under the hand. */
    known: query.data?.detail.deviceInfo ?? nothing.deviceInfo,
    isLoading: enabled && query.state === 'loading',
    hasFailed,
    error: query.error,
    reload,
    /** Asks again after a failure, as the next interval would. */
    refresh: query.refresh,
    pull: usePull(() => reload().catch(() => null)),
    /** Shows at once what an action has done. */
    edit(change: (detail: SmartHomeDeviceDetail) => SmartHomeDeviceDetail) {
      queryClient.setQueryData<Reading>(queryKey, (shown) => shown && { detail: change(shown.detail), order: ++reads, isOld: hasFailed });
      // The cache takes this for an answer, and would ask again only at its usual pace.
      if (hasFailed) void query.refresh();
    },
  };
}

export const recordId = ({ id }: RecordRowItem) => id;

type RecordsOptions = {
  tab: RecordTab;
  homeId: string;
  deviceId: string;
  startTime: number;
  endTime: number;
  /** The points whose history is listed. */
  configIds: string[];
  zone?: Zone;
  enabled: boolean;
};

/** One kind of a device's records between two moments, newest first. While the present lies between them, new ones come in. */
export function useDeviceRecords({ tab, homeId, deviceId, startTime, endTime, configIds, zone, enabled }: RecordsOptions) {
  const range = { homeId, deviceId, startTime, endTime };
  const ask = (page: { pageNum: number; pageSize: number }, signal: AbortSignal): Promise<ApiEnvelope<unknown>> => {
    if (tab === 'history') return pageDevicePointHisRecord({ ...range, configIds, ...page });
    return tab === 'operation' ? pageDeviceControlHistory({ ...range, ...page }) : listAlarmMsg({ ...range, ...page, alarmStatus: null }, signal);
  };
  const now = Date.now();
  return usePagedQuery({
    key: ['deviceRecords', tab, range, tab === 'history' ? configIds : null, zone],
    readPage: async (pageNum, signal) => readRecordPage(tab, requireSuccess(await ask({ pageNum, pageSize: RECORD_PAGE_SIZE }, signal)), pageNum, zone),
    idOf: recordId,
    everyMs: startTime <= now && now <= endTime ? REFRESH_MS : 0,
    enabled,
  });
}

type CurveOptions<Curve> = CurveQuery & {
  /** The points as text: others ask anew. */
  points: string;
  read: () => Promise<Curve>;
  /** Asks again whenever it rises. */
  refreshKey: number;
};

/** What a device measured on one day. A curve that can't be read any more is not shown. */
export function useDeviceCurve<Curve>({ homeId, deviceId, startTime, endTime, points, read, refreshKey }: CurveOptions<Curve>) {
  const now = Date.now();
  const enabled = homeId !== '' && deviceId !== '';
  const { data, state, error, refresh } = useLiveQuery({
    key: ['deviceCurve', { homeId, deviceId, startTime, endTime }, points],
    read,
    everyMs: startTime <= now && now <= endTime ? REFRESH_MS : undefined,
    remembers: false,
    enabled,
  });
  const ask = useRef(refresh);
  useEffect(() => {
    ask.current = refresh;
  });
  const lastKey = useRef(refreshKey);
  useEffect(() => {
    if (lastKey.current !== refreshKey) void ask.current();
    lastKey.current = refreshKey;
  }, [refreshKey]);
  return { curve: error ? undefined : data, isLoading: enabled && state === 'loading', hasFailed: state === 'failed' || error !== null, refresh };
}
