import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { AppState } from 'react-native';

export type PollingOptions = {
  enabled?: boolean;
  /** 0 or less: nothing runs. */
  intervalMs: number;
  refresh: (signal: AbortSignal) => Promise<unknown> | void;
  /** A change starts anew. */
  resetKey?: unknown;
  runImmediately?: boolean;
  /** A manual refresh replaces the one in flight instead of being skipped. */
  restartOnManualRefresh?: boolean;
};

/**
 * Refreshes at a fixed interval while it is enabled and the app is in the foreground; one refresh at a time.
 * Leaving the foreground aborts the refresh in flight, returning refreshes at once.
 */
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
  const manual = useRef<() => Promise<void>>(async () => {});

  useEffect(() => {
    if (!enabled || intervalMs <= 0) return undefined;
    let isActive = AppState.currentState === 'active';
    let inFlight: AbortController | null = null;
    let timer: ReturnType<typeof setInterval> | undefined;

    const run = async (isForced = false) => {
      if (!isActive || (inFlight && !isForced)) return;
      inFlight?.abort();
      const own = new AbortController();
      inFlight = own;
      try {
        await latest.current(own.signal);
      } catch {
        // The next tick tries again.
      }
      if (inFlight === own) inFlight = null;
    };
    const startTimer = () => {
      clearInterval(timer);
      if (isActive) timer = setInterval(() => void run(), intervalMs);
    };
    const stop = () => {
      clearInterval(timer);
      inFlight?.abort();
      inFlight = null;
    };

    const subscription = AppState.addEventListener('change', (state) => {
      const wasActive = isActive;
      isActive = state === 'active';
      if (!isActive) stop();
      else if (!wasActive) {
        void run();
        startTimer();
      }
    });
    manual.current = () => run(restartOnManualRefresh);
    if (runImmediately) void run();
    startTimer();
    return () => {
      isActive = false;
      manual.current = async () => {};
      subscription.remove();
      stop();
    };
  }, [enabled, intervalMs, resetKey, runImmediately, restartOnManualRefresh]);

  return useCallback(() => manual.current(), []);
}
