import { useState } from 'react';
import { toNumber, toText } from '@/lib/text';
import { useElePrice } from '@/queries/electricityPrice';
import { STATISTICS_MS } from '@/queries/energy';
import { useElectricityOverview, useHomeStatistics, useRunStatus } from '@/queries/home';
import { useSecurityStatus } from '@/queries/security';
import { useCurrentStrategy } from '@/queries/strategies';
import type { VendorStrategy } from '@/services/api/strategy';
import { getFlowDirection, type FlowDirection } from '../flow';

export const isScheduleEnabled = (strategy: VendorStrategy | undefined) => toNumber(strategy?.globalStrategy?.scheduleEnabled) === 1;

/** Where the power flows; without any it keeps its last direction. */
function useDirection(power: unknown): FlowDirection {
  const [direction, setDirection] = useState<FlowDirection>('reverse');
  const next = getFlowDirection(power, direction);
  if (next !== direction) setDirection(next);
  return next;
}

/** What the dashboard of one site shows. What stands side by side is read together. */
export function useDashboard(siteId: string) {
  const live = useRunStatus(siteId, { everyMs: STATISTICS_MS });
  const statistics = useHomeStatistics(siteId);
  const overview = useElectricityOverview(siteId);
  const price = useElePrice(siteId);
  const security = useSecurityStatus(siteId);
  // The mode may be changed elsewhere, too.
  const strategy = useCurrentStrategy(siteId, STATISTICS_MS);

  const status = live.data;
  // Which devices the home has is still known when their state isn't. An empty answer tells of none, nor of their absence.
  const [devices, setDevices] = useState<typeof status>();
  if (status && status !== devices && Object.keys(status).length > 0) setDevices(status);
  return {
    live,
    devices,
    gridDirection: useDirection(status?.gridPower),
    storageDirection: useDirection(status?.esPower),
    statistics,
    overview,
    price,
    // An old state is none: until the next answer it is awaited.
    security: {
      data: security.data ?? undefined,
      state: security.isPresent ? ('ready' as const) : security.error ? ('failed' as const) : ('loading' as const),
    },
    strategy,
    workMode: {
      name: toText(strategy.data?.strategyModeName) || toText(status?.workModeName),
      code: toText(strategy.data?.strategyMode) || toText(status?.workModeId),
    },
    isLoading: live.state === 'loading' && !devices,
    nextRefreshAt: live.askedAt === 0 ? null : live.askedAt + STATISTICS_MS,
  };
}
