import { hashKey, useQuery, type QueryKey } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useRef, useState } from 'react';
import { useAuthStore } from '@/stores/auth';
import { RECOVERY_MS } from './useRecovery';

type Options<T> = {
  /** What is asked, such as ['siteDevices', siteId]: another key starts without an answer. No secrets: the cache outlives the page. */
  key: QueryKey;
  /** Asks the service and judges the answer: throws what is none. */
  read: (signal: AbortSignal) => Promise<T>;
  /** What is known before the first answer. */
  initial?: () => T | undefined;
  /** Asks again at this interval, and at each return to the screen or the app. */
  everyMs?: number;
  /** Whether something in the answer still goes on, such as the run of a scene: then it is asked again soon. */
  goesOn?: (data: T) => boolean;
  /** Asks anew at each return to the screen, however short the absence. */
  everyVisit?: boolean;
  /** False for a page or tab that begins without an answer each time it opens. */
  remembers?: boolean;
  /** Keeps its interval while the app is in the background. */
  inBackground?: boolean;
  /** False while something is missing that the question needs. */
  enabled?: boolean;
};

const FOLLOW_MS = 3000;
/** What has said the same for so long has got stuck, such as a run whose device is gone: it is left to the usual pace. */
const FOLLOW_LIMIT_MS = 180_000;

export type LoadingState = 'loading' | 'failed' | 'ready';

/** Belongs to the signed-in account, so that no answer is shown to the next one. Prefixes of `key` still find it. */
export const ownKey = (key: QueryKey, userId: unknown): QueryKey => [...key, { account: userId ?? null }];

/** Makes a key the page's own: it begins without an answer, and has it still when the page above it closes. */
export const useVisit = () => useState(() => Date.now())[0];

/** For a page that can be pulled down and asks several questions. */
export function usePull(refresh: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const onRefresh = () => {
    if (refreshing) return;
    setRefreshing(true);
    void refresh().finally(() => setRefreshing(false));
  };
  return { refreshing, onRefresh };
}

/**
 * What the service knows, kept fresh while the screen is in view and the app in the foreground.
 * The last good answer stays after a failed refresh. A question that never had one is asked again until it has.
 */
export function useLiveQuery<T>({
  key,
  read,
  initial,
  everyMs,
  goesOn = () => false,
  everyVisit = Boolean(everyMs),
  remembers = true,
  inBackground = false,
  enabled = true,
}: Options<T>) {
  const isFocused = useIsFocused();
  const userId = useAuthStore((state) => state.user.userId);
  const queryKey = ownKey(key, userId);

  const told = useRef<{ data?: T; since: number }>({ since: 0 });

  const query = useQuery<T>({
    queryKey,
    queryFn: ({ signal }) => read(signal),
    enabled,
    ...(initial && { initialData: initial }),
    subscribed: isFocused,
    refetchInterval({ state }) {
      if (told.current.data !== state.data) told.current = { data: state.data, since: state.dataUpdatedAt };
      const isFollowed = state.data !== undefined && goesOn(state.data) && state.dataUpdatedAt - told.current.since < FOLLOW_LIMIT_MS;
      const pace = isFollowed ? FOLLOW_MS : everyMs;
      return state.status === 'error' ? Math.min(pace ?? RECOVERY_MS, RECOVERY_MS) : (pace ?? false);
    },
    refetchIntervalInBackground: inBackground,
    ...(!remembers && { gcTime: 0, staleTime: 0 }),
    refetchOnMount: everyVisit ? 'always' : true,
    refetchOnWindowFocus: everyVisit ? 'always' : true,
    // Long out of view the cache forgets; the screen still shows what it had, until the new answer is there.
    placeholderData: (last, lastQuery) => (remembers && lastQuery?.queryHash === hashKey(queryKey) ? last : undefined),
  });
  const { data, refetch } = query;

  const [isAsked, setAsked] = useState(false);
  const refresh = async () => {
    setAsked(true);
    await refetch();
    setAsked(false);
  };
  // What asks again by itself doesn't take the failure away meanwhile; who presses for it sees that something happens.
  const hasFailed = query.errorUpdateCount > 0 && !isAsked;
  const state: LoadingState = data !== undefined ? 'ready' : hasFailed ? 'failed' : 'loading';
  // The cache forgets why as soon as it asks again.
  const [failure, setFailure] = useState(query.error);
  if (query.error && query.error !== failure) setFailure(query.error);
  const error = query.error ?? (state === 'failed' ? failure : null);
  return {
    data,
    state,
    /** Why the last read failed, also while an older answer is shown. */
    error,
    refresh,
    /** When the last good answer came; 0 before the first. */
    readAt: query.dataUpdatedAt,
    /** When the last answer or failure came; 0 before the first. */
    askedAt: Math.max(query.dataUpdatedAt, query.errorUpdatedAt),
    /** For a page that can be pulled down. */
    pull: usePull(refresh),
  };
}
