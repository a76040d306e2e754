/*
 * Has the router prefetch the assistant's screen once the server's address, the auth type and the
 * startup splash are settled, and returns a function that opens it or goes back to it. Both need a
 * signed-in user, a device id and a ready navigator. Whatever was begun for an earlier user or
 * server is dropped when it finishes late.
 */
import { router, useRootNavigationState } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { ensureApiBaseUrlReady, ensureAuthTypeReady, getApiBaseUrl, subscribeApiBaseUrl } from '@/services/serverArea';
import { onStartupSplashFinished } from '@/stores/startupSplash';
import { ASSISTANT } from '../pageState';
import { energyAgentH5Preload } from '../preload';

const SCREEN = 'page/ai/index';

/** The router wraps the app's stack in a route of its own. */
type NavigationState = { key?: string; routes?: readonly { name: string; state?: NavigationState }[] };

/**
 * Looks through nested navigators too, because the screen may lie several levels down.
 */
const isInStack = (state: NavigationState | undefined): boolean => Boolean(state?.routes?.some((route) => route.name === SCREEN || isInStack(route.state)));

/** Loads the assistant in the background, and gives what opens it. */
export function useEnergyAgentH5Preload(isEnabled: boolean, token: string, deviceId: string, path: string): () => Promise<void> {
  const navigation = useRootNavigationState() as NavigationState | undefined;
  const baseUrl = useSyncExternalStore(subscribeApiBaseUrl, getApiBaseUrl);
  const isEligible = isEnabled && token.trim() !== '' && deviceId !== '' && Boolean(navigation?.key) && !path.startsWith('/page/auth/');
  const isOpen = path === ASSISTANT || path.startsWith(`${ASSISTANT}/`) || isInStack(navigation);

  useEffect(() => {
    if (!isEligible || isOpen) return undefined;
    let isCurrent = true;
    let stopWaiting = () => {};
    // The timer itself isn't cancelled, so the flag is checked again when it fires.
    const preload = () => setTimeout(() => isCurrent && router.prefetch(ASSISTANT));
    void Promise.all([ensureApiBaseUrlReady(), ensureAuthTypeReady()]).then(() => {
      if (isCurrent) stopWaiting = onStartupSplashFinished(preload);
    });
    return () => {
      isCurrent = false;
      stopWaiting();
    };
  }, [isEligible, isOpen, token, deviceId, baseUrl]);

  const identity = isEligible ? JSON.stringify([token, baseUrl, deviceId]) : '';
  // The returned function never changes, so it reads the present values from here.
  const latest = useRef({ identity, isOpen });
  useLayoutEffect(() => {
    latest.current = { identity, isOpen };
  });
  const isOpening = useRef(false);
  return useCallback(async () => {
    const asked = latest.current.identity;
    // An empty identity means that opening isn't allowed; a second press during the preparation
    // does nothing.
    if (!asked || isOpening.current) return;
    // Screens that the assistant has opened lie above it: it is returned to as it is.
    if (latest.current.isOpen) {
      router.dismissTo(ASSISTANT);
      return;
    }
    isOpening.current = true;
    try {
      // It may load a newer version of itself first.
      await energyAgentH5Preload.prepareOpen();
      // The user or the server may have changed during the wait; then nothing is opened.
      if (latest.current.identity === asked) router.push(ASSISTANT);
    } finally {
      isOpening.current = false;
    }
  }, []);
}
