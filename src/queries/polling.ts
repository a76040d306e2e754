import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { startPoller, type Poller, type PollerOptions } from './poller';

type PollingOptions = Pick<PollerOptions, 'intervalMs' | 'refresh'> & {
  enabled?: boolean;
  /** A change starts anew. */
  resetKey?: unknown;
  runImmediately?: boolean;
  /** A manual refresh replaces the one in flight instead of being skipped. */
  restartOnManualRefresh?: boolean;
};

/** Polls while the screen wants it and the app is in the foreground. Returns the manual refresh, which never changes. */
export function useAppStateAwarePolling({
  enabled = true,
  intervalMs,
  refresh,
  resetKey,
  runImmediately = true,
  restartOnManualRefresh = false,
}: PollingOptions): () => Promise<void> {
  const latest = useRef(refresh);
  useLayoutEffect(() => {
    latest.current = refresh;
  });
  const poller = useRef<Poller | null>(null);

  useEffect(() => {
    if (!enabled || intervalMs <= 0) return undefined;
    const own = startPoller(AppState, { intervalMs, refresh: (signal) => latest.current(signal), runImmediately, restartOnManualRefresh });
    poller.current = own;
    return () => {
      poller.current = null;
      own.stop();
    };
  }, [enabled, intervalMs, resetKey, runImmediately, restartOnManualRefresh]);

  return useCallback(async () => poller.current?.refreshNow(), []);
}
