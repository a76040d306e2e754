import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect } from 'react';
import { getUserInfo } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';
import { getApiBaseUrl } from '@/services/serverArea';
import { useAuthStore } from '@/stores/auth';
import { mergeAccountProfile, mergeRefreshedProfile, type Merge, type UserId } from './profile';

/** Yields a function that lets a late answer change nothing. */
function refreshProfile(userId: UserId | null | undefined, merge: Merge): (() => void) | undefined {
  const asked = useAuthStore.getState().user;
  if (!userId || !asked.token) return undefined;
  let isAwaited = true;
  getUserInfo(userId)
    .then((answer) => {
      const profile = requireSuccess(answer);
      // What was saved meanwhile is newer than the answer, and the next save would send the old profile back.
      const isChanged = useAuthStore.getState().user !== asked;
      if (isAwaited && profile && !isChanged) useAuthStore.getState().setUser((current) => merge(current, userId, profile, getApiBaseUrl()));
    })
    // The network notice tells; the old profile stays.
    .catch(() => {});
  return () => {
    isAwaited = false;
  };
}

/** Brings the profile up to date whenever the screen comes into view. */
export function useProfileRefresh() {
  const userId = useAuthStore((state) => state.user.userId);
  useFocusEffect(useCallback(() => refreshProfile(userId, mergeRefreshedProfile), [userId]));
}

/** Brings it up to date once, when the page opens: what was just edited there stays as it was confirmed. */
export function useAccountProfile() {
  const userId = useAuthStore((state) => state.user.userId);
  useEffect(() => refreshProfile(userId, mergeAccountProfile), [userId]);
}
