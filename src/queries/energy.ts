import { loadDeviceOverview } from '@/models/energyDevices/deviceOverview';
import { readNumber } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { getEnergyAlarmCount } from '@/services/api/energy';
import { peekStatus, readStatus } from './homeRunStatus';
import { useLiveQuery } from './useLiveQuery';

export const LIVE_MS = 60_000;
export const STATISTICS_MS = 300_000;

/** Whatever is known of a site's energy: a pull asks for all of it anew. */
export const energyKey = (siteId: string) => ['energy', siteId];

/** The energy devices of a site. */
export const useSiteDevices = (siteId: string) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'devices'],
    read: (signal) => loadDeviceOverview({ homeId: siteId }, signal),
    everyMs: LIVE_MS,
    enabled: siteId !== '',
  });

/** What flows through a site right now. */
export const useRunStatus = (siteId: string, { everyMs = LIVE_MS, enabled = true } = {}) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'runStatus'],
    read: (signal) => readStatus(siteId, signal),
    initial: () => peekStatus(siteId),
    everyMs,
    enabled: enabled && siteId !== '',
  });

/** The number of a site's active alarms; null when the service can't tell. */
export const useEnergyAlarmCount = (siteId: string, enabled: boolean) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'alarmCount'],
    async read(signal) {
      const data = requireSuccess(await getEnergyAlarmCount(siteId, signal));
      const count = readNumber(data?.count);
      return data?.degraded !== true && count !== undefined && count >= 0 ? count : null;
    },
    everyMs: LIVE_MS,
    enabled: enabled && siteId !== '',
  });
