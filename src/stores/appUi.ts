import { create } from 'zustand';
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
  setPushTokens: (pushTokens) => set({ pushTokens }),
  reset: () => set(start),
}));
