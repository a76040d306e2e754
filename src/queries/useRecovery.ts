import { focusManager, onlineManager } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';

/** How long until a failed question is asked again by itself. */
export const RECOVERY_MS = 30_000;

/** Runs when the app returns to the foreground or the connection is back. */
export function onSignOfLife(listener: () => void): () => void {
  const stops = [focusManager, onlineManager].map((manager) => manager.subscribe((isBack: boolean) => isBack && listener()));
  return () => stops.forEach((stop) => stop());
}

/** For what is not a live query: after a failure it is asked again at every sign of life, and every now and then. */
export function useRecovery(hasFailed: boolean, retry: () => void) {
  const latest = useRef(retry);
  useLayoutEffect(() => {
    latest.current = retry;
  });
  useEffect(() => {
    if (!hasFailed) return undefined;
    const run = () => latest.current();
    const timer = setInterval(run, RECOVERY_MS);
    const stop = onSignOfLife(run);
    return () => {
      clearInterval(timer);
      stop();
    };
  }, [hasFailed]);
}
