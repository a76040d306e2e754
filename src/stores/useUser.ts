import { createContext, useContext } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useAppUiStore } from './appUi';
import { useAuthStore } from './auth';
import { useMessageStore } from './messages';
import { refreshFamilyList, refreshSiteList, refreshUnread } from './session';
import { useSiteStore } from './site';

/** Everything the session offers to screens, out of its stores. */
export function useSessionValue() {
  const auth = useAuthStore(
    useShallow(({ user, setUser, authInitialized, deviceId, setDeviceId }) => ({ user, setUser, authInitialized, deviceId, setDeviceId })),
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
  return { ...auth, ...ui, ...messages, ...sites, refreshSiteList, refreshFamilyList, refreshUnread };
}

export type UserContextValue = ReturnType<typeof useSessionValue>;

export const UserContext = createContext<UserContextValue | null>(null);

export function useUser(): UserContextValue {
  const value = useContext(UserContext);
  if (!value) throw new Error('UserContext not found');
  return value;
}
