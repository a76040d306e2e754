/*
 * Gives the warm-up service the sign-in, server and language once the server's address and the
 * auth type are settled. A change to one of these clears the old preparation and starts another.
 */
import { useEffect, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { allowsPlainHttp } from '@/platform/webView';
import { getEnergyAgentH5Url } from '@/services/assistant/address';
import { energyAgentWarmup } from '@/services/assistant/warmup';
import { ensureApiBaseUrlReady, ensureAuthTypeReady, getApiBaseUrl, getAuthType, subscribeApiBaseUrl } from '@/services/serverArea';
import { localeOf } from '@/i18n/languages';

/** Prepares the assistant's back end as soon as somebody is signed in; nobody waits for it. */
export function useEnergyAgentWarmup(isSignInRead: boolean, token: string, deviceId: string): void {
  const { language } = useTranslation().i18n;
  const baseUrl = useSyncExternalStore(subscribeApiBaseUrl, getApiBaseUrl);
  useEffect(() => {
    // Until the sign-in is read, or after a sign-out, nothing prepared may remain.
    if (!isSignInRead || !token.trim() || !deviceId) {
      energyAgentWarmup.clear();
      return undefined;
    }
    let isCurrent = true;
    void Promise.all([ensureApiBaseUrlReady(), ensureAuthTypeReady()]).then(() => {
      if (!isCurrent) return;
      // The address and the auth type are read here, after the wait, since they may have been
      // settled during it.
      void energyAgentWarmup.prepare({
        token,
        deviceId,
        businessApiBaseUrl: getApiBaseUrl(),
        h5Url: getEnergyAgentH5Url(getApiBaseUrl(), allowsPlainHttp),
        authType: getAuthType(),
        acceptLanguage: localeOf(language),
        timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
      });
    });
    // The flag stops a preparation that is still waiting; clearing drops one that was already
    // handed over.
    return () => {
      isCurrent = false;
      energyAgentWarmup.clear();
    };
  }, [isSignInRead, token, deviceId, language, baseUrl]);
}
