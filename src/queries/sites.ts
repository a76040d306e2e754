import { useQuery, type Query, type QueryKey } from '@tanstack/react-query';
import { readRecords } from '@/lib/read';
import { isDeliberate, requireDeletion, requireSuccess, ServiceRefusal } from '@/services/answers';
import { deleteContainer, getContainerStatistics, unbindEnergyDevice, type SiteStatistic } from '@/services/api/site';
import { useAuthStore } from '@/stores/auth';
import { queryClient, readForCache } from '@/stores/queryClient';
import { getInitialSiteSelection, isNewSite, moveOnFromSite, refreshSiteList, toSelection } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { fetchSiteList, fetchSiteTimezone, queryKeys } from '@/stores/siteQueries';
import { IN_REVIEW, type SiteRecord } from '@/stores/siteRecords';
import { outdateAnswer, ownKey } from './changes';
import { command } from './command';
import { clearSiteDevices, energyKey } from './energy';
import { runStatusKey } from './home';
import { joinPages, type Page } from './pages';
import { useLiveQuery, type Answer } from './useLiveQuery';
import { editLists, usePagedQuery } from './usePagedQuery';
import { RECOVERY_MS } from './useRecovery';

const PAGE_SIZE = 20;
const REFRESH_MS = 30_000;
/** A search may have gone through hundreds of sites, which are all read anew. */
const SEARCH_REFRESH_MS = 300_000;

const siteListKey = ['siteList'];
const siteStatisticsKey = ['siteStatistics'];
export const siteListKeys: readonly QueryKey[] = [siteListKey, siteStatisticsKey];

/** The lists that a command changes when it changes a site. The session's own is none of the cache's: it is read at once. */
export function changedSiteLists(): readonly QueryKey[] {
  void refreshSiteList('', { force: true, keep: true });
  return siteListKeys;
}

const siteId = ({ containerId }: SiteRecord) => containerId;

async function readPage(status: string, pageNum: number, signal: AbortSignal): Promise<Page<SiteRecord>> {
  const page = await fetchSiteList({ status, pageNum, pageSize: PAGE_SIZE, force: pageNum === 1 }, signal);
  const { userId } = useAuthStore.getState().user;
  if (!signal.aborted) queryClient.setQueryData(queryKeys.siteList(userId, status, pageNum, PAGE_SIZE, 'page'), page);
  return page;
}

/** The service may leave the sites that the user has asked to join out of its list of all sites. */
async function readFirstPage(status: string, signal: AbortSignal): Promise<Page<SiteRecord>> {
  const asked = status === '' ? readPage(String(IN_REVIEW), 1, signal).catch(() => ({ items: [] })) : { items: [] };
  const page = await readPage(status, 1, signal);
  const items = page.items.length > 0 ? joinPages([page, { ...(await asked), hasMore: false }], siteId) : [];
  // The selected site's name and status follow the list.
  if (!signal.aborted) useSiteStore.getState().setSite(getInitialSiteSelection({ ...page, items }, status));
  return { items, hasMore: page.hasMore };
}

/** The sites of one status, of any with an empty one. */
export const useSiteList = (status: string, isSearched: boolean) =>
  usePagedQuery({
    key: [...siteListKey, status],
    readPage: (pageNum, signal) => (pageNum === 1 ? readFirstPage(status, signal) : readPage(status, pageNum, signal)),
    idOf: siteId,
    everyMs: isSearched ? SEARCH_REFRESH_MS : REFRESH_MS,
  });

/** Changes a site in all lists at once; null takes it out. */
export const editSiteLists = (id: string, change: (site: SiteRecord) => SiteRecord | null) =>
  editLists<SiteRecord>(siteListKey, (site) => (siteId(site) === id ? change(site) : site));

/** How many sites there are of each status. */
export const useSiteStatistics = () =>
  useLiveQuery<SiteStatistic[]>({
    key: siteStatisticsKey,
    read: async (signal) => readRecords(requireSuccess(await getContainerStatistics(signal))),
    holds: 'record',
    everyMs: REFRESH_MS,
  });

/** Reads the selected site's own status anew, wherever it stands in the list; null when no page of it has the site. */
export async function renewSelectedSite(): Promise<SiteRecord | null> {
  const wanted = useSiteStore.getState().site?.containerId;
  for (let pageNum = 1, hasMore = true; wanted && hasMore; pageNum += 1) {
    const page = await fetchSiteList({ status: '', pageNum, pageSize: 100, force: true });
    const listed = page.items.find(({ containerId }) => containerId === String(wanted));
    if (listed && useSiteStore.getState().site?.containerId === wanted) useSiteStore.getState().setSite(toSelection(listed));
    if (listed) return listed;
    hasMore = page.hasMore;
  }
  return null;
}

/** What the list tells of the selected site when it stands beyond the first page. */
export const useFurtherSite = (id: string) =>
  useLiveQuery({
    key: ['furtherSite', id],
    async read() {
      const listed = await renewSelectedSite();
      if (!listed) throw new ServiceRefusal();
      return listed;
    },
    holds: 'record',
    everyVisit: true,
    enabled: id !== '',
  });

export const siteZoneOf = (id: string): Answer<string | null> => ({
  key: queryKeys.siteTimezone(id),
  read: () => fetchSiteTimezone(id),
  holds: 'record',
});

/** The time zone of a site; null until it is known. Works outside of the screens, too. */
export function useSiteZone(id: string, enabled: boolean): string | null {
  const userId = useAuthStore((state) => state.user.userId);
  const { key, read } = siteZoneOf(id);
  const { data } = useQuery({
    queryKey: ownKey(key, userId),
    queryFn: (context) => readForCache(context, read),
    enabled: enabled && id !== '',
    staleTime: 0,
    // Who returns to a site sees its own clock at once.
    gcTime: Infinity,
    refetchInterval: ({ state }) => (state.status === 'error' ? RECOVERY_MS : false),
  });
  return data ?? null;
}

/** The time zone of a site for who plans by its clock: by the phone's, which counts where the service knows none, a plan may be hours off. */
export function useSiteClock(siteId: string) {
  const asked = useLiveQuery({ ...siteZoneOf(siteId), enabled: siteId !== '' });
  const hasNone = asked.isOff || isDeliberate(asked.error);
  return { ...asked, zone: asked.data ?? null, state: hasNone ? ('ready' as const) : asked.state };
}

async function leaveLostSite() {
  const { site } = useSiteStore.getState();
  const isListed = await renewSelectedSite();
  if (isListed || !site || isNewSite(site.containerId) || site !== useSiteStore.getState().site) return;
  moveOnFromSite(site.containerId);
}

/** What was refused although the site is still the user's, with the time of its last good answer: until there is a newer one, nobody looks again. */
const explained = new WeakMap<Query, number>();

/** A site whose answers the service refuses to a screen may no longer be the user's: then the next one takes its place. */
export function followRefusals(): () => void {
  let look: Promise<void> | null = null;
  return queryClient.getQueryCache().subscribe((event) => {
    const { site } = useSiteStore.getState();
    const isRefused = event.type === 'updated' && event.action.type === 'error' && isDeliberate(event.action.error);
    if (!site || !isRefused || !event.query.isActive() || !event.query.queryKey.includes(site.containerId)) return;
    const { query } = event;
    const { dataUpdatedAt } = query.state;
    if (explained.get(query) === dataUpdatedAt) return;
    look ??= leaveLostSite().finally(() => (look = null));
    look.then(
      () => explained.set(query, dataUpdatedAt),
      () => {},
    );
  });
}

export const deleteSite = command({
  send: async (id: string) => requireDeletion(await deleteContainer(id)),
  shows(_result, id) {
    moveOnFromSite(id);
    editSiteLists(id, () => null);
  },
  changes: changedSiteLists,
});

/** Takes all energy devices away from a site. */
export const unbindSiteDevices = command({
  send: async (id: string) => requireDeletion(await unbindEnergyDevice(id)),
  // A plant that stays selected must not go on showing what its devices told.
  shows(_result, id) {
    outdateAnswer({ key: runStatusKey(id) });
    clearSiteDevices(id);
  },
  changes: (id) => [energyKey(id), ...changedSiteLists()],
});
