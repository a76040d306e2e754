import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { useAppStateAwarePolling } from '@/queries/polling';
import { useLatestAnswer } from '@/hooks/useLatestAnswer';
import { readNumber } from '@/lib/read';
import { requireRecord, requireSuccess } from '@/services/answers';
import { getEnergyAlarmCount } from '@/services/api/energy';
import { getHomeRunStatus } from '@/services/api/home';

const LIVE_REFRESH_MS = 60_000;
const STATISTICS_REFRESH_MS = 300_000;
/** A loading look that lasts longer tells nothing. */
const LOADING_LIMIT_MS = 10_000;
/** A charger's change reaches the site's figures with a delay. */
const KICKS_MS = [5000, 10_000];

function subscribeToAppState(listener: () => void) {
  const subscription = AppState.addEventListener('change', listener);
  return () => subscription.remove();
}
const useIsAppActive = () => useSyncExternalStore(subscribeToAppState, () => AppState.currentState === 'active');

/** Rises at once and twice more while the site's figures catch up with a charger. */
function useStatusKick(homeId: string, isFocused: boolean): [number, () => void] {
  const [kicks, setKicks] = useState(0);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const clear = useCallback(() => timers.current.forEach(clearTimeout), []);
  useEffect(() => clear, [clear, homeId, isFocused]);
  const kick = useCallback(() => {
    const rise = () => setKicks((count) => count + 1);
    clear();
    rise();
    timers.current = KICKS_MS.map((delay) => setTimeout(rise, delay));
  }, [clear]);
  return [kicks, kick];
}

/** The number of active alarms; undefined when the service cannot tell. */
async function readAlarmCount(homeId: string, signal: AbortSignal): Promise<number | undefined> {
  const data = requireSuccess(await getEnergyAlarmCount(homeId, signal));
  const count = readNumber(data?.count);
  return data?.degraded !== true && count !== undefined && count >= 0 ? count : undefined;
}

type Options = { homeId: string; refreshToken: number; hasEnergyDevices: boolean; hasStatistics: boolean };

/** The live figures of a site, and the beats to which its cards refresh. */
export function useEnergyOverview({ homeId, refreshToken, hasEnergyDevices, hasStatistics }: Options) {
  const isFocused = useIsFocused();
  const isAppActive = useIsAppActive();
  const [liveTicks, setLiveTicks] = useState(0);
  const [statisticsTicks, setStatisticsTicks] = useState(0);
  const [kicks, kick] = useStatusKick(homeId, isFocused);
  const liveToken = refreshToken + liveTicks;

  const polling = { resetKey: homeId, runImmediately: false };
  useAppStateAwarePolling({
    ...polling,
    enabled: hasEnergyDevices && isFocused,
    intervalMs: LIVE_REFRESH_MS,
    refresh: () => setLiveTicks((ticks) => ticks + 1),
  });
  useAppStateAwarePolling({
    ...polling,
    enabled: hasStatistics && isFocused,
    intervalMs: STATISTICS_REFRESH_MS,
    refresh: () => setStatisticsTicks((ticks) => ticks + 1),
  });

  const key = hasEnergyDevices ? homeId : '';
  const status = useLatestAnswer({
    name: 'getEnergyOverviewRunStatus',
    key,
    refreshToken: liveToken + kicks,
    read: async (signal) => requireRecord(await getHomeRunStatus(homeId, signal)),
  });
  const alarms = useLatestAnswer({
    name: 'getEnergyOverviewAlarmCount',
    key,
    refreshToken: liveToken,
    read: (signal) => readAlarmCount(homeId, signal),
  });

  const [overdueSite, setOverdueSite] = useState('');
  useEffect(() => {
    if (!status.isLoading) return undefined;
    const timer = setTimeout(() => setOverdueSite(homeId), LOADING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [status.isLoading, homeId]);

  return {
    runStatus: status.answer,
    isLoading: status.isLoading && overdueSite !== homeId,
    alarmCount: alarms.answer,
    liveToken,
    statisticsToken: refreshToken + statisticsTicks,
    isFocused,
    animationEnabled: isFocused && isAppActive,
    kick,
  };
}
