import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startSmartHomePoller, type SmartHomeRefresh } from './smartHomePoller';

const atOnce = (run: () => void) => {
  run();
  return () => undefined;
};

function createApp() {
  let listener: ((state: string) => void) | undefined;
  return {
    currentState: 'active',
    addEventListener: (_type: 'change', given: (state: string) => void) => {
      listener = given;
      return { remove: () => void (listener = undefined) };
    },
    turn: (state: string) => listener?.(state),
  };
}

/** Refreshes that last until they are told to end. */
function createWork() {
  const runs: { isActive: () => boolean; end: () => void; fail: (reason: Error) => void }[] = [];
  const refresh: SmartHomeRefresh = ({ isActive }) => new Promise<void>((end, fail) => void runs.push({ isActive, end, fail }));
  return { runs, refresh, gate: { isBusy: false }, intervalMs: 1000 };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('skips the ticks during a slow refresh, and goes on after a failed one', async () => {
  const work = createWork();
  startSmartHomePoller(createApp(), { ...work, begin: atOnce });
  await vi.advanceTimersByTimeAsync(2500);
  expect(work.runs).toHaveLength(1);
  work.runs[0]!.fail(new Error('no answer'));
  await vi.advanceTimersByTimeAsync(500);
  expect(work.runs).toHaveLength(2);
});

it('rests in the background, and counts anew from the return', async () => {
  const work = createWork();
  const app = createApp();
  startSmartHomePoller(app, work);
  await vi.advanceTimersByTimeAsync(900);
  app.turn('inactive');
  await vi.advanceTimersByTimeAsync(5000);
  expect(work.runs).toHaveLength(0);
  app.turn('active');
  expect(work.runs).toHaveLength(1);
  work.runs[0]!.end();
  await vi.advanceTimersByTimeAsync(999);
  expect(work.runs).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(work.runs).toHaveLength(2);
});

it('tells a late refresh that the screen is gone, and lets nothing run until it has ended', async () => {
  const work = createWork();
  const first = startSmartHomePoller(createApp(), { ...work, begin: atOnce });
  expect(work.runs[0]!.isActive()).toBe(true);
  first.stop();
  expect(work.runs[0]!.isActive()).toBe(false);

  const second = startSmartHomePoller(createApp(), { ...work, begin: atOnce });
  expect(work.runs).toHaveLength(1);
  work.runs[0]!.end();
  await vi.advanceTimersByTimeAsync(0);
  second.run();
  expect(work.runs).toHaveLength(2);
  first.run();
  expect(work.runs).toHaveLength(2);
});
