import { useMemo } from 'react';
import { readNumber } from '@/lib/read';
import { formatPeriodKey, normalizeData, toStartEnd } from '@/lib/siteTime';
import {
  editDevices,
  forgetReadings,
  toDeviceOverview,
  type DeviceCategory,
  type DeviceOverviewItem,
  type DeviceOverviewResult,
} from '@/models/energyDevices/deviceOverview';
import { getEnergyOverviewPeriodType, transformGenerationStats, type EnergyOverviewPeriod } from '@/models/statistics/generation';
import { transformHomeSocRows } from '@/models/statistics/homeSoc';
import { requireRecord, requireRecords, requireSuccess } from '@/services/answers';
import { getEnergyAlarmCount, getEnergyLoadMonitor, getGenerationStats } from '@/services/api/energy';
import { listHomeSoc } from '@/services/api/home';
import { searchSiteDeviceMonitor } from '@/services/api/siteDeviceMonitor';
import { useSiteStore } from '@/stores/site';
import { askAnew, putAnswers, readAnew } from './changes';
import { useLiveQuery } from './useLiveQuery';

export const LIVE_MS = 60_000;
export const STATISTICS_MS = 300_000;

/** Live figures that can't be read anew stay for so long; then nobody may take them for present ones. */
export const STATE_KEPT_MS = 300_000;

/** Whatever is known of a site's energy. */
export const energyKey = (siteId: string) => ['energy', siteId];

/** For a pull: asks for all of it anew. */
export const refreshEnergy = (siteId: string) => readAnew(energyKey(siteId));

/** Asks anew what flows through a site. */
export const refreshFlow = (siteId: string) => Promise.all(['runStatus', 'panel'].map((name) => askAnew([...energyKey(siteId), name])));

export const readSiteDevices = async (siteId: string, category?: DeviceCategory | 'all', signal?: AbortSignal) =>
  toDeviceOverview(normalizeData(requireRecord(await searchSiteDeviceMonitor({ homeId: siteId, domain: 1 }, signal))), siteId, category);

/** The energy devices of a site. They stay when they can't be read anew; what they measure doesn't. */
export function useSiteDevices(siteId: string) {
  const devices = useLiveQuery({
    key: [...energyKey(siteId), 'devices'],
    read: (signal) => readSiteDevices(siteId, 'all', signal),
    holds: 'record',
    everyMs: LIVE_MS,
    enabled: siteId !== '',
  });
  const { data, readAt } = devices;
  return { ...devices, data: data && Date.now() - readAt > STATE_KEPT_MS ? forgetReadings(data) : data };
}

/** Shows at once what was done to one of a site's energy devices; null takes it out. */
export const editSiteDevice = (siteId: string, deviceId: string, change: (device: DeviceOverviewItem) => DeviceOverviewItem | null) =>
  putAnswers<DeviceOverviewResult>([...energyKey(siteId), 'devices'], (overview) =>
    editDevices(overview, (device) => (device.deviceId === deviceId ? change(device) : device)),
  );

/** Shows at once that a site has no energy devices any more. */
export const clearSiteDevices = (siteId: string) =>
  putAnswers<DeviceOverviewResult>([...energyKey(siteId), 'devices'], (overview) => editDevices(overview, () => null));

/** The number of a site's active alarms; null when the service can't tell. */
export const useEnergyAlarmCount = (siteId: string, enabled: boolean) =>
  useLiveQuery({
    holds: 'state',
    everyMs: LIVE_MS,
    keptMs: STATE_KEPT_MS,
    key: [...energyKey(siteId), 'alarmCount'],
    async read(signal) {
      const data = requireSuccess(await getEnergyAlarmCount(siteId, signal));
      const count = readNumber(data?.count);
      return data?.degraded !== true && count !== undefined && count >= 0 ? count : null;
    },
    enabled: enabled && siteId !== '',
  });

/** Yesterday's figures must not pass for today's, nor last month's for this one's. Where a week begins is known to the service alone. */
export const getEndOf = (period: EnergyOverviewPeriod) => (instant: number) => {
  if (period === 'week' || period === 'total') return Infinity;
  const { siteTimezone } = useSiteStore.getState();
  return toStartEnd(period, formatPeriodKey(period, instant, siteTimezone), null, siteTimezone).endTime + 1;
};

/** How much each of a site's loads used over a period. */
export const useLoadMonitor = (siteId: string, period: EnergyOverviewPeriod) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'loads', period],
    async read(signal) {
      const figures = requireSuccess(await getEnergyLoadMonitor(siteId, getEnergyOverviewPeriodType(period), signal)) ?? {};
      if (figures.degraded === true) throw new Error('getEnergyLoadMonitor degraded');
      return figures;
    },
    holds: 'record',
    everyMs: LIVE_MS,
    endsAt: getEndOf(period),
    enabled: siteId !== '',
  });

/** Fails rather than show half a period. */
export async function readGeneration(siteId: string, period: EnergyOverviewPeriod, signal?: AbortSignal) {
  const data = requireRecord(await getGenerationStats({ homeId: siteId, periodType: getEnergyOverviewPeriodType(period) }, signal));
  if (data.dataComplete === false) throw new Error('generation stats incomplete');
  return transformGenerationStats(data);
}

/** What a site's panels gave and what it bought over a period. */
export const useGeneration = (siteId: string, period: EnergyOverviewPeriod) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'generation', period],
    read: (signal) => readGeneration(siteId, period, signal),
    holds: 'record',
    everyMs: STATISTICS_MS,
    endsAt: getEndOf(period),
    enabled: siteId !== '',
  });

/** The curve tells of the hours up to now: one that ends longer ago passes for another. */
const CURVE_KEPT_MS = 3_600_000;

/** The charge of a site's battery over the last 24 hours. */
export function useHomeSoc(siteId: string) {
  const timeZone = useSiteStore((state) => state.siteTimezone);
  const soc = useLiveQuery({
    key: [...energyKey(siteId), 'soc'],
    read: async (signal) => requireRecords(await listHomeSoc(siteId, signal)),
    holds: 'record',
    everyMs: STATISTICS_MS,
    endsAt: (readAt) => readAt + CURVE_KEPT_MS,
    enabled: siteId !== '',
  });
  const { data: rows } = soc;
  return { ...soc, data: useMemo(() => rows && transformHomeSocRows(rows, timeZone), [rows, timeZone]) };
}
