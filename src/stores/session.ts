import i18n from '@/i18n';
import { forgetCameraCovers } from '@/models/cameras/covers';
import { deleteAppFiles } from '@/platform/appFiles';
import { setBadgeCount } from '@/platform/push';
import { forgetHostedPages } from '@/platform/webView/pageStorage';
import { clearAuthTokenFromStorage, initAuthFromStorage, saveUserInfoToStorage } from '@/services/authStorage';
import type { UnreadCounts } from '@/services/api/messages';
import { setAuthToken, setOnUnauthorized } from '@/services/request';
import { ensureAuthTypeReady, keepApiBaseUrl } from '@/services/serverArea';
import { useAuthStore } from './auth';
import { useMessageStore } from './messages';
import { queryClient, readForCache } from './queryClient';
import { loadPersistedSelectedSite, persistSelectedSite } from './selectedSiteStorage';
import { useSiteStore, type SelectedSite } from './site';
import { clearSiteListPageCache, fetchFamilyList, fetchSiteList, fetchUnreadCount, queryKeys } from './siteQueries';
import { canLoadSiteData, getDefaultSite, IN_REVIEW, type FamilyRecord, type SiteListPage, type SiteRecord } from './siteRecords';
import { showToast } from './toast';
import { getMessageBadgeCount, getUnreadAccountIdentity, isUnreadRequestCurrent, normalizeUnreadCount } from './unread';

const FIRST_PAGE = { pageNum: 1, pageSize: 20 };

type Refresh = {
  force?: boolean;
  /** For a look in passing: when it fails, what is known stays. */
  keep?: boolean;
};

let siteListLoads = 0;
/** Ends when the user's stored choice of a site has been read. */
let storedSelection: Promise<void> = Promise.resolve();

const getUserId = () => useAuthStore.getState().user.userId;

/** Reads the choice that the user made in an earlier run. */
export function restoreSelectedSite(userId: string | number): Promise<void> {
  storedSelection = loadPersistedSelectedSite(userId).then((site) => {
    if (site && getUserId() === userId) useSiteStore.getState().setSite(site);
  });
  return storedSelection;
}

/** Stores the present choice, but never before the earlier one has been read. */
export async function rememberSelectedSite(userId: string | number) {
  await storedSelection;
  if (getUserId() === userId) await persistSelectedSite(userId, useSiteStore.getState().site);
}

async function loadFirstPage(userId: string | number, status: string, force: boolean): Promise<SiteListPage> {
  const queryKey = queryKeys.siteList(userId, status, FIRST_PAGE.pageNum, FIRST_PAGE.pageSize, 'page');
  if (!force) return queryClient.fetchQuery({ queryKey, queryFn: (context) => readForCache(context, () => fetchSiteList({ status, ...FIRST_PAGE })) });
  await queryClient.cancelQueries({ queryKey });
  const page = await fetchSiteList({ status, ...FIRST_PAGE, force });
  queryClient.setQueryData(queryKey, page);
  return page;
}

export function toSelection({ containerId, containerName, status }: SiteRecord): SelectedSite {
  return { containerId, containerName, status: status ?? null };
}

/** The site that was made last, until a list has it: the service may not know it everywhere yet. */
let newSiteId = '';
export const noteNewSite = (id: string) => void (newSiteId = id);
export const isNewSite = (id: string) => id !== '' && id === newSiteId;

/** Keeps the selected site in step with a page of the list; an unfinished or filtered list never takes it away. */
export function getInitialSiteSelection({ items, hasMore }: Pick<SiteListPage, 'items' | 'hasMore'>, status: string): SelectedSite | null {
  const { site } = useSiteStore.getState();
  const listed = site && items.find(({ containerId }) => containerId === String(site.containerId));
  const otherwise = getDefaultSite(items);
  if (listed) {
    if (isNewSite(listed.containerId)) noteNewSite('');
    // Nobody chooses a site that they have only asked to join: it stands in until there is one to show.
    if (Number(listed.status) === IN_REVIEW && otherwise && canLoadSiteData(otherwise)) return toSelection(otherwise);
    const isSame = site.containerName === listed.containerName && site.status === (listed.status ?? null);
    return isSame ? site : toSelection(listed);
  }
  if (site && (status !== '' || hasMore || isNewSite(site.containerId))) return site;
  return otherwise && toSelection(otherwise);
}

/** Loads the first page of sites and checks the selection against it. Only the newest load changes anything. */
export async function refreshSiteList(status = '', { force = false, keep = false }: Refresh = {}): Promise<SiteRecord[]> {
  const number = ++siteListLoads;
  const isNewest = () => number === siteListLoads;
  const userId = getUserId();
  if (!userId) {
    useSiteStore.setState({ siteList: [], allSiteList: [], siteListValidated: false });
    return [];
  }
  const listed = (siteList: SiteRecord[]) => (status === '' ? { siteList, allSiteList: siteList } : { siteList });
  try {
    const page = await loadFirstPage(userId, status, force);
    if (!isNewest()) return page.items;
    useSiteStore.setState({ ...listed(page.items), siteListLoadFailed: false });
    if (!useSiteStore.getState().site) {
      await storedSelection;
      if (!isNewest()) return page.items;
    }
    useSiteStore.setState({ site: getInitialSiteSelection(page, status), siteListValidated: true });
    // Also for a session from before the area was kept at sign-in.
    if (page.items.length > 0) void keepApiBaseUrl();
    return page.items;
  } catch {
    const isKept = keep && useSiteStore.getState().siteListValidated;
    if (isNewest() && !isKept) useSiteStore.setState({ ...listed([]), siteListLoadFailed: true });
    return [];
  }
}

/** A site was deleted or left: the next one takes its place at once, however many pages the list has. */
export function moveOnFromSite(siteId: string) {
  const { site, siteList, allSiteList } = useSiteStore.getState();
  const withoutIt = (sites: SiteRecord[]) => sites.filter(({ containerId }) => containerId !== siteId);
  const others = withoutIt(allSiteList);
  const next = getDefaultSite(others);
  useSiteStore.setState({
    siteList: withoutIt(siteList),
    allSiteList: others,
    ...(site?.containerId === siteId && { site: next && toSelection(next) }),
  });
}

export async function refreshFamilyList({ force = false }: Refresh = {}): Promise<FamilyRecord[]> {
  const userId = getUserId();
  const families = userId
    ? await queryClient
        .fetchQuery({ queryKey: queryKeys.familyList(userId), queryFn: () => fetchFamilyList(userId), ...(force && { staleTime: 0 }) })
        .catch(() => [])
    : [];
  if (getUserId() === userId) useSiteStore.getState().setFamilyList(families);
  return families;
}

function showUnread(counts: Partial<UnreadCounts>) {
  const count = normalizeUnreadCount(counts.unReadCount);
  useMessageStore.getState().setUnreadCounts(count, normalizeUnreadCount(counts.unReadAlarmCount), counts);
  void setBadgeCount(getMessageBadgeCount(count));
}

function getUnreadIdentity(): string {
  const { token, userId } = useAuthStore.getState().user;
  return getUnreadAccountIdentity(token, userId);
}

export const resetUnread = () => showUnread({});

/**
 * Always asks the service; answers for an account that has left are dropped.
 * `force` is for after something was read: an answer under way may not know of it yet.
 */
export async function refreshUnread({ force = false, keep = false }: Refresh = {}) {
  const userId = getUserId();
  const identity = getUnreadIdentity();
  if (!userId || !identity) return undefined;
  const isCurrent = () => isUnreadRequestCurrent(identity, getUnreadIdentity());
  const queryKey = queryKeys.unread(userId);
  // Whoever waits for the older answer gets the new one.
  if (force) void queryClient.cancelQueries({ queryKey }, { silent: true });
  try {
    const counts = await queryClient.fetchQuery({ queryKey, queryFn: (context) => readForCache(context, () => fetchUnreadCount(userId)), staleTime: 0 });
    if (!isCurrent()) return undefined;
    showUnread(counts);
    return counts;
  } catch {
    if (isCurrent() && !keep) {
      resetUnread();
      useMessageStore.setState({ hasFailed: true });
    }
    return undefined;
  }
}

/** Whatever shows alarms or messages follows the one that a notification has just told. */
export const refreshTold = () =>
  queryClient.invalidateQueries({ predicate: ({ queryKey }) => ['security', 'alarms', 'alarm', 'messages'].some((name) => queryKey.includes(name)) });
// What the phone keeps of the user follows every change, such as another name or unit: the next start begins with it.
useAuthStore.subscribe(({ user }, before) => {
  const { timezone: _zone, ...stored } = user;
  if (user.token && user.token === before.user.token && user !== before.user) void saveUserInfoToStorage(stored);
});

let start: Promise<void> | null = null;

/** What follows when the service no longer knows the token; runs once for a burst of refused calls. */
async function endSessionByService() {
  // A refused attempt to sign in ends nobody's session.
  if (!useAuthStore.getState().user.token) return;
  await endSession();
  showToast(i18n.t('user.loggedOut'));
}

async function readStoredSession() {
  setOnUnauthorized(endSessionByService);
  const [{ token, user }] = await Promise.all([initAuthFromStorage(), ensureAuthTypeReady()]);
  // Without the user's id nothing of theirs could be read: then they sign in once more.
  if (token && user?.userId) {
    useAuthStore.getState().setUser((current) => ({ ...current, ...user, token }));
    await restoreSelectedSite(user.userId);
  } else setAuthToken(null);
  useAuthStore.getState().setAuthInitialized(true);
}

/** Reads the stored sign-in and the user's site, once for each run; both are set before anything may look at them. */
export function restoreSession(): Promise<void> {
  start ??= readStoredSession();
  return start;
}

/** Ends the session on this phone, whoever wants it ended. The kind of account, the area and remembered logins stay. */
export async function endSession(): Promise<void> {
  void setBadgeCount(0);
  setAuthToken(null);
  const isForgotten = clearAuthTokenFromStorage();
  clearUserDataCaches();
  useAuthStore.getState().setUser({ email: '', username: null, token: null, userId: null });
  await isForgotten;
}

/** Forgets everything cached that belongs to the signed-in user. The caller changes the user afterwards. */
export function clearUserDataCaches() {
  const userId = getUserId();
  siteListLoads += 1;
  clearSiteListPageCache();
  queryClient.clear();
  useSiteStore.getState().reset();
  useMessageStore.getState().reset();
  // Pictures and clips show the inside of homes.
  forgetCameraCovers();
  void deleteAppFiles();
  // The next user must not come into this one's conversation with the assistant.
  forgetHostedPages();
  if (userId) void persistSelectedSite(userId, null);
}
