import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import type { ApiEnvelope, PagedData } from '@/services/request';
import type { FamilyInfo } from '@/services/api/family';
import type { ContainerRecord } from '@/services/api/site';

export const BEING_BUILT = 4;
export const IN_REVIEW = 5;

/** 1 online, 2 offline, 3 fault, 4 being prepared, 5 join application under review. */
export type SiteRecord = ContainerRecord & { containerId: string; containerName: string };

export type SiteListPage = { items: SiteRecord[]; total: number; pageNum: number; pageSize: number; pages: number; hasMore: boolean };

export type FamilyRecord = FamilyInfo & { containerId: string; containerName: string };

type PageRequest = { pageNum?: number; pageSize?: number };

/** The records of an answer, under whichever name the service gives them; undefined when it has none. */
export function findRecords<T>({ data }: ApiEnvelope<PagedData<T> | T[]>): T[] | undefined {
  return Array.isArray(data) ? data : [data?.list, data?.records, data?.rows].find(Array.isArray);
}

function normalizeSiteList(answer: ApiEnvelope<PagedData<ContainerRecord> | ContainerRecord[]>): SiteRecord[] {
  return (readRecords(findRecords(answer)) as ContainerRecord[]).map((entry) => ({
    ...entry,
    containerId: String(entry.containerId ?? entry.homeId ?? ''),
    containerName: toText(entry.containerName ?? entry.homeName ?? entry.familyName ?? entry.name),
  }));
}

const positive = (value: unknown, otherwise: number) => Number(value) || otherwise;

export function normalizeSiteListPage(answer: ApiEnvelope<PagedData<ContainerRecord> | ContainerRecord[]>, asked: PageRequest): SiteListPage {
  const items = normalizeSiteList(answer);
  const page = Array.isArray(answer.data) ? undefined : answer.data;
  const pageNum = positive(page?.pageNum ?? asked.pageNum, 1);
  const pageSize = positive(page?.pageSize ?? asked.pageSize ?? items.length, 1);
  const total = positive(page?.total, items.length);
  const pages = positive(page?.pages ?? Math.ceil(total / pageSize), 1);
  return { items, total, pageNum, pageSize, pages, hasMore: pageNum < pages };
}

export function normalizeFamilyList({ data }: ApiEnvelope<FamilyInfo[]>): FamilyRecord[] {
  return (readRecords(data) as FamilyInfo[]).map((entry) => ({
    ...entry,
    containerId: String(entry.containerId ?? ''),
    containerName: toText(entry.containerName ?? entry.familyName),
  }));
}

/** A site that is being prepared or under review has no data yet. */
export function canLoadSiteData(site: { status?: unknown } | null | undefined): boolean {
  return Boolean(site) && ![BEING_BUILT, IN_REVIEW].includes(Number(site!.status));
}

/** The site to select when nothing else decides: the first that has data, else the first. */
export function getDefaultSite(items: SiteRecord[]): SiteRecord | null {
  return items.find(canLoadSiteData) ?? items[0] ?? null;
}
