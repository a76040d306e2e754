import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { getUserInfo } from '@/services/api/account';
import { getApiBaseUrl } from '@/services/serverArea';
import { useAuthStore } from '@/stores/auth';
import { mergeRefreshedProfile } from './profile';

/** Brings the profile up to date whenever the screen comes into view. */
export function useProfileRefresh() {
  const userId = useAuthStore((state) => state.user.userId);
  const token = useAuthStore((state) => state.user.token);
  useFocusEffect(
    useCallback(() => {
      if (!userId || !token) return undefined;
      let isFocused = true;
      getUserInfo(userId)
        .then(({ code, data }) => {
          if (!isFocused || code !== '200' || !data) return;
          useAuthStore.getState().setUser((current) => mergeRefreshedProfile(current, userId, data, getApiBaseUrl()));
        })
        // The network notice tells; the old profile stays.
        .catch(() => {});
      return () => {
        isFocused = false;
      };
    }, [userId, token]),
  );
}
