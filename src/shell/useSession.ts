import { router, usePathname } from 'expo-router';
import { useEffect, useRef } from 'react';
import i18n from '@/i18n';
import { getPushTokensIfGranted, setBadgeCount } from '@/platform/push';
import { clearAuthTokenFromStorage, getDeviceId, initAuthFromStorage } from '@/services/authStorage';
import { setAuthToken, setOnUnauthorized, setUserPreferences } from '@/services/request';
import { useAppUiStore } from '@/stores/appUi';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { clearUserDataCaches, refreshSiteList, refreshUnread, rememberSelectedSite, resetUnread, restoreSelectedSite } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { fetchSiteTimezone, queryKeys } from '@/stores/siteQueries';
import { canLoadSiteData } from '@/stores/siteRecords';
import { showToast } from '@/stores/toast';
import { useNotificationRouting } from './notifications';

const LOGIN = '/page/auth/login';

/** Reads the stored sign-in and the user's site; both are set before anything may look at them. */
async function restoreSignIn() {
  const { token, user } = await initAuthFromStorage();
  const { setUser, setAuthInitialized } = useAuthStore.getState();
  if (token) setUser((current) => ({ ...current, ...user, token }));
  const { userId } = useAuthStore.getState().user;
  if (userId) await restoreSelectedSite(userId);
  setAuthInitialized(true);
}

function useStoredSignIn() {
  useEffect(() => {
    void restoreSignIn();
    void getDeviceId().then(useAuthStore.getState().setDeviceId);
    getPushTokensIfGranted().then(useAppUiStore.getState().setPushTokens, () => {});
  }, []);
}

function useSelectedSite() {
  const userId = useAuthStore((state) => state.user.userId);
  const site = useSiteStore((state) => state.site);
  useEffect(() => {
    if (userId && !useSiteStore.getState().site) void restoreSelectedSite(userId);
    void refreshSiteList();
  }, [userId]);
  useEffect(() => {
    if (userId) void rememberSelectedSite(userId);
  }, [userId, site]);
}

/** Fetches the zone of the selected site; the charts then start at that site's today. */
function useSiteTimezone() {
  const siteId = useSiteStore((state) => state.site?.containerId);
  const zone = useSiteStore((state) => state.site?.timezone);
  const hasData = useSiteStore((state) => canLoadSiteData(state.site));
  const isValidated = useSiteStore((state) => state.siteListValidated);
  useEffect(() => {
    const { setSiteTimezone, resetFilters } = useSiteStore.getState();
    if (siteId && !isValidated) return undefined;
    if (!siteId || !hasData) {
      setSiteTimezone(null);
      return undefined;
    }
    let isCurrent = true;
    queryClient.fetchQuery({ queryKey: queryKeys.siteTimezone(siteId), queryFn: () => fetchSiteTimezone(siteId), staleTime: 0 }).then(
      (siteTimezone) => {
        if (!isCurrent) return;
        setSiteTimezone(siteTimezone);
        resetFilters(siteTimezone);
      },
      () => isCurrent && setSiteTimezone(null),
    );
    return () => {
      isCurrent = false;
    };
  }, [siteId, zone, hasData, isValidated]);
}

function useUnreadCounts() {
  const token = useAuthStore((state) => state.user.token);
  const userId = useAuthStore((state) => state.user.userId);
  useEffect(() => {
    resetUnread();
    void refreshUnread({ force: true });
  }, [token, userId]);
}

function usePreferenceHeaders() {
  const temperature = useAuthStore((state) => state.user.temperature);
  const currency = useAuthStore((state) => state.user.currency);
  useEffect(() => setUserPreferences({ temperature, currency }), [temperature, currency]);
}

/** What follows when the service no longer knows the token; runs once for a burst of refused calls. */
function useSignOutByService() {
  const path = usePathname();
  const currentPath = useRef(path);
  useEffect(() => {
    currentPath.current = path;
  }, [path]);
  useEffect(() => {
    setOnUnauthorized(async () => {
      await clearAuthTokenFromStorage();
      void setBadgeCount(0);
      setAuthToken(null);
      clearUserDataCaches();
      useAuthStore.getState().setUser({ email: '', username: null, token: null, userId: null });
      showToast(i18n.t('user.loggedOut'));
      if (currentPath.current !== LOGIN) router.replace(LOGIN);
    });
    return () => setOnUnauthorized(null);
  }, []);
}

/** Everything that keeps the session in step, for as long as the app runs. */
export function useSession() {
  useStoredSignIn();
  usePreferenceHeaders();
  useSelectedSite();
  useSiteTimezone();
  useUnreadCounts();
  useSignOutByService();
  useNotificationRouting();
}
