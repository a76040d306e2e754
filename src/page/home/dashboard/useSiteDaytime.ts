import { useState } from 'react';
import { useAppStateAwarePolling } from '@/queries/polling';
import { getPartsInTimeZone, type Zone } from '@/lib/siteTime';

/** Whether it is day at the site: from six to six by its own clock. */
export function useSiteDaytime(zone: Zone, enabled = true): boolean {
  const [now, setNow] = useState(Date.now);
  useAppStateAwarePolling({ enabled, intervalMs: 30_000, resetKey: zone, refresh: () => setNow(Date.now()) });
  const { hour } = getPartsInTimeZone(now, zone);
  return hour >= 6 && hour < 18;
}
