import { create } from 'zustand';
import { shallow } from 'zustand/shallow';
import type { PushTokens } from '@/platform/push/types';

type AppUiState = {
  /** "dark", "system" to follow the phone, or a light mode. */
  themeMode: string;
  pushTokens: PushTokens | null;
  setThemeMode: (themeMode: string) => void;
  setPushTokens: (pushTokens: PushTokens | null) => void;
  reset: () => void;
};

const start = { themeMode: 'dark', pushTokens: null };

export const useAppUiStore = create<AppUiState>()((set) => ({
  ...start,
  setThemeMode: (themeMode) => set({ themeMode }),
  // One that could not be read this time stays. The same again draws nobody anew.
  setPushTokens: (pushTokens) =>
    set((state) => {
      const known = pushTokens && { ...state.pushTokens, ...pushTokens };
      return shallow(state.pushTokens, known) ? state : { pushTokens: known };
    }),
  reset: () => set(start),
}));
