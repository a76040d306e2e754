import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startPoller, type PollerOptions } from './poller';

/** A refresh that runs until it is told to end. */
function createWork() {
  const runs: { signal: AbortSignal; end: () => void }[] = [];
  const refresh = (signal: AbortSignal) => new Promise<void>((end) => void runs.push({ signal, end }));
  return { runs, refresh };
}

function createApp() {
  const listeners = new Set<(state: string) => void>();
  return {
    currentState: 'active',
    addEventListener: (_type: 'change', listener: (state: string) => void) => {
      listeners.add(listener);
      return { remove: () => void listeners.delete(listener) };
    },
    turn: (state: string) => listeners.forEach((listener) => listener(state)),
  };
}

const start = (app: ReturnType<typeof createApp>, options: Partial<PollerOptions> & Pick<PollerOptions, 'refresh'>) =>
  startPoller(app, { intervalMs: 1000, runImmediately: true, restartOnManualRefresh: false, ...options });

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('runs one refresh at a time; a tick during a slow one is lost', async () => {
  const { runs, refresh } = createWork();
  start(createApp(), { refresh });
  await vi.advanceTimersByTimeAsync(2500);
  expect(runs).toHaveLength(1);
  runs[0]!.end();
  await vi.advanceTimersByTimeAsync(400);
  expect(runs).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(100);
  expect(runs).toHaveLength(2);
});

it('stops in the background, and refreshes at once on the return', async () => {
  const { runs, refresh } = createWork();
  const app = createApp();
  start(app, { refresh, runImmediately: false });
  await vi.advanceTimersByTimeAsync(1000);
  app.turn('background');
  expect(runs[0]!.signal.aborted).toBe(true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(runs).toHaveLength(1);

  app.turn('active');
  expect(runs).toHaveLength(2);
  // The aborted refresh ends late; the new one is still the one in flight.
  runs[0]!.end();
  await vi.advanceTimersByTimeAsync(1000);
  expect(runs).toHaveLength(2);
  runs[1]!.end();
  await vi.advanceTimersByTimeAsync(1000);
  expect(runs).toHaveLength(3);
});

it.each([
  [false, [false]],
  [true, [true, false]],
])('a manual refresh during another one, restarting: %s', async (restartOnManualRefresh, aborted) => {
  const { runs, refresh } = createWork();
  const poller = start(createApp(), { refresh, restartOnManualRefresh });
  void poller.refreshNow();
  expect(runs.map(({ signal }) => signal.aborted)).toEqual(aborted);
});

it('goes on after a failure, and ends for good', async () => {
  const refresh = vi.fn().mockRejectedValue(new Error('offline'));
  const app = createApp();
  const poller = start(app, { refresh });
  await vi.advanceTimersByTimeAsync(1000);
  expect(refresh).toHaveBeenCalledTimes(2);
  poller.stop();
  app.turn('active');
  await poller.refreshNow();
  await vi.advanceTimersByTimeAsync(5000);
  expect(refresh).toHaveBeenCalledTimes(2);
});
