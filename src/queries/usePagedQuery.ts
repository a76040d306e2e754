import { focusManager, hashKey, infiniteQueryOptions, useInfiniteQuery, type QueryKey } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useAuthStore } from '@/stores/auth';
import { expectAnswer, readForCache } from '@/stores/queryClient';
import { isOutdated, ownKey, putAnswers } from './changes';
import { countPages, editPages, isPages, joinPages, type IdOf, type Page, type Pages } from './pages';
import { useAsking } from './useAsking';
import { usePull } from './useLiveQuery';
import { RECOVERY_MS } from './useRecovery';

const JUST_READ_MS = 1000;

type Options<T> = {
  /** What is listed, such as ['alarms', siteId, filter]: another key starts anew. */
  key: QueryKey;
  /** Pages count from 1. */
  readPage: (pageNum: number, signal: AbortSignal) => Promise<Page<T>>;
  idOf: IdOf<T>;
  /** Reads the list anew at this interval while it is in view. It is also read at each return to it. */
  everyMs?: number;
  enabled?: boolean;
};

export type PagedList<T> = ReturnType<typeof usePagedQuery<T>>;

/** Shows at once what an action has done to the entries of all lists whose keys begin so; null takes one out. */
export const editLists = <T>(queryKey: QueryKey, changeItem: (item: T) => T | null) =>
  // Other answers may stand under keys that begin like those of a list.
  putAnswers<unknown>(queryKey, (answer) => (isPages(answer) ? editPages(answer as Pages<T>, changeItem) : answer));

/** A list that goes on as one scrolls. What one has come to is read anew together, so every page is as true as the first. */
export function usePagedQuery<T>({ key, readPage, idOf, everyMs = 0, enabled = true }: Options<T>) {
  const isFocused = useIsFocused();
  const userId = useAuthStore((state) => state.user.userId);
  const queryKey = ownKey(key, userId);
  const hash = hashKey(queryKey);
  /** So many pages are read anew; all of them while nobody tells. The rest comes again on the way down. */
  const [reached, setReached] = useState<{ hash: string; pages: number; isOther: boolean }>();

  const list = infiniteQueryOptions({
    queryKey,
    queryFn: (context) => readForCache(context, (signal) => readPage(context.pageParam, signal)),
    initialPageParam: 1,
    getNextPageParam: (last: Page<T>, _all, pageNum) => (last.hasMore ? pageNum + 1 : undefined),
    // The hook takes this option as well; only its type leaves it out.
    // What one has come to in one list says nothing about the next.
    ...{ pages: reached?.hash === hash ? reached.pages : undefined },
  });
  const query = useInfiniteQuery({
    ...list,
    enabled,
    subscribed: isFocused,
    staleTime: JUST_READ_MS,
    refetchInterval: ({ state }) => (state.status === 'error' ? Math.min(everyMs || RECOVERY_MS, RECOVERY_MS) : everyMs || false),
  });
  // The cache forgets what nobody looks at for long. While the screen stays open below others, it keeps the list, and so one's place in it.
  useInfiniteQuery({ ...list, enabled: false, subscribed: !isFocused, notifyOnChangeProps: [] });
  const { hasNextPage, isFetching, isFetchingNextPage, isFetchNextPageError, isRefetchError, refetch } = query;

  // A further page that failed says nothing about those that are there. While the list is read again, this stays as it was.
  const [last, setLast] = useState({ hash, hasFailed: isRefetchError });
  if (last.hash !== hash || (!isFetching && last.hasFailed !== isRefetchError)) setLast({ hash, hasFailed: isRefetchError });

  // Who scrolls on while the list is read anew must not lose what they have come to.
  const isRereading = useRef(false);
  useEffect(() => {
    isRereading.current = isFetching && !isFetchingNextPage && query.data !== undefined;
  });
  useEffect(() => {
    if (reached?.isOther && isRereading.current) void refetch();
  }, [reached, refetch]);

  const isGone = query.isError && isOutdated(queryKey, query.dataUpdatedAt);
  const data = isGone ? undefined : query.data;
  const hasFailed = query.isError || query.errorUpdateCount > 0;
  const isOld = last.hasFailed && data !== undefined;
  const asking = useAsking({ queryKey, enabled, isReady: data !== undefined, hasFailed, error: query.error, refetch });

  function getMore() {
    if (isFetchingNextPage || (hasNextPage && isOld && asking.isAsked)) return 'loading';
    if (isFetchNextPageError || (hasNextPage && isOld)) return 'failed';
    return hasNextPage ? 'idle' : 'none';
  }

  // eslint-disable-next-line react-hooks/exhaustive-deps -- the id of an entry never depends on the render
  const items = useMemo(() => joinPages(data?.pages ?? [], idOf), [data]);
  return {
    items,
    total: data?.pages[0]?.total,
    ...asking,
    /** The list could not be read anew: what it says may be over. */
    isOld,
    /** Whether the service is being asked for anything of the list. */
    isReading: isFetching,
    /** Reads the list anew now, without waiting for the interval. */
    lookForNew: () => void (enabled && refetch()),
    pull: usePull(asking.refresh),
    /** Tells how many entries one has come to. */
    reach(count: number) {
      if (!data) return;
      const pages = countPages(data.pages, count);
      setReached((former) => {
        const isKnown = former?.hash === hash;
        const isOther = pages !== (isKnown ? former.pages : data.pages.length);
        return isKnown && !isOther ? former : { hash, pages, isOther };
      });
    },
    /** Asks for the next page; also again after it failed. False when it can't be asked for now. */
    loadMore: (): boolean => {
      // What the background has broken off waits for the return.
      const canAsk = hasNextPage && !isFetching && focusManager.isFocused();
      if (canAsk) {
        expectAnswer(queryKey);
        // A new page doesn't follow on old ones.
        void (isOld ? asking.refresh() : query.fetchNextPage({ cancelRefetch: false }));
      }
      return canAsk;
    },
    more: getMore(),
    /** Shows at once what an action has done to the entries; null takes one out. */
    edit: (changeItem: (item: T) => T | null) => editLists(queryKey, changeItem),
  };
}
