import { afterEach, expect, it, vi } from 'vitest';
import { beginStartupSplash, finishStartupSplash, onStartupSplashFinished } from './startupSplash';

afterEach(finishStartupSplash);

it('holds work back while the splash plays, and no longer', () => {
  const atOnce = vi.fn();
  onStartupSplashFinished(atOnce);
  expect(atOnce).toHaveBeenCalledTimes(1);

  const calls: string[] = [];
  beginStartupSplash();
  onStartupSplashFinished(() => {
    calls.push('first');
    onStartupSplashFinished(() => calls.push('from the first'));
  });
  const cancel = onStartupSplashFinished(() => calls.push('cancelled'));
  onStartupSplashFinished(() => calls.push('last'));
  cancel();
  expect(calls).toEqual([]);

  finishStartupSplash();
  finishStartupSplash();
  expect(calls).toEqual(['first', 'from the first', 'last']);
});
