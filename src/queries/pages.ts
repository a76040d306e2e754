import type { InfiniteData } from '@tanstack/react-query';
import { isRecord, readRecords } from '@/lib/read';

/** One page of a list that goes on. */
export type Page<T> = {
  items: T[];
  hasMore: boolean;
  /** Of all pages together, where the service tells it. */
  total?: number;
};
export type Pages<T> = InfiniteData<Page<T>, number>;
type Id = string | number;
export type IdOf<T> = (item: T) => Id;

/** Other answers may stand under keys that begin like those of a list. */
export const isPages = (data: unknown): boolean => isRecord(data) && Array.isArray(data.pages) && Array.isArray(data.pageParams);

/** A page of a list whose end the service doesn't tell: a full one is followed by another. What can't be read counts as well. */
export const toPage = <T>(list: unknown, size: number): Page<T> => ({ items: readRecords(list) as T[], hasMore: Array.isArray(list) && list.length >= size });

/** All entries in order. New ones push old ones onto the next page, where they are met again: once is enough. Equal ones of one page all stay. */
export function joinPages<T>(pages: Page<T>[], idOf: IdOf<T>): T[] {
  const known = new Set<Id>();
  return pages.flatMap(({ items }) => {
    const fresh = items.filter((item) => !known.has(idOf(item)));
    for (const id of fresh.map(idOf)) if (id !== '') known.add(id);
    return fresh;
  });
}

/** How many pages hold the first `count` entries. */
export function countPages<T>(pages: Page<T>[], count: number): number {
  let seen = 0;
  const last = pages.findIndex(({ items }) => (seen += items.length) >= count);
  return last < 0 ? pages.length : last + 1;
}

/** Changes entries in place; null takes one out. */
export function editPages<T>({ pages, pageParams }: Pages<T>, change: (item: T) => T | null): Pages<T> {
  const edit = (item: T) => {
    const changed = change(item);
    return changed === null ? [] : [changed];
  };
  return { pages: pages.map((page) => ({ ...page, items: page.items.flatMap(edit) })), pageParams };
}
