import { useState } from 'react';
import { formatNowKey } from '@/lib/siteTime';
import { toNumber, toText } from '@/lib/text';
import { getFlowDirection, type FlowDirection } from '@/models/home/flow';
import { energyKey, useRunStatus } from '@/queries/energy';
import { useSecurityStatus } from '@/queries/security';
import { useCurrentStrategy } from '@/queries/strategies';
import { useLiveQuery } from '@/queries/useLiveQuery';
import { requireRecord } from '@/services/answers';
import { getHomeElectricityOverview, getHomeElePrice, getHomeStatistics } from '@/services/api/home';
import type { VendorStrategy } from '@/services/api/strategy';
import { useSiteStore } from '@/stores/site';

const REFRESH_MS = 300_000;

export const isScheduleEnabled = (strategy: VendorStrategy | null) => toNumber(strategy?.globalStrategy?.scheduleEnabled) === 1;

/** Old figures never pass for present ones: what could not be read anew is unknown. */
const orUnknown = <T>({ data, error }: { data: T | undefined; error: unknown }): T | null => (error ? null : (data ?? null));

/** Where the power flows; without any it keeps its last direction. */
function useDirection(power: unknown): FlowDirection {
  const [direction, setDirection] = useState<FlowDirection>('reverse');
  const next = getFlowDirection(power, direction);
  if (next !== direction) setDirection(next);
  return next;
}

/** A part of the dashboard that is read at each visit. */
const useSection = <T>(siteId: string, name: string, read: (signal: AbortSignal) => Promise<T>) =>
  useLiveQuery({ key: [...energyKey(siteId), 'dashboard', name], read, everyVisit: true });

/** What the dashboard of one site shows. Everything is read when it comes into view, afterwards the live record, the strategy and the protection alone. */
export function useDashboard(siteId: string) {
  const live = useRunStatus(siteId, { everyMs: REFRESH_MS });
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // What is told of today is read anew when the site's next day has begun.
  const today = formatNowKey('day', siteTimezone);
  const statistics = useSection(siteId, `statistics ${today}`, async (signal) => requireRecord(await getHomeStatistics(siteId, signal)));
  const price = useSection(siteId, 'price', async (signal) => requireRecord(await getHomeElePrice(siteId, signal)));
  const security = useSecurityStatus(siteId);
  const overview = useSection(siteId, `overview ${today}`, async (signal) => requireRecord(await getHomeElectricityOverview(siteId, signal)));
  // The mode may be changed elsewhere, too.
  const strategy = orUnknown(useCurrentStrategy(siteId, REFRESH_MS));

  const status = orUnknown(live);
  // Which devices the home has is still known when their state isn't.
  const [devices, setDevices] = useState(status);
  if (status && status !== devices) setDevices(status);
  const gridDirection = useDirection(status?.gridPower);
  const storageDirection = useDirection(status?.esPower);
  return {
    status,
    devices,
    gridDirection,
    storageDirection,
    statistics: orUnknown(statistics),
    price: orUnknown(price),
    isPriceAwaited: price.state === 'loading',
    security: security.data ?? null,
    overview: orUnknown(overview),
    strategy,
    workMode: {
      name: toText(strategy?.strategyModeName) || toText(status?.workModeName),
      code: toText(strategy?.strategyMode) || toText(status?.workModeId),
    },
    isLoading: live.state === 'loading',
    nextRefreshAt: live.askedAt === 0 ? null : live.askedAt + REFRESH_MS,
  };
}
