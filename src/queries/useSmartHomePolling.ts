import { useFocusEffect } from 'expo-router';
import { useCallback, useLayoutEffect, useRef } from 'react';
import { AppState } from 'react-native';
import { startSmartHomePoller, type SmartHomeRefresh } from './smartHomePoller';

export const SMART_HOME_OVERVIEW_POLLING_MS = 30_000;
export const SMART_HOME_DETAIL_POLLING_MS = 30_000;

/** Long enough for a page to slide in. */
const TRANSITION_MS = 350;

type Options = {
  intervalMs: number;
  refresh: SmartHomeRefresh;
  enabled?: boolean;
  /** A change starts anew. */
  resetKey?: unknown;
  /** Leaves the first run until the page has come in. */
  runAfterInteractions?: boolean;
  runOnFocus?: boolean;
};

/** Polls while the screen is in view and the app in the foreground. Returns what runs a refresh now, which never changes. */
export function useSmartHomePolling({ intervalMs, refresh, enabled = true, resetKey, runAfterInteractions = false, runOnFocus = true }: Options) {
  const latest = useRef(refresh);
  useLayoutEffect(() => {
    latest.current = refresh;
  });
  const gate = useRef({ isBusy: false });
  const runNow = useRef<(() => void) | null>(null);

  useFocusEffect(
    useCallback(() => {
      if (!enabled || intervalMs <= 0) return undefined;
      const begin = (run: () => void) => {
        const timer = runAfterInteractions ? setTimeout(run, TRANSITION_MS) : run();
        return () => clearTimeout(timer ?? undefined);
      };
      const poller = startSmartHomePoller(AppState, {
        intervalMs,
        refresh: (run) => latest.current(run),
        gate: gate.current,
        ...(runOnFocus && { begin }),
      });
      runNow.current = poller.run;
      return () => {
        runNow.current = null;
        poller.stop();
      };
      // eslint-disable-next-line react-hooks/exhaustive-deps -- a new key starts anew
    }, [enabled, intervalMs, resetKey, runAfterInteractions, runOnFocus]),
  );

  return useCallback(() => runNow.current?.(), []);
}
