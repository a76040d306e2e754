export type PollerOptions = {
  intervalMs: number;
  refresh: (signal: AbortSignal) => Promise<unknown> | void;
  runImmediately: boolean;
  restartOnManualRefresh: boolean;
};

/** What the platform tells about the app being in the foreground. */
type AppStateSource = {
  currentState: string | null;
  addEventListener: (type: 'change', listener: (state: string) => void) => { remove: () => void };
};

export type Poller = { refreshNow: () => Promise<void>; stop: () => void };

/**
 * Refreshes at a fixed interval while the app is in the foreground; one refresh at a time.
 * Leaving the foreground aborts the refresh in flight, returning refreshes at once.
 */
export function startPoller(appState: AppStateSource, { intervalMs, refresh, runImmediately, restartOnManualRefresh }: PollerOptions): Poller {
  let isActive = appState.currentState === 'active';
  let inFlight: AbortController | null = null;
  let timer: ReturnType<typeof setInterval> | undefined;

  const run = async (isForced = false) => {
    if (!isActive || (inFlight && !isForced)) return;
    inFlight?.abort();
    const own = new AbortController();
    inFlight = own;
    try {
      await refresh(own.signal);
    } catch {
      // The next tick tries again.
    }
    if (inFlight === own) inFlight = null;
  };
  const startTimer = () => {
    clearInterval(timer);
    if (isActive) timer = setInterval(() => void run(), intervalMs);
  };
  const pause = () => {
    isActive = false;
    clearInterval(timer);
    inFlight?.abort();
    inFlight = null;
  };

  const subscription = appState.addEventListener('change', (state) => {
    if (state !== 'active') pause();
    else if (!isActive) {
      isActive = true;
      void run();
      startTimer();
    }
  });
  if (runImmediately) void run();
  startTimer();
  return {
    refreshNow: () => run(restartOnManualRefresh),
    stop: () => {
      subscription.remove();
      pause();
    },
  };
}
