/*
 * Reads a site's battery charge rows through a live query and converts them with the site's time
 * zone from the store.
 */
import { useMemo } from 'react';
import { transformHomeSocRows } from '@/models/statistics/homeSoc';
import { energyKey, STATISTICS_MS } from '@/queries/energy';
import { useLiveQuery } from '@/queries/useLiveQuery';
import { requireRecords } from '@/services/answers';
import { listHomeSoc } from '@/services/api/home';
import { useSiteStore } from '@/stores/site';

/** The battery's charge over the last 24 hours, in the site's own time. */
export function useHomeSoc(homeId: string) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const {
    data: rows,
    state,
    refresh,
  } = useLiveQuery({
    key: [...energyKey(homeId), 'soc'],
    read: async (signal) => requireRecords(await listHomeSoc(homeId, signal)),
    everyMs: STATISTICS_MS,
    enabled: homeId !== '',
  });
  // The fallback list stands inside the callback: as a dependency, a new [] on each render would
  // defeat the memo while there are no rows.
  const data = useMemo(() => transformHomeSocRows(rows ?? [], siteTimezone), [rows, siteTimezone]);
  return { data, state, refresh };
}
