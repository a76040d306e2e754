import { router, type Href } from 'expo-router';
import { useCallback, useLayoutEffect, useRef } from 'react';
import { showNavMask } from '@/stores/events';

const NAVIGATION_MS = 1500;
const SHORTCUT_MS = 1000;

/** Lets a call through, then none until the interval has passed since then. */
export function createGuard(intervalMs: number, now: () => number = () => performance.now()) {
  let lastRun = -Infinity;
  return () => {
    const time = now();
    if (time - lastRun < intervalMs) return false;
    lastRun = time;
    return true;
  };
}

/** Runs the first call of a burst at once and drops the rest; nothing runs later. */
export function useDebouncedCallback<Arguments extends unknown[]>(action: (...given: Arguments) => void, intervalMs: number) {
  const latest = useRef(action);
  useLayoutEffect(() => {
    latest.current = action;
  });
  const guard = useRef<{ intervalMs: number; mayRun: () => boolean } | null>(null);
  return useCallback(
    (...given: Arguments) => {
      if (guard.current?.intervalMs !== intervalMs) guard.current = { intervalMs, mayRun: createGuard(intervalMs) };
      if (guard.current.mayRun()) latest.current(...given);
    },
    [intervalMs],
  );
}

const push = (target: Href) => router.push(target);
const replace = (target: Href) => router.replace(target);

let isFirst = false;

/** The router puts the tabs below a page that is opened by its address, though nobody has been there. */
export const tellFirstPage = (isFirstPage: boolean) => void (isFirst = isFirstPage);

/** Whether somebody has come from a screen that is still there. */
export const hasEarlierScreen = () => !isFirst && router.canGoBack();

/** Goes back to the screen before; elsewhere when a link or a reload opened this one. */
export const leaveOr = (elsewhere: Href) => () => {
  if (hasEarlierScreen()) router.back();
  else if (router.canGoBack()) router.dismissTo(elsewhere);
  else router.replace(elsewhere);
};

export const leaveScreen = leaveOr('/(tabs)/home');

/** Opens a screen; a double tap opens it once. */
export const useNavigateOnce = () => useDebouncedCallback(push, NAVIGATION_MS);

/** The same for shortcuts, which open again sooner. */
export const useDebounced = () => useDebouncedCallback(push, SHORTCUT_MS);

/** Puts a screen in the place of this one, so that Back doesn't return here. */
export const useDebouncedCallbackReplace = () => useDebouncedCallback(replace, SHORTCUT_MS);

/** Goes back one screen, however often it is tapped. */
export function useBackOnce({ withNavMask = false }: { withNavMask?: boolean } = {}) {
  return useDebouncedCallback(() => {
    if (withNavMask) showNavMask({ maxMs: NAVIGATION_MS });
    leaveScreen();
  }, NAVIGATION_MS);
}
