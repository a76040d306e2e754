import { create } from 'zustand';
import type { StoredUserInfo } from '@/services/authStorage';
import { setUserPreferences } from '@/services/request';
import { resolveUpdate, type Update } from './store';

/** The signed-in user; fields are missing until a sign-in fills them. */
export type SessionUser = Partial<Omit<StoredUserInfo, 'temperature' | 'currency'>> & {
  timezone?: string | null;
  temperature?: string | null;
  currency?: string | null;
};

/** Nobody is signed in. */
export const defaultUser: SessionUser = {
  loginLocation: '',
  email: '',
  username: null,
  token: null,
  userId: null,
  timezone: null,
  temperature: null,
  currency: null,
};

type AuthState = {
  user: SessionUser;
  /** True once the stored sign-in has been read. */
  authInitialized: boolean;
  deviceId: string | null;
  setUser: (user: Update<SessionUser>) => void;
  setAuthInitialized: (authInitialized: boolean) => void;
  setDeviceId: (deviceId: string | null) => void;
  reset: () => void;
};

const start = { user: defaultUser, authInitialized: false, deviceId: null };

export const useAuthStore = create<AuthState>()((set) => ({
  ...start,
  setUser: (update) => set(({ user }) => ({ user: resolveUpdate(update, user) })),
  setAuthInitialized: (authInitialized) => set({ authInitialized }),
  setDeviceId: (deviceId) => set({ deviceId }),
  reset: () => set(start),
}));

// The user's units travel with every call, from the first one on.
useAuthStore.subscribe(({ user }) => setUserPreferences(user));

/** Calls the listener whenever the signed-in user leaves, before anybody else can sign in. */
export function onSignOut(listener: () => void): () => void {
  return useAuthStore.subscribe(({ user }, before) => {
    if (before.user.token && !user.token) listener();
  });
}
