/*
 * Provides live answers for a site's present flow and its figures of today. Their keys all begin
 * with the site's energy key, so refreshEnergy covers them together.
 */
import { requireRecord } from '@/services/answers';
import { getHomeElectricityOverview, getHomeStatistics } from '@/services/api/home';
import { energyKey, LIVE_MS, STATE_KEPT_MS, STATISTICS_MS } from './energy';
import { peekStatus, readStatus } from './homeRunStatus';
import { useLiveQuery } from './useLiveQuery';

/**
 * refreshFlow builds this same key from the name 'runStatus', so the two must change together.
 */
export const runStatusKey = (siteId: string) => [...energyKey(siteId), 'runStatus'];

/** What flows through a site right now. */
export const useRunStatus = (siteId: string, { everyMs = LIVE_MS, enabled = true } = {}) =>
  useLiveQuery({
    key: runStatusKey(siteId),
    read: (signal) => readStatus(siteId, signal),
    initial: () => peekStatus(siteId),
    holds: 'state',
    everyMs,
    keptMs: STATE_KEPT_MS,
    enabled: enabled && siteId !== '',
  });

/** What the site's own sun has brought today. */
export const useHomeStatistics = (siteId: string) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'statistics'],
    // No keptMs is given, so these figures stop counting as soon as a read fails; otherwise they
    // last two rounds, 10 minutes.
    read: async (signal) => requireRecord(await getHomeStatistics(siteId, signal)),
    holds: 'state',
    everyMs: STATISTICS_MS,
  });

/** What the site has made, bought and sold today. */
export const useElectricityOverview = (siteId: string) =>
  useLiveQuery({
    key: [...energyKey(siteId), 'overview'],
    read: async (signal) => requireRecord(await getHomeElectricityOverview(siteId, signal)),
    holds: 'state',
    everyMs: STATISTICS_MS,
  });
