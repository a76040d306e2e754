import { useEffect, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { localeOf } from '@/i18n/languages';
import { ensureApiBaseUrlReady, getApiBaseUrl, subscribeApiBaseUrl } from '@/services/serverArea';
import { useAuthStore } from '@/stores/auth';
import { useAuthKind } from '@/stores/useAuthKind';
import { projectEnergyAgentUserInfo, type EnergyAgentUserInfo, type SessionRequestContext } from './host/hostScript';

/** What a document of the assistant is told at its start. */
export type AiAssistantDocumentInputs = {
  token: string;
  businessApiBaseUrl: string;
  userInfo: EnergyAgentUserInfo;
  sessionRequestContext: SessionRequestContext;
  /** False until all of this is known, as after a restart. */
  isComplete: boolean;
  /** One more at each change of what a document was told: then another one takes its place. */
  revision: number;
};

export function useDocumentInputs(): AiAssistantDocumentInputs {
  const { language } = useTranslation().i18n;
  const user = useAuthStore((state) => state.user);
  const deviceId = useAuthStore((state) => state.deviceId);
  const authtype = useAuthKind();
  const businessApiBaseUrl = useSyncExternalStore(subscribeApiBaseUrl, getApiBaseUrl);
  const [isBaseReady, setBaseReady] = useState(false);
  useEffect(() => {
    let isMounted = true;
    void ensureApiBaseUrlReady().then(() => isMounted && setBaseReady(true));
    return () => {
      isMounted = false;
    };
  }, []);

  const token = (user.token ?? '').trim();
  const sessionRequestContext = { authtype, acceptLanguage: localeOf(language), deviceId: (deviceId ?? '').trim() } as const;
  const isComplete = isBaseReady && token !== '' && sessionRequestContext.deviceId !== '';
  const live = { token, businessApiBaseUrl, userInfo: projectEnergyAgentUserInfo(user), sessionRequestContext, isComplete };
  const key = JSON.stringify(live);
  const [frozen, setFrozen] = useState({ key, inputs: { ...live, revision: 0 } });
  if (frozen.key === key) return frozen.inputs;
  const inputs = { ...live, revision: frozen.inputs.revision + (frozen.inputs.isComplete ? 1 : 0) };
  setFrozen({ key, inputs });
  return inputs;
}
