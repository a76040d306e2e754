import { readRecords } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { getContainerStatistics, type ContainerStatistic } from '@/services/api/site';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { getInitialSiteSelection, toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { fetchSiteList, queryKeys } from '@/stores/siteQueries';
import type { SiteRecord } from '@/stores/siteRecords';
import { joinPages, type Page } from './pages';
import { useLiveQuery } from './useLiveQuery';
import { usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
const REFRESH_MS = 30_000;
const IN_REVIEW = '5';

export const siteId = ({ containerId }: SiteRecord) => containerId;

async function readPage(status: string, pageNum: number, signal: AbortSignal): Promise<Page<SiteRecord>> {
  const page = await fetchSiteList({ status, pageNum, pageSize: PAGE_SIZE, force: pageNum === 1 }, signal);
  const { userId } = useAuthStore.getState().user;
  if (!signal.aborted) queryClient.setQueryData(queryKeys.siteList(userId, status, pageNum, PAGE_SIZE, 'page'), page);
  return page;
}

/** The service may leave the sites that the user has asked to join out of its list of all sites. */
async function readFirstPage(status: string, signal: AbortSignal): Promise<Page<SiteRecord>> {
  const asked = status === '' ? readPage(IN_REVIEW, 1, signal).catch(() => ({ items: [] })) : { items: [] };
  const page = await readPage(status, 1, signal);
  const items = page.items.length > 0 ? joinPages([page, { ...(await asked), hasMore: false }], siteId) : [];
  // The selected site's name and status follow the list.
  if (!signal.aborted) useSiteStore.getState().setSite(getInitialSiteSelection({ ...page, items }, status));
  return { items, hasMore: page.hasMore };
}

/** The sites of one status, of any with an empty one. */
export const useSiteList = (status: string) =>
  usePagedQuery({
    key: ['siteList', status],
    readPage: (pageNum, signal) => (pageNum === 1 ? readFirstPage(status, signal) : readPage(status, pageNum, signal)),
    idOf: siteId,
    everyMs: REFRESH_MS,
  });

/** How many sites there are of each status. */
export const useSiteStatistics = () =>
  useLiveQuery<ContainerStatistic[]>({
    key: ['siteStatistics'],
    read: async (signal) => readRecords(requireSuccess(await getContainerStatistics(signal))),
    everyMs: REFRESH_MS,
  });

/** Reads the selected site's own status anew, wherever it stands in the list. */
export async function renewSelectedSite() {
  const wanted = useSiteStore.getState().site?.containerId;
  for (let pageNum = 1, hasMore = true; wanted && hasMore; pageNum += 1) {
    const page = await fetchSiteList({ status: '', pageNum, pageSize: 100, force: true });
    const listed = page.items.find(({ containerId }) => containerId === String(wanted));
    if (listed && useSiteStore.getState().site?.containerId === wanted) useSiteStore.getState().setSite(toSelection(listed));
    hasMore = !listed && page.hasMore;
  }
}
