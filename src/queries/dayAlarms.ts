import { toStartEnd } from '@/lib/siteTime';
import { requireSuccess } from '@/services/answers';
import { listAlarmMsg, type AlarmRecord } from '@/services/api/alarms';
import { findRecords } from '@/stores/siteRecords';
import { useLiveQuery } from './useLiveQuery';

/** The most that one day can bring. */
const PAGE_SIZE = 2000;

/** A device's alarms of one day by the phone's clock. */
export const useDayAlarms = (siteId: string, deviceId: string, day: string, enabled: boolean) =>
  useLiveQuery({
    key: ['dayAlarms', siteId, deviceId, day],
    read: async (signal) => {
      const { startTime, endTime } = toStartEnd('hour', day);
      const answer = await listAlarmMsg({ pageNum: 1, pageSize: PAGE_SIZE, homeId: siteId, deviceId, startTime, endTime }, signal);
      requireSuccess(answer);
      return findRecords(answer) as AlarmRecord[];
    },
    holds: 'record',
    enabled,
  });
