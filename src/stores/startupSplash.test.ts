/*
 * Checks the order in which work held back by the splash runs, and that a message's time counts
 * from the end of the splash. The splash state lives in its module, so each test has to leave it
 * finished.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { beginStartupSplash, finishStartupSplash, onStartupSplashFinished } from './startupSplash';
import { showToast, startToastTimer, useToastStore } from './toast';

afterEach(finishStartupSplash);

it('holds work back while the splash plays, and no longer', () => {
  const atOnce = vi.fn();
  onStartupSplashFinished(atOnce);
  expect(atOnce).toHaveBeenCalledTimes(1);

  const calls: string[] = [];
  beginStartupSplash();
  onStartupSplashFinished(() => {
    calls.push('first');
    // The splash already counts as over here, so this runs at once, ahead of 'last'.
    onStartupSplashFinished(() => calls.push('from the first'));
  });
  const cancel = onStartupSplashFinished(() => calls.push('cancelled'));
  onStartupSplashFinished(() => calls.push('last'));
  cancel();
  expect(calls).toEqual([]);

  finishStartupSplash();
  // The first call emptied the set of listeners, so nothing runs twice.
  finishStartupSplash();
  expect(calls).toEqual(['first', 'from the first', 'last']);
});

it('gives a message its whole time once the splash is gone', () => {
  vi.useFakeTimers();
  const getTitle = () => useToastStore.getState().toast?.title;
  showToast('Logged out');
  beginStartupSplash();
  startToastTimer();
  onStartupSplashFinished(startToastTimer);
  vi.advanceTimersByTime(60_000);
  finishStartupSplash();
  // With the 200 ms below, this pins the message's end between 4900 and 5100 ms after the splash.
  vi.advanceTimersByTime(4900);
  expect(getTitle()).toBe('Logged out');
  vi.advanceTimersByTime(200);
  expect(getTitle()).toBeUndefined();
  vi.useRealTimers();
});
