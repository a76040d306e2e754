import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { getAlarmMsg, listAlarmMsg, type AlarmRecord } from '@/services/api/alarms';
import { findRecords } from '@/stores/siteRecords';
import { toPage } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const REFRESH_MS = 60_000;

export const alarmId = (alarm: AlarmRecord) => toText(alarm.alarmId);

type Options = { siteId: string; deviceId?: string; isActive: boolean };

/** The alarms of a site, or of one of its devices: those that go on, or all that ever were. */
export const useAlarms = ({ siteId, deviceId, isActive }: Options) =>
  usePagedQuery<AlarmRecord>({
    key: ['alarms', siteId, deviceId ?? '', isActive],
    readPage: async (pageNum, signal) => {
      const answer = await listAlarmMsg(
        { pageNum, pageSize: PAGE_SIZE, ...(deviceId && { deviceId }), homeId: siteId, alarmStatus: isActive ? 1 : null },
        signal,
      );
      requireSuccess(answer);
      return toPage<AlarmRecord>(findRecords(answer), PAGE_SIZE);
    },
    idOf: alarmId,
    everyMs: REFRESH_MS,
  });

/** What was read on one page is read in every list: of the site and of each device, current and past. */
export const showAlarmsRead = (isRead: (alarm: AlarmRecord) => boolean = () => true) =>
  editLists<AlarmRecord>(['alarms'], (alarm) => (isRead(alarm) ? { ...alarm, readStatus: 1 } : alarm));

/** One alarm; null when the service knows none by this id. */
export const useAlarm = (id: string) =>
  useLiveQuery<AlarmRecord | null>({
    key: ['alarm', id],
    read: async () => {
      const alarm = requireSuccess(await getAlarmMsg({ alarmId: id }));
      return isRecord(alarm) ? (alarm as AlarmRecord) : null;
    },
    // It may end while one looks.
    everyMs: REFRESH_MS,
    enabled: id !== '',
  });
