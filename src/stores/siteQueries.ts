/*
 * Asks the service for sites, families, time zones and unread counts and turns the answers into
 * plain values. Site pages also pass through a short-lived map of promises, besides the query
 * cache that uses `queryKeys`. The map's keys do not name the user, so it must be emptied along
 * with the query cache when the account changes, as `clearUserDataCaches` does.
 */
import { getUnReadCount, type UnreadCounts } from '@/services/api/messages';
import { searchFamilyInfos } from '@/services/api/family';
import { getContainerTimeZone, searchAppContainerList } from '@/services/api/site';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import type { ApiEnvelope, PagedData } from '@/services/request';
import { findRecords, normalizeFamilyList, normalizeSiteListPage, type FamilyRecord, type SiteListPage } from './siteRecords';

type Id = string | number | null | undefined;

/** The keys under which the query cache holds the session's server data. */
export const queryKeys = {
  // `mode` keeps different kinds of list apart: the first page of 20 for user 7 is `['sites', 7,
  // '', 'page', 1, 20]`.
  siteList: (userId: Id, status = '', pageNum?: number, pageSize?: number, mode = 'all') => [
    'sites',
    userId ?? '',
    status,
    mode,
    pageNum ?? '',
    pageSize ?? '',
  ],
  siteTimezone: (siteId: Id) => ['sites', 'timezone', siteId ?? ''],
  familyList: (userId: Id) => ['families', userId ?? ''],
  // `refreshTold` finds this key by its 'messages' part.
  unread: (userId: Id) => ['messages', 'unread', userId ?? ''],
};

const PAGE_KEPT_MS = 1500;

type SiteListOptions = { status?: string; pageNum?: number; pageSize?: number; force?: boolean };
type CachedPage = { page: Promise<SiteListPage>; isShared: boolean; finishedAt: number | null };

const pages = new Map<string, CachedPage>();

export const clearSiteListPageCache = () => pages.clear();

/** A refused call or a garbled answer must not look like an account without sites. */
function requireList<T>(answer: ApiEnvelope<PagedData<T> | T[]>) {
  // Records are proof enough; only an answer without them has to pass `requireSuccess`.
  if (!answer || !findRecords(answer)?.length) requireSuccess(answer);
  return answer;
}

/** Equal calls share one request and its page for a moment, unless they are forced or can be cancelled. */
export function fetchSiteList({ status, pageNum, pageSize, force = false }: SiteListOptions = {}, signal?: AbortSignal): Promise<SiteListPage> {
  const key = [status ?? '', pageNum ?? '', pageSize ?? ''].join('::');
  const known = pages.get(key);
  if (known && !signal && !force) {
    // A page finished at 10000 ms still serves a call at 11499, but not one at 11500. A request
    // under way is shared only if it has no signal, since its first caller could abort it for the
    // others.
    const isUsable = known.finishedAt === null ? known.isShared : Date.now() - known.finishedAt < PAGE_KEPT_MS;
    if (isUsable) return known.page;
  }

  const entry: CachedPage = {
    page: searchAppContainerList({ status, pageNum, pageSize }, signal).then((answer) => normalizeSiteListPage(requireList(answer), { pageNum, pageSize })),
    isShared: !signal,
    finishedAt: null,
  };
  pages.set(key, entry);
  const forget = () => {
    // A forced call may have put a newer entry under this key, and that one must stay.
    if (pages.get(key) === entry) pages.delete(key);
  };
  // Handles a rejection for this branch only: the caller still gets it through `entry.page`, and
  // the next call asks anew.
  entry.page.then(() => {
    if (signal?.aborted) forget();
    else entry.finishedAt = Date.now();
  }, forget);
  return entry.page;
}

export async function fetchFamilyList(memberId: string | number): Promise<FamilyRecord[]> {
  const answer = await searchFamilyInfos({ memberId });
  requireList(answer);
  return normalizeFamilyList(answer);
}

export async function fetchSiteTimezone(siteId: string): Promise<string | null> {
  const data = requireSuccess(await getContainerTimeZone(siteId));
  // The zone comes bare or under either spelling; empty text becomes null.
  return toText(typeof data === 'string' ? data : (data?.timezone ?? data?.timeZone)) || null;
}

export async function fetchUnreadCount(memberId: string | number): Promise<Partial<UnreadCounts>> {
  return requireSuccess(await getUnReadCount({ memberId })) || { unReadCount: 0, unReadAlarmCount: 0 };
}
