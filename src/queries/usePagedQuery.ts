import { useInfiniteQuery, type QueryKey } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { editPages, isPages, joinPages, keepFirstPage, putNewest, type IdOf, type Page, type Pages } from './pages';
import { useAppStateAwarePolling } from './polling';
import { ownKey, type LoadingState } from './useLiveQuery';
import { RECOVERY_MS } from './useRecovery';

const JUST_READ_MS = 1000;

type Options<T> = {
  /** What is listed, such as ['alarms', siteId, filter]: another key starts anew. */
  key: QueryKey;
  /** Pages count from 1. */
  readPage: (pageNum: number, signal: AbortSignal) => Promise<Page<T>>;
  idOf: IdOf<T>;
  /** Looks for new entries at this interval while the list is in view, and at each return to it. */
  everyMs?: number;
  enabled?: boolean;
};

export type PagedList<T> = ReturnType<typeof usePagedQuery<T>>;

/** Shows at once what an action has done to the entries of all lists whose keys begin so; null takes one out. */
export function editLists<T>(queryKey: QueryKey, changeItem: (item: T) => T | null) {
  const lists = queryClient.getQueryCache().findAll({ queryKey, predicate: ({ state }) => isPages(state.data) });
  for (const list of lists) {
    queryClient.setQueryData<Pages<T>>(list.queryKey, (pages) => pages && editPages(pages, changeItem));
    // The cache adds a page to those that it had when it asked: asked again, it keeps the change.
    if (list.state.fetchStatus !== 'idle') list.fetch(undefined, { cancelRefetch: true, meta: list.state.fetchMeta ?? undefined }).catch(() => {});
  }
}

/** A list that goes on as one scrolls. New entries come in on top, and nothing that is shown jumps. */
export function usePagedQuery<T>({ key, readPage, idOf, everyMs = 0, enabled = true }: Options<T>) {
  const isFocused = useIsFocused();
  const userId = useAuthStore((state) => state.user.userId);
  const queryKey = ownKey(key, userId);
  const [isPulled, setPulled] = useState(false);
  /** Edits change the list as well, but tell nothing new of the service. */
  const readAt = useRef(-Infinity);

  const query = useInfiniteQuery({
    queryKey,
    queryFn: async ({ pageParam, signal }) => {
      const page = await readPage(pageParam, signal);
      readAt.current = Date.now();
      return page;
    },
    initialPageParam: 1,
    getNextPageParam: (last: Page<T>, _all, pageNum) => (last.hasMore ? pageNum + 1 : undefined),
    enabled,
    subscribed: isFocused,
    // These would read every loaded page again, and so would choosing a list that was shown before.
    staleTime: Infinity,
    refetchOnWindowFocus: ({ state }) => state.data === undefined,
    refetchOnReconnect: ({ state }) => state.data === undefined,
    refetchOnMount: ({ state }) => state.data === undefined || state.isInvalidated,
    refetchInterval: ({ state }) => (state.status === 'error' && state.data === undefined ? RECOVERY_MS : false),
  });
  const { data, hasNextPage, isFetching, isFetchingNextPage, isFetchNextPageError } = query;

  const change = (edit: (list: Pages<T>) => Pages<T>) => queryClient.setQueryData<Pages<T>>(queryKey, (list) => list && edit(list));

  const poll = useAppStateAwarePolling({
    enabled: isFocused && everyMs > 0 && data !== undefined,
    intervalMs: everyMs,
    resetKey: JSON.stringify(queryKey),
    refresh: async (signal) => {
      // The list was read a moment ago when the screen has just opened.
      if (Date.now() - readAt.current < JUST_READ_MS) return;
      const getList = () => queryClient.getQueryData(queryKey);
      let [asked, newest] = [getList(), await readPage(1, signal)];
      // An answer from before an entry was read or deleted would bring its old state back.
      while (!signal.aborted && getList() !== asked) [asked, newest] = [getList(), await readPage(1, signal)];
      if (!signal.aborted) change((list) => putNewest(list, newest, idOf));
    },
  });

  const lookForNew = useCallback(() => {
    readAt.current = -Infinity;
    return poll();
  }, [poll]);

  async function refresh() {
    change(keepFirstPage);
    await query.refetch();
  }

  // eslint-disable-next-line react-hooks/exhaustive-deps -- the id of an entry never depends on the render
  const items = useMemo(() => joinPages(data?.pages ?? [], idOf), [data]);
  const state: LoadingState = data ? 'ready' : query.isError ? 'failed' : 'loading';
  return {
    items,
    total: data?.pages[0]?.total,
    state,
    error: query.error,
    refresh,
    /** Looks for new entries now, without waiting for the interval. */
    lookForNew,
    pull: {
      refreshing: isPulled,
      onRefresh: () => {
        setPulled(true);
        void refresh().finally(() => setPulled(false));
      },
    },
    /** Asks for the next page; also again after it failed. False when it can't be asked for now. */
    loadMore: (): boolean => {
      const canAsk = hasNextPage && !isFetching;
      if (canAsk) void query.fetchNextPage({ cancelRefetch: false });
      return canAsk;
    },
    more: isFetchingNextPage ? ('loading' as const) : isFetchNextPageError ? ('failed' as const) : hasNextPage ? ('idle' as const) : ('none' as const),
    /** Shows at once what an action has done to the entries; null takes one out. */
    edit: (changeItem: (item: T) => T | null) => editLists(queryKey, changeItem),
  };
}
