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

/** All entries in order. New ones push old ones onto the next page, where they are met again: once is enough. Those without an id all stay. */
export function joinPages<T>(pages: Page<T>[], idOf: IdOf<T>): T[] {
  const known = new Set<Id>();
  return pages
    .flatMap(({ items }) => items)
    .filter((item) => {
      const id = idOf(item);
      return id === '' || (!known.has(id) && known.add(id));
    });
}

export const keepFirstPage = <T>({ pages, pageParams }: Pages<T>): Pages<T> => ({ pages: pages.slice(0, 1), pageParams: pageParams.slice(0, 1) });

/**
 * A newly read first page takes the place of the old one; what it has pushed further down stays.
 * When nothing of it is known, others lie between: the list starts anew. So it does when nothing follows any more.
 */
export function putNewest<T>(list: Pages<T>, newest: Page<T>, idOf: IdOf<T>): Pages<T> {
  const [first, ...further] = list.pages;
  const isListed = (items: T[]) => {
    const ids = new Set(items.map(idOf));
    return (item: T) => ids.has(idOf(item));
  };
  const isOld = isListed(joinPages(list.pages, idOf));
  if (!first || further.length === 0 || !newest.hasMore || !newest.items.some(isOld)) return { pages: [newest], pageParams: [1] };
  const size = newest.items.length;
  const added = newest.items.filter((item) => !isOld(item)).length;
  const isFresh = isListed(newest.items);
  const pushedDown = first.items.slice(size - added).filter((item) => !isFresh(item));
  return { pages: [{ ...newest, items: [...newest.items, ...pushedDown] }, ...further], pageParams: list.pageParams };
}

/** Changes entries in place; null takes one out. */
export function editPages<T>({ pages, pageParams }: Pages<T>, change: (item: T) => T | null): Pages<T> {
  const edit = (item: T) => {
    const changed = change(item);
    return changed === null ? [] : [changed];
  };
  return { pages: pages.map((page) => ({ ...page, items: page.items.flatMap(edit) })), pageParams };
}
