import type { ReactNode } from 'react';
import { I18nextProvider } from 'react-i18next';
import { TamaguiProvider } from '@tamagui/core';
import { config } from '@/components/theme';
import i18n from '@/i18n';
import { AnswerCache } from '@/queries/AnswerCache';
import { UserContext, useSessionValue } from '@/stores/useUser';
import { CurrentToast } from './CurrentToast';
import { GlobalNetworkNotice } from './GlobalNetworkNotice';
import { GlobalConfirm } from './GlobalConfirm';
import { NavMask } from './NavMask';
import { Session } from './Session';

/** Holds the session and draws what lies above every screen. */
export function Provider({ children }: { children: ReactNode }) {
  return (
    <AnswerCache>
      <Session />
      <TamaguiProvider config={config} defaultTheme="dark">
        <UserContext.Provider value={useSessionValue()}>
          <I18nextProvider i18n={i18n}>
            <GlobalNetworkNotice />
            {children}
            <NavMask />
            <CurrentToast />
            <GlobalConfirm />
          </I18nextProvider>
        </UserContext.Provider>
      </TamaguiProvider>
    </AnswerCache>
  );
}
