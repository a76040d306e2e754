import { useEffect, useRef } from 'react';
import { readRecords, type Loose } from '@/lib/read';
import type { Zone } from '@/lib/siteTime';
import { isMissing, toText } from '@/lib/text';
import { readRecordPage, RECORD_PAGE_SIZE, type RecordRowItem, type RecordTab } from '@/models/smartHome/recordRows';
import { requireSuccess } from '@/services/answers';
import { listAlarmMsg } from '@/services/api/alarms';
import { listActionTypeConfigs, listDevicePointHisCurve, pageDeviceControlHistory, pageDevicePointHisRecord } from '@/services/api/smartHome';
import type { ApiEnvelope } from '@/services/request';
import { useLiveQuery } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

const REFRESH_MS = 30_000;
const PAST_REFRESH_MS = 300_000;

export const recordId = ({ id }: RecordRowItem) => id;

type RecordsOptions = {
  tab: RecordTab;
  siteId: string;
  deviceId: string;
  startTime: number;
  endTime: number;
  /** The points whose history is listed. */
  configIds: string[];
  zone?: Zone;
  enabled: boolean;
};

/** One kind of a device's records between two moments, newest first. While the present lies between them, new ones come in. */
export function useDeviceRecords({ tab, siteId, deviceId, startTime, endTime, configIds, zone, enabled }: RecordsOptions) {
  const range = { homeId: siteId, deviceId, startTime, endTime };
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

const firstPresent = (records: Loose[], fields: string[]) =>
  toText(records.flatMap((record) => fields.map((field) => record[field])).find((value) => !isMissing(value)));

/** The points that a device measures while it runs; none when the service doesn't say. */
async function readRunPoints(siteId: string, deviceId: string, about: Loose[]): Promise<string[]> {
  const factoryType = firstPresent(about, ['factoryType', 'factory', 'deviceFactory', 'deviceFactoryDict']);
  const deviceType = firstPresent(about, ['deviceTypeId', 'devTypeId', 'deviceType']);
  const question = { containerId: siteId, deviceId, ...(factoryType && { factoryType }), ...(deviceType && { deviceType }) };
  const ids = await listActionTypeConfigs({ ...question, actionType: 'device_run_data', level: 1, needFill: true }).then(requireSuccess, () => []);
  return [...new Set(Array.isArray(ids) ? ids.map(toText).filter(Boolean) : [])];
}

type CurveOptions<Curve> = {
  siteId: string;
  deviceId: string;
  startTime: number;
  endTime: number;
  /** What is known of the device. */
  about: Loose[];
  /** The points that it is known to have: others ask anew. */
  points: string[];
  /** The points to draw, `listed` being those that the service names. */
  choosePoints: (listed: string[]) => string[];
  draw: (rows: Loose[], listed: string[]) => Curve;
  /** Asks again whenever it rises. */
  refreshKey: number;
};

/** What a device measured on one day, every five minutes. A curve that can't be read any more is not shown. */
export function useDeviceCurve<Curve>({ siteId, deviceId, startTime, endTime, about, points, choosePoints, draw, refreshKey }: CurveOptions<Curve>) {
  const now = Date.now();
  const curve = useLiveQuery({
    key: ['deviceCurve', { siteId, deviceId, startTime, endTime }, points],
    async read() {
      const listed = await readRunPoints(siteId, deviceId, about);
      const configIds = choosePoints(listed);
      const question = { homeId: siteId, deviceId, startTime, endTime, minuteInterval: 5, configIds };
      return draw(configIds.length === 0 ? [] : readRecords(requireSuccess(await listDevicePointHisCurve(question))), listed);
    },
    holds: 'state',
    everyMs: startTime <= now && now <= endTime ? REFRESH_MS : PAST_REFRESH_MS,
    enabled: siteId !== '' && deviceId !== '',
  });
  const { refresh } = curve;
  const ask = useRef(refresh);
  useEffect(() => {
    ask.current = refresh;
  });
  const lastKey = useRef(refreshKey);
  useEffect(() => {
    if (lastKey.current !== refreshKey) void ask.current();
    lastKey.current = refreshKey;
  }, [refreshKey]);
  return curve;
}
