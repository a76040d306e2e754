import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useIsAppActive } from '@/hooks/useIsAppActive';
import { energyKey, useEnergyAlarmCount } from '@/queries/energy';
import { useRunStatus } from '@/queries/home';
import { queryClient } from '@/stores/queryClient';

/** A loading look that lasts longer tells nothing. */
const LOADING_LIMIT_MS = 10_000;
/** A charger's change reaches the site's figures with a delay. */
const KICKS_MS = [5000, 10_000];

/** Asks at once and twice more while the site's figures catch up with a charger. */
function useStatusKick(homeId: string, isFocused: boolean, refresh: () => Promise<unknown>): () => void {
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const latest = useRef(refresh);
  useEffect(() => {
    latest.current = refresh;
  });
  const clear = useCallback(() => timers.current.forEach(clearTimeout), []);
  useEffect(() => clear, [clear, homeId, isFocused]);
  return useCallback(() => {
    const ask = () => void latest.current();
    clear();
    ask();
    timers.current = KICKS_MS.map((delay) => setTimeout(ask, delay));
  }, [clear]);
}

/** The live figures of a site that has energy devices. */
export function useEnergyOverview(homeId: string, hasEnergyDevices: boolean) {
  const isFocused = useIsFocused();
  const isAppActive = useIsAppActive();
  const status = useRunStatus(homeId, { enabled: hasEnergyDevices });
  const alarms = useEnergyAlarmCount(homeId, hasEnergyDevices);
  const kick = useStatusKick(homeId, isFocused, () =>
    Promise.all([status.refresh(), queryClient.invalidateQueries({ queryKey: [...energyKey(homeId), 'panel'] })]),
  );

  const isWaiting = status.state === 'loading';
  const [overdueSite, setOverdueSite] = useState('');
  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setOverdueSite(homeId), LOADING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, homeId]);

  return {
    runStatus: status.data,
    isLoading: isWaiting && overdueSite !== homeId,
    alarmCount: alarms.data,
    animationEnabled: isFocused && isAppActive,
    kick,
  };
}
