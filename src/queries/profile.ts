import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { quietly } from '@/services/networkNotice';
import { getApiBaseUrl } from '@/services/serverArea';
import { useAuthStore } from '@/stores/auth';
import { mergeAccountProfile, mergeRefreshedProfile, mergeUnits, type Merge } from '@/stores/profile';
import { restoreSession } from '@/stores/session';
import { readProfile } from './account';
import { askAnew } from './changes';
import { useRecovery } from './useRecovery';

async function refreshProfile(merge: Merge, isAwaited = () => true) {
  const asked = useAuthStore.getState().user;
  if (!asked.userId || !asked.token) return;
  const profile = await readProfile(asked.userId);
  const { user, setUser } = useAuthStore.getState();
  // What was saved meanwhile is newer than the answer.
  if (!isAwaited() || user !== asked) return;
  const present = mergeUnits(merge(user, asked.userId, profile, getApiBaseUrl()), profile);
  setUser(present);
  // The service answers in these units, whatever was asked.
  if (present.temperature !== user.temperature || present.currency !== user.currency) void askAnew([]);
}

/** The old profile stays when it can't be read; the network notice tells. */
function refreshWhileAwaited(merge: Merge) {
  let isAwaited = true;
  refreshProfile(merge, () => isAwaited).catch(() => {});
  return () => {
    isAwaited = false;
  };
}

/** Brings the user up to date whenever the screen comes into view. */
export const useProfileRefresh = () => useFocusEffect(useCallback(() => refreshWhileAwaited(mergeRefreshedProfile), []));

/** Brings the user up to date once, when the page opens: what was just edited there stays as it was confirmed. */
export const useAccountProfile = () => useEffect(() => refreshWhileAwaited(mergeAccountProfile), []);

/** The stored sign-in may be old: the account's present name, address and units apply, read once after a start. */
export function useStoredProfile() {
  const [isMissing, setMissing] = useState(false);
  const refresh = useCallback(() => {
    const read = refreshProfile(mergeRefreshedProfile);
    return read.then(
      () => setMissing(false),
      () => setMissing(true),
    );
  }, []);
  useEffect(() => void restoreSession().then(refresh), [refresh]);
  useRecovery(isMissing, () => void quietly(new AbortController().signal, refresh));
}
