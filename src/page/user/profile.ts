import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect } from 'react';
import { resolveAvatarUrl } from '@/models/account/avatarUrl';
import { getUserInfo, type UserProfile } from '@/services/api/account';
import { requireSuccess } from '@/services/answers';
import { getApiBaseUrl } from '@/services/serverArea';
import { useAuthStore, type SessionUser } from '@/stores/auth';

type UserId = string | number;
type Merge = (current: SessionUser, askedFor: UserId, profile: UserProfile, baseUrl: string) => SessionUser;

const readAvatar = ({ avatar }: UserProfile, current: SessionUser, baseUrl: string) => (avatar?.trim() ? resolveAvatarUrl(avatar, baseUrl) : current.avatar);

/** What the user tab takes over of what the service tells, unless another user has signed in meanwhile. */
export const mergeRefreshedProfile: Merge = (current, askedFor, profile, baseUrl) => {
  if (current.userId !== askedFor) return current;
  return {
    ...current,
    username: profile.name ?? profile.username ?? current.username,
    name: profile.name ?? current.name,
    email: profile.email ?? current.email,
    phone: profile.phone ?? current.phone,
    avatar: readAvatar(profile, current, baseUrl),
    country: profile.country ?? current.country,
  };
};

/** The account page shows the name that the user signs in with, and needs what an edit sends back. */
export const mergeAccountProfile: Merge = (current, askedFor, profile, baseUrl) => {
  if (current.userId !== askedFor) return current;
  return {
    ...current,
    userId: profile.userId ?? current.userId,
    username: profile.username ?? profile.name ?? current.username,
    name: profile.name ?? current.name,
    email: profile.email ?? current.email,
    phone: profile.phone ?? current.phone,
    loginEnable: profile.loginEnable ?? current.loginEnable,
    avatar: readAvatar(profile, current, baseUrl),
  };
};

/** Yields a function that lets a late answer change nothing. */
function refreshProfile(userId: UserId | null | undefined, merge: Merge): (() => void) | undefined {
  const { token } = useAuthStore.getState().user;
  if (!userId || !token) return undefined;
  let isAwaited = true;
  getUserInfo(userId)
    .then((answer) => {
      const profile = requireSuccess(answer);
      if (isAwaited && profile) useAuthStore.getState().setUser((current) => merge(current, userId, profile, getApiBaseUrl()));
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
