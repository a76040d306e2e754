/*
 * Keeps the list of one status filter up to date by polling its first page, and adds further pages
 * on request. The first page and the later ones are stored apart, so a refresh can replace the top
 * without losing what lies below. A refresh cancels a running request for a further page, and no
 * further page is started while a refresh runs. Loaded data carries its filter, which keeps rows
 * of one status from appearing under another.
 */
import { useIsFocused } from 'expo-router';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useAppStateAwarePolling } from '@/queries/polling';
import { readRecords } from '@/lib/read';
import { getContainerStatistics, type ContainerStatistic } from '@/services/api/site';
import { requireSuccess } from '@/services/answers';
import { queryClient } from '@/stores/queryClient';
import { getInitialSiteSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { fetchSiteList, queryKeys } from '@/stores/siteQueries';
import type { SiteListPage, SiteRecord } from '@/stores/siteRecords';
import { useUser } from '@/stores/useUser';
import { joinPages } from './siteRows';
import { IN_REVIEW, type StatusFilter } from './siteStatus';

const PAGE_SIZE = 20;
const REFRESH_MS = 30_000;

type UserId = string | number | null | undefined;
/**
 * pageNum is the last page loaded, so the next request asks for pageNum + 1.
 */
type Loaded = { filter: StatusFilter; firstPage: SiteRecord[]; furtherPages: SiteRecord[]; pageNum: number; hasMore: boolean };

/**
 * Gives a falsy value when there is nothing to drop. Callers then fall back to the same object,
 * and React sees no change. More pages must exist if a second one was loaded, hence hasMore is
 * true.
 */
const dropFurtherPages = (loaded: Loaded | null) => loaded && loaded.pageNum > 1 && { ...loaded, furtherPages: [], pageNum: 1, hasMore: true };

async function fetchPage(userId: UserId, status: string, pageNum: number, signal: AbortSignal): Promise<SiteListPage> {
  const page = await fetchSiteList({ status, pageNum, pageSize: PAGE_SIZE, force: pageNum === 1 }, signal);
  // An aborted request must not write its answer into the shared cache.
  if (!signal.aborted) queryClient.setQueryData(queryKeys.siteList(userId, status, pageNum, PAGE_SIZE, 'page'), page);
  return page;
}

/** The service may leave the sites that the user has asked to join out of its list of all sites. */
async function fetchFirstPage(userId: UserId, filter: StatusFilter, signal: AbortSignal): Promise<SiteListPage> {
  const applications =
    filter === ''
      ? fetchPage(userId, String(IN_REVIEW), 1, signal).then(
          ({ items }) => items,
          () => [],
        )
      : [];
  // The applications were requested before this wait, so both requests run side by side. Their
  // failure has already been turned into an empty list and cannot fail the page.
  const page = await fetchPage(userId, filter, 1, signal);
  return { ...page, items: page.items.length > 0 ? joinPages(page.items, await applications) : [] };
}

const fetchStatistics = async (signal: AbortSignal): Promise<ContainerStatistic[]> => {
  return readRecords(requireSuccess(await getContainerStatistics(signal)));
};

/** The sites of one status, page by page, kept fresh while the screen is in view. */
export function useSiteList(filter: StatusFilter) {
  const userId = useUser().user.userId;
  const isFocused = useIsFocused();
  const [list, setList] = useState<Loaded | null>(null);
  const [failedFilter, setFailedFilter] = useState<StatusFilter | null>(null);
  const [statistics, setStatistics] = useState<ContainerStatistic[]>([]);
  const [isPulled, setPulled] = useState(false);
  const [moreState, setMoreState] = useState<'idle' | 'loading' | 'failed'>('idle');
  const firstPageRun = useRef<AbortSignal | null>(null);
  const nextPageRun = useRef<AbortController | null>(null);

  // Right after a filter change the old list is still in the state; it is treated as not loaded.
  const loaded = list?.filter === filter ? list : null;
  const rows = useMemo(() => (loaded ? joinPages(loaded.firstPage, loaded.furtherPages) : []), [loaded]);

  async function refresh(signal: AbortSignal) {
    // A further page that was requested against the old list must not be appended after the
    // refresh.
    nextPageRun.current?.abort();
    firstPageRun.current = signal;
    const [page, counts] = await Promise.allSettled([fetchFirstPage(userId, filter, signal), fetchStatistics(signal)]);
    // A newer refresh may have stored its own signal meanwhile, and that one must stay.
    if (firstPageRun.current === signal) firstPageRun.current = null;
    if (signal.aborted) return;
    setStatistics(counts.status === 'fulfilled' ? counts.value : []);
    // A list already on screen stays there; the failed state shows only when this filter has no
    // list yet.
    if (page.status === 'rejected') {
      setFailedFilter(filter);
      return;
    }
    const { items, hasMore } = page.value;
    setFailedFilter(null);
    // With three pages loaded and more to come, only the first page is replaced. If the new first
    // page is also the last, the further pages are dropped.
    setList((before) =>
      // Somebody who has scrolled or searched far down keeps what is there.
      before?.filter === filter && before.pageNum > 1 && hasMore
        ? { ...before, firstPage: items }
        : { filter, firstPage: items, furtherPages: [], pageNum: 1, hasMore },
    );
    useSiteStore.getState().setSite(getInitialSiteSelection({ items, hasMore }, filter));
  }

  const refreshNow = useAppStateAwarePolling({ enabled: isFocused, intervalMs: REFRESH_MS, refresh, resetKey: `${userId ?? ''}:${filter}` });

  async function loadMore() {
    // The refs block a second call at once, before any state update has been rendered. An aborted
    // run keeps its place until it settles, so two runs never overlap.
    if (!loaded?.hasMore || !isFocused || firstPageRun.current || nextPageRun.current) return;
    const run = new AbortController();
    nextPageRun.current = run;
    setMoreState('loading');
    let outcome: 'idle' | 'failed' = 'idle';
    try {
      const { items, pageNum, hasMore } = await fetchPage(userId, filter, loaded.pageNum + 1, run.signal);
      if (!run.signal.aborted) {
        // The filter is compared again because the list may have been replaced during the wait.
        // Rows that occur on two pages are stored twice here and joined when rows is computed.
        setList((before) => (before?.filter === filter ? { ...before, furtherPages: [...before.furtherPages, ...items], pageNum, hasMore } : before));
      }
    } catch {
      // An aborted request is no failure, so no retry is offered for it.
      if (!run.signal.aborted) outcome = 'failed';
    }
    nextPageRun.current = null;
    setMoreState(outcome);
  }

  // The cleanup runs when focus or filter changes and on unmount, and cancels the page still on
  // its way.
  useEffect(
    () => () => {
      nextPageRun.current?.abort();
    },
    [isFocused, filter],
  );
  // Whoever comes back from another screen may have changed a site far down.
  useEffect(() => {
    if (!isFocused) setList((before) => dropFurtherPages(before) || before);
  }, [isFocused]);

  async function pull() {
    setPulled(true);
    // The further pages are dropped first, so that the refresh replaces the whole list and does
    // not keep old rows below a new first page.
    setList((before) => dropFurtherPages(before) || before);
    await refreshNow();
    setPulled(false);
  }

  return {
    rows,
    state: loaded ? ('ready' as const) : failedFilter === filter ? ('failed' as const) : ('loading' as const),
    statistics,
    hasMore: loaded?.hasMore ?? false,
    moreState,
    loadMore,
    isPulled,
    pull,
  };
}
