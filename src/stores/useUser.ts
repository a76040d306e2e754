/*
 * Gathers slices of four stores into one session value and hands it down through a React context.
 * useSessionValue subscribes to the stores and builds the value. A provider has to put that value
 * into UserContext before useUser can read it below.
 */
import { createContext, useCallback, useContext } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useAppUiStore } from './appUi';
import { useAuthStore, type SessionUser } from './auth';
import { useMessageStore } from './messages';
import { refreshFamilyList, refreshSiteList, refreshUnread } from './session';
import { useSiteStore } from './site';
import type { Update } from './store';

/** Everything the session offers to screens, out of its stores. */
export function useSessionValue() {
  // The selector builds a new object on each call, so useShallow compares its fields; otherwise
  // every store change would look like a new slice.
  const auth = useAuthStore(useShallow(({ user, authInitialized, deviceId, setDeviceId }) => ({ user, authInitialized, deviceId, setDeviceId })));
  const { token } = auth.user;
  /** Changes the user whom the screen knows: an answer that comes after a sign-out changes nobody. */
  const setUser = useCallback(
    (update: Update<SessionUser>) => {
      // Read at call time, since the rendered token may be outdated by then.
      const state = useAuthStore.getState();
      // A setter made under token "A" does nothing once the store holds "B", even if its own
      // update made that change.
      if (state.user.token === token) state.setUser(update);
    },
    [token],
  );
  const ui = useAppUiStore(useShallow(({ themeMode, setThemeMode, pushTokens, setPushTokens }) => ({ themeMode, setThemeMode, pushTokens, setPushTokens })));
  const messages = useMessageStore(useShallow(({ unread, unreadAlarm }) => ({ unread, unreadAlarm })));
  const sites = useSiteStore(
    useShallow((state) => ({
      site: state.site,
      setSite: state.setSite,
      siteTimezone: state.siteTimezone,
      siteList: state.siteList,
      allSiteList: state.allSiteList,
      siteListLoadFailed: state.siteListLoadFailed,
      familyList: state.familyList,
      chartsLoading: state.chartsLoading,
      setChartsLoading: state.setChartsLoading,
      statsFilters: state.statsFilters,
      setStatsFilters: state.setStatsFilters,
      deviceFilters: state.deviceFilters,
      setDeviceFilters: state.setDeviceFilters,
    })),
  );
  // A new object on every render, so context consumers given it directly render again too.
  return { ...auth, setUser, ...ui, ...messages, ...sites, refreshSiteList, refreshFamilyList, refreshUnread };
}

export type UserContextValue = ReturnType<typeof useSessionValue>;

/**
 * Null marks a missing provider, which useUser turns into an error.
 */
export const UserContext = createContext<UserContextValue | null>(null);

export function useUser(): UserContextValue {
  const value = useContext(UserContext);
  if (!value) throw new Error('UserContext not found');
  return value;
}
