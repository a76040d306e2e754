import { useMemo } from 'react';
import { useLatestAnswer } from '@/hooks/useLatestAnswer';
import { transformHomeSocRows } from '@/models/statistics/homeSoc';
import { requireRecords } from '@/services/answers';
import { listHomeSoc } from '@/services/api/home';
import { useSiteStore } from '@/stores/site';

/** The battery's charge over the last 24 hours, in the site's own time. */
export function useHomeSoc(homeId: string, refreshToken: number) {
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const { answer, isLoading } = useLatestAnswer({
    name: 'getEnergyOverviewHomeSoc',
    key: homeId,
    refreshToken,
    read: async (signal) => requireRecords(await listHomeSoc(homeId, signal)),
  });
  const data = useMemo(() => transformHomeSocRows(answer ?? [], siteTimezone), [answer, siteTimezone]);
  return { data, isLoading };
}
