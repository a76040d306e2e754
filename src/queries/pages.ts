import type { InfiniteData } from '@tanstack/react-query';

/** One page of a list that goes on. */
export type Page<T> = { items: T[]; hasMore: boolean };
export type Pages<T> = InfiniteData<Page<T>, number>;
type Id = string | number;
export type IdOf<T> = (item: T) => Id;

/** All entries in order. New ones push old ones onto the next page, where they are met again: once is enough. */
export function joinPages<T>(pages: Page<T>[], idOf: IdOf<T>): T[] {
  const known = new Set<Id>();
  return pages
    .flatMap(({ items }) => items)
    .filter((item) => {
      const id = idOf(item);
      return !known.has(id) && known.add(id);
    });
}

export const keepFirstPage = <T>({ pages, pageParams }: Pages<T>): Pages<T> => ({ pages: pages.slice(0, 1), pageParams: pageParams.slice(0, 1) });

/**
 * Puts a newly read first page above what is there. Known entries take their new state.
 * When nothing of it is known, others lie between: the list starts anew.
 */
export function putNewest<T>(list: Pages<T>, newest: Page<T>, idOf: IdOf<T>): Pages<T> {
  const first = list.pages[0];
  if (list.pages.length < 2 || !first) return { pages: [newest], pageParams: [1] };
  const older = joinPages(list.pages, idOf);
  const fresh = new Map(newest.items.map((item) => [idOf(item), item]));
  if (!older.some((item) => fresh.has(idOf(item)))) return { pages: [newest], pageParams: [1] };
  const added = newest.items.filter((item) => !older.some((known) => idOf(known) === idOf(item)));
  const pages = list.pages.map(({ items, hasMore }) => ({ items: items.map((item) => fresh.get(idOf(item)) ?? item), hasMore }));
  return { pages: [{ ...pages[0]!, items: [...added, ...pages[0]!.items] }, ...pages.slice(1)], pageParams: list.pageParams };
}

/** Changes entries in place; null takes one out. */
export function editPages<T>({ pages, pageParams }: Pages<T>, change: (item: T) => T | null): Pages<T> {
  const edit = (item: T) => {
    const changed = change(item);
    return changed === null ? [] : [changed];
  };
  return { pages: pages.map(({ items, hasMore }) => ({ items: items.flatMap(edit), hasMore })), pageParams };
}
