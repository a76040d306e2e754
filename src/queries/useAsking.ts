import type { QueryKey } from '@tanstack/react-query';
import { useState } from 'react';
import { useAuthStore } from '@/stores/auth';
import { expectAnswer } from '@/stores/queryClient';
import { useSiteStore } from '@/stores/site';
import type { LoadingState } from './asked';

type Question = {
  queryKey: QueryKey;
  enabled: boolean;
  /** There is an answer to show. */
  isReady: boolean;
  hasFailed: boolean;
  error: Error | null;
  refetch: () => Promise<{ error: Error | null }>;
};

/** A page that a link opens may be there before the user's site is known. */
export function useIsSiteAwaited() {
  const isSignedIn = useAuthStore(({ user }) => Boolean(user.userId));
  const isSettled = useSiteStore(({ site, siteListValidated, siteListLoadFailed }) => site !== null || siteListValidated || siteListLoadFailed);
  return isSignedIn && !isSettled;
}

/** How a question stands, and how the user asks it again. */
export function useAsking({ queryKey, enabled, isReady, hasFailed, error, refetch }: Question) {
  const [isAsked, setAsked] = useState(false);
  const isSiteAwaited = useIsSiteAwaited();
  // What asks again by itself doesn't take the failure away meanwhile; who presses for it sees that something happens.
  const state: LoadingState = isReady ? 'ready' : hasFailed && !isAsked ? 'failed' : 'loading';
  // The cache forgets a first failure as soon as it asks again.
  const [failure, setFailure] = useState(error);
  if (error && error !== failure) setFailure(error);
  return {
    state,
    /** The user has asked again and waits for the answer. */
    isAsked,
    /** Why the last read failed, also while an older answer is shown. */
    error: error ?? (state === 'failed' ? failure : null),
    /** True while something is missing that the question needs. */
    isOff: !enabled && !isSiteAwaited,
    /** Asks again for the user; yields why that failed. */
    async refresh() {
      // The cache would ask all the same, with what is missing left out.
      if (!enabled) return null;
      setAsked(true);
      expectAnswer(queryKey);
      const outcome = await refetch();
      setAsked(false);
      return outcome.error;
    },
  };
}
