import { isRecord } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { confirmAlarm as sendConfirmation, confirmAllAlarm, getAlarmMsg, listAlarmMsg, type AlarmRecord } from '@/services/api/alarms';
import type { Id } from '@/services/api/calls';
import { refreshUnread } from '@/stores/session';
import { findRecords } from '@/stores/siteRecords';
import { command } from './command';
import { toPage } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const REFRESH_MS = 60_000;

export const alarmId = (alarm: AlarmRecord) => toText(alarm.alarmId);

type Options = { siteId: string; deviceId?: string; isActive: boolean; enabled: boolean };

/** The alarms of a site, or of one of its devices: those that go on, or all that ever were. */
export const useAlarms = ({ siteId, deviceId, isActive, enabled }: Options) =>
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
    enabled,
  });

const editAlarms = (change: Partial<AlarmRecord>, isMeant: (alarm: AlarmRecord) => boolean) =>
  editLists<AlarmRecord>(['alarms'], (alarm) => (isMeant(alarm) ? { ...alarm, ...change } : alarm));

/** What was read on one page is read in every list: of the site and of each device, current and past. */
export const showAlarmsRead = (isRead: (alarm: AlarmRecord) => boolean = () => true) => editAlarms({ readStatus: 1 }, isRead);

/** One alarm; null when the service knows none by this id. */
export const useAlarm = (id: string) =>
  useLiveQuery<AlarmRecord | null>({
    key: ['alarm', id],
    async read() {
      const alarm = requireSuccess(await getAlarmMsg({ alarmId: id }));
      if (!isRecord(alarm)) return null;
      const { alarmStatus } = alarm as AlarmRecord;
      // It may have ended since the lists were read.
      if (!isMissing(alarmStatus)) editAlarms({ alarmStatus }, (other) => alarmId(other) === id);
      return alarm as AlarmRecord;
    },
    holds: 'record',
    // It may end while one looks.
    everyMs: REFRESH_MS,
    enabled: id !== '',
  });

const countAnew = () => void refreshUnread({ force: true });

/** Tells the service that somebody has taken note of an alarm. */
export const confirmAlarm = command({
  send: (siteId: Id, id: string) => sendConfirmation({ alarmIds: [id], homeId: siteId }),
  shows: countAnew,
});

/** The same for all alarms of a site. */
export const confirmAllAlarms = command({
  send: async (siteId: string) => void requireSuccess(await confirmAllAlarm({ homeId: siteId })),
});
