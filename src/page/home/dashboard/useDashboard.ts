import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { peekStatus, readStatus } from '@/queries/homeRunStatus';
import { useAppStateAwarePolling } from '@/queries/polling';
import { useRecovery } from '@/queries/useRecovery';
import { toNumber, toText } from '@/lib/text';
import { getFlowDirection, type FlowDirection } from '@/models/home/flow';
import { mapSceneListToSceneCards, type SceneCardItem } from '@/models/scenes/sceneCards';
import type { SceneLatestLog } from '@/models/scenes/sceneRuns';
import {
  getHomeElectricityOverview,
  getHomeElePrice,
  getHomeSecurityStatus,
  getHomeStatistics,
  type ElectricityOverview,
  type HomeFixElePrice,
  type HomeRunStatus,
  type HomeSecurityStatus,
  type HomeStatistics,
} from '@/services/api/home';
import { listScenes, queryLatestLog } from '@/services/api/scenes';
import { getCurrStrategyV2, type VendorStrategy } from '@/services/api/strategy';
import { requireAccepted, requireRecord, ServiceRefusal } from '@/services/answers';
import { isCancelled } from '@/services/request';

const REFRESH_MS = 300_000;

export type DashboardData = {
  /** Null while it is unknown: not read yet, or the last read failed. */
  status: HomeRunStatus | null;
  gridDirection: FlowDirection;
  storageDirection: FlowDirection;
  statistics: HomeStatistics | null;
  price: HomeFixElePrice | null;
  strategy: VendorStrategy | null;
  workMode: { name: string; code: string };
  scenes: SceneCardItem[] | null;
  latestLog: SceneLatestLog | null;
  security: HomeSecurityStatus | null;
  overview: ElectricityOverview | null;
};

const nothing: DashboardData = {
  status: null,
  gridDirection: 'reverse',
  storageDirection: 'reverse',
  statistics: null,
  price: null,
  strategy: null,
  workMode: { name: '', code: '' },
  scenes: null,
  latestLog: null,
  security: null,
  overview: null,
};

function applyStatus(current: DashboardData, status: HomeRunStatus): DashboardData {
  return {
    ...current,
    status,
    gridDirection: getFlowDirection(status.gridPower, current.gridDirection),
    storageDirection: getFlowDirection(status.esPower, current.storageDirection),
    workMode: { name: toText(status.workModeName), code: toText(status.workModeId) },
  };
}

function applyStrategy(current: DashboardData, strategy: VendorStrategy): DashboardData {
  const { name, code } = current.workMode;
  return { ...current, strategy, workMode: { name: toText(strategy.strategyModeName) || name, code: toText(strategy.strategyMode) || code } };
}

export const isScheduleEnabled = (strategy: VendorStrategy | null) => toNumber(strategy?.globalStrategy?.scheduleEnabled) === 1;

/**
 * What the dashboard of one site shows. Everything is read when it comes into view, afterwards the live record alone.
 * A failed read blanks what it feeds. The owner makes it anew for each site.
 */
export function useDashboard(siteId: string, isFocused: boolean) {
  const { t } = useTranslation();
  const [data, setData] = useState(() => {
    const status = peekStatus(siteId);
    return status ? applyStatus(nothing, status) : nothing;
  });
  const [isLoading, setLoading] = useState(data === nothing);
  const [nextRefreshAt, setNextRefreshAt] = useState<number | null>(null);
  const [isIncomplete, setIncomplete] = useState(false);
  const isFullDue = useRef(true);
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  useEffect(() => {
    if (isFocused) isFullDue.current = true;
  }, [isFocused]);

  const patch = useCallback((change: Partial<DashboardData>) => {
    if (isMounted.current) setData((current) => ({ ...current, ...change }));
  }, []);

  const readScenes = useCallback(
    async (signal?: AbortSignal) => {
      const scenes = await listScenes({ homeId: siteId })
        .then((answer) => mapSceneListToSceneCards(requireAccepted(answer) ?? [], (key) => t(key)))
        .catch(() => null);
      if (!signal?.aborted) patch({ scenes });
    },
    [siteId, patch, t],
  );

  const readLatestLog = useCallback(
    async (signal?: AbortSignal) => {
      try {
        const latestLog = requireAccepted(await queryLatestLog({ homeId: siteId }, signal)) ?? null;
        if (!signal?.aborted) patch({ latestLog });
      } catch {
        // The last shown run stays.
      }
    },
    [siteId, patch],
  );

  const refresh = useCallback(
    async (signal: AbortSignal) => {
      const isFull = isFullDue.current;
      setNextRefreshAt(Date.now() + REFRESH_MS);
      let isOutOfReach = false;

      async function read<T extends object>(call: Promise<T>, apply: (current: DashboardData, answer: T) => DashboardData, blank: Partial<DashboardData>) {
        try {
          const answer = await call;
          if (!signal.aborted) setData((current) => apply(current, answer));
        } catch (error) {
          if (signal.aborted || isCancelled(error)) return;
          // What the service refuses on purpose, it refuses again.
          isOutOfReach ||= !(error instanceof ServiceRefusal);
          patch(blank);
        }
      }

      const reads: Promise<unknown>[] = [
        read(readStatus(siteId, signal), applyStatus, {
          status: null,
          gridDirection: 'reverse',
          storageDirection: 'reverse',
          workMode: nothing.workMode,
        }),
      ];
      if (isFull) {
        reads.push(
          read(getHomeStatistics(siteId, signal).then(requireRecord), (current, statistics) => ({ ...current, statistics }), { statistics: null }),
          read(getHomeElePrice(siteId, signal).then(requireRecord), (current, price) => ({ ...current, price }), { price: null }),
          read(getCurrStrategyV2({ homeId: siteId }).then(requireRecord), applyStrategy, { strategy: null }),
          readScenes(signal),
          readLatestLog(signal),
          read(getHomeSecurityStatus(siteId, signal).then(requireRecord), (current, security) => ({ ...current, security }), { security: null }),
          read(getHomeElectricityOverview(siteId, signal).then(requireRecord), (current, overview) => ({ ...current, overview }), { overview: null }),
        );
      }
      // The live powers are worth showing before the rest has arrived.
      await reads[0];
      if (!signal.aborted) setLoading(false);
      await Promise.all(reads);
      if (signal.aborted) return;
      isFullDue.current = isFull && isOutOfReach;
      setIncomplete(isOutOfReach);
    },
    [siteId, patch, readScenes, readLatestLog],
  );

  const refreshNow = useAppStateAwarePolling({ enabled: isFocused, intervalMs: REFRESH_MS, refresh });
  useRecovery(isIncomplete && isFocused, () => void refreshNow());

  return { data, isLoading, nextRefreshAt, readScenes, readLatestLog };
}
