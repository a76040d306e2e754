import type { AppStateSource } from './poller';

export type SmartHomeRefresh = (run: { isActive: () => boolean }) => Promise<unknown>;

type Options = {
  intervalMs: number;
  refresh: SmartHomeRefresh;
  /** Starts the first run, at once or later, and returns what cancels it; without it the first run comes with the first tick. */
  begin?: (run: () => void) => () => void;
  /** Shared by all pollers of a screen, one after the other: a run left over from the last one still counts. */
  gate: { isBusy: boolean };
};

/** Refreshes at a fixed interval while the app is in the foreground. A refresh is never aborted: it asks whether its answer still counts. */
export function startSmartHomePoller(appState: AppStateSource, { intervalMs, refresh, begin, gate }: Options) {
  let isStopped = false;
  let isForeground = appState.currentState === 'active';
  let timer: ReturnType<typeof setInterval> | undefined;
  const isActive = () => isForeground && !isStopped;

  const run = async () => {
    if (!isActive() || gate.isBusy) return;
    gate.isBusy = true;
    try {
      await refresh({ isActive });
    } catch {
      // The next tick tries again.
    } finally {
      gate.isBusy = false;
    }
  };
  const startTimer = () => {
    clearInterval(timer);
    if (isActive()) timer = setInterval(() => void run(), intervalMs);
  };

  const subscription = appState.addEventListener('change', (state) => {
    const wasForeground = isForeground;
    isForeground = state === 'active';
    if (isForeground && !wasForeground) void run();
    if (isForeground !== wasForeground) startTimer();
  });
  const cancelFirstRun = begin?.(() => void run());
  startTimer();
  return {
    run: () => void run(),
    stop: () => {
      isStopped = true;
      cancelFirstRun?.();
      clearInterval(timer);
      subscription.remove();
    },
  };
}
