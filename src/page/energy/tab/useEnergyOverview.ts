import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useIsAppActive } from '@/hooks/useIsAppActive';
import { refreshFlow, useEnergyAlarmCount } from '@/queries/energy';
import { useRunStatus } from '@/queries/home';

/** A loading look that lasts longer tells nothing. */
const LOADING_LIMIT_MS = 10_000;
/** A charger's change reaches the site's figures with a delay. */
const KICKS_MS = [5000, 10_000];

/** Asks at once and twice more while the site's figures catch up with a charger. */
function useStatusKick(siteId: string, isFocused: boolean): () => void {
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const clear = useCallback(() => timers.current.forEach(clearTimeout), []);
  useEffect(() => clear, [clear, siteId, isFocused]);
  return useCallback(() => {
    const ask = () => void refreshFlow(siteId);
    clear();
    ask();
    timers.current = KICKS_MS.map((delay) => setTimeout(ask, delay));
  }, [clear, siteId]);
}

/** The live figures of a site that has energy devices. */
export function useEnergyOverview(siteId: string, hasEnergyDevices: boolean) {
  const isFocused = useIsFocused();
  const isAppActive = useIsAppActive();
  const status = useRunStatus(siteId, { enabled: hasEnergyDevices });
  const alarms = useEnergyAlarmCount(siteId, hasEnergyDevices);
  const kick = useStatusKick(siteId, isFocused);

  const isWaiting = status.state === 'loading';
  const [overdueSite, setOverdueSite] = useState('');
  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setOverdueSite(siteId), LOADING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, siteId]);

  return {
    runStatus: status.data,
    isLoading: isWaiting && overdueSite !== siteId,
    alarmCount: alarms.data,
    animationEnabled: isFocused && isAppActive,
    kick,
  };
}
