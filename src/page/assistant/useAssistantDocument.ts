import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { allowsPlainHttp } from '@/platform/webView';
import { fetchEnergyAgentH5Version, getEnergyAgentH5Url } from '@/services/assistant/address';
import type { StartupState } from './host/pageHost';
import { AI_ASSISTANT_LOAD_TIMEOUT_MS, getAiAssistantPageMode } from './pageState';
import { energyAgentH5Preload } from './preload';

const RETRY_MS = 1500;
const SAME_CHECK_MS = 1500;
/** A page that never tells its version is loaded anew after this time. */
const UNKNOWN_VERSION_MS = 15 * 60_000;

type Options = {
  /** Empty until it is known, and where there is no assistant. */
  address: string;
  isAddressKnown: boolean;
  baseUrl: string;
  /** One retry for each sign-in, language and server area. */
  mayRetry: boolean;
  reload: (isRetry?: boolean) => void;
  /** A new version doesn't take the place of a page that is being closed. */
  isLeaving: () => boolean;
  /** The document that was asked whether it may be closed has gone. */
  abandonClose: () => void;
};

/** Follows one document of the assistant: from loading to its first word, and to a newer version. */
export function useAssistantDocument({ address, isAddressKnown, baseUrl, mayRetry, reload, isLeaving, abandonClose }: Options) {
  const [load, setLoad] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const [startup, setStartup] = useState<StartupState | null>(null);
  const version = useRef<string | null>(null);
  const [startedAt] = useState(Date.now);
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  const mode = isAddressKnown ? getAiAssistantPageMode(address, load === 'loaded' && startup === 'ready', load === 'failed') : 'loading';
  const latest = useRef({ address, baseUrl, reload, isLeaving, abandonClose, load, startup });
  useLayoutEffect(() => {
    latest.current = { address, baseUrl, reload, isLeaving, abandonClose, load, startup };
  });

  /** A document that has failed stays so; another one is tried instead. */
  const fail = useCallback(() => {
    setLoad('failed');
    latest.current.abandonClose();
  }, []);

  useEffect(() => {
    if (mode !== 'loading' || !address) return undefined;
    const timer = setTimeout(fail, AI_ASSISTANT_LOAD_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [mode, address, fail]);

  const retries = load === 'failed' && startup !== 'authentication-required' && address !== '' && mayRetry;
  useEffect(() => {
    if (!retries) return undefined;
    const timer = setTimeout(() => latest.current.reload(true), RETRY_MS);
    return () => clearTimeout(timer);
  }, [retries]);

  const lastCheck = useRef<{ startedAt: number; result: Promise<void> } | null>(null);
  /** Loads the page anew when another version is published, or when it has failed. */
  const checkAiAssistantVersionOnOpen = useCallback((): Promise<void> => {
    const now = latest.current;
    if (!now.address) return Promise.resolve();
    if (now.load === 'failed' && now.startup !== 'authentication-required') {
      now.reload();
      return Promise.resolve();
    }
    if (lastCheck.current && Date.now() - lastCheck.current.startedAt < SAME_CHECK_MS) return lastCheck.current.result;
    const result = fetchEnergyAgentH5Version(getEnergyAgentH5Url(now.baseUrl, allowsPlainHttp)).then((published) => {
      if (!isMounted.current || latest.current.isLeaving()) return;
      const isOld = version.current ? published !== null && published !== version.current : Date.now() - startedAt > UNKNOWN_VERSION_MS;
      if (isOld) latest.current.reload();
    });
    lastCheck.current = { startedAt: Date.now(), result };
    return result;
  }, [startedAt]);
  useEffect(() => energyAgentH5Preload.register(checkAiAssistantVersionOnOpen), [checkAiAssistantVersionOnOpen]);

  return {
    mode,
    needsSignIn: startup === 'authentication-required',
    checkVersion: checkAiAssistantVersionOnOpen,
    events: {
      onLoadStart() {
        latest.current.startup = null;
        setStartup(null);
        setLoad((current) => (current === 'failed' ? current : 'loading'));
        latest.current.abandonClose();
      },
      onLoad: () => setLoad((current) => (current === 'failed' ? current : 'loaded')),
      onError: fail,
      onHttpError: fail,
      onStartupStateChange(state: StartupState) {
        if (state === 'loading' || latest.current.startup) return;
        // Two states can arrive before the next render; the first one counts.
        latest.current.startup = state;
        setStartup(state);
        if (state !== 'ready') fail();
      },
      onDocumentVersion(told: string) {
        version.current = told;
      },
    },
  };
}
