import { useState } from 'react';
import { useAppStateAwarePolling } from '@/queries/polling';
import { loadDeviceOverview, type DeviceOverviewResult } from '@/models/energyDevices/deviceOverview';
import { isCancelled } from '@/services/request';
import type { CategoryKey } from './deviceCards';

const REFRESH_MS = 60_000;

type Load = { siteId: string; category: CategoryKey; overview: DeviceOverviewResult | null };

/** The energy devices of one site. A failed refresh keeps the site's last list. */
export function useSiteDevices({ siteId, category, enabled }: { siteId: string; category: CategoryKey; enabled: boolean }) {
  const [last, setLast] = useState<Load | null>(null);

  async function load(signal: AbortSignal) {
    try {
      const overview = await loadDeviceOverview({ homeId: siteId }, signal);
      if (!signal.aborted) setLast({ siteId, category, overview });
    } catch (error) {
      if (signal.aborted || isCancelled(error)) return;
      console.warn('searchSiteDeviceMonitor error', error);
      setLast((current) => ({ siteId, category, overview: current?.siteId === siteId ? current.overview : null }));
    }
  }

  const reload = useAppStateAwarePolling({
    enabled,
    intervalMs: REFRESH_MS,
    refresh: load,
    resetKey: `${siteId}:${category}`,
    restartOnManualRefresh: true,
  });

  const isOfSite = last?.siteId === siteId;
  return {
    /** Null until the site's devices have been read. */
    overview: isOfSite ? last.overview : null,
    /** The current choice waits for its first answer. */
    isLoading: !isOfSite || last.category !== category,
    reload,
  };
}
