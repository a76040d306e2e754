import { expect, it } from 'vitest';
import { editPages, joinPages, putNewest, type Page, type Pages } from './pages';

type Entry = { id: number; read?: boolean };
const idOf = ({ id }: Entry) => id;
const page = (...ids: number[]): Page<Entry> => ({ items: ids.map((id) => ({ id })), hasMore: true });
const list = (...pages: Page<Entry>[]): Pages<Entry> => ({ pages, pageParams: pages.map((_, index) => index + 1) });
const idsOf = ({ pages }: Pages<Entry>) => joinPages(pages, idOf).map(idOf);

it.each([
  ['nothing new', page(9, 8, 7), [9, 8, 7, 6, 5, 4]],
  ['one new entry', page(10, 9, 8), [10, 9, 8, 7, 6, 5, 4]],
  ['one entry gone', page(9, 7, 6), [9, 7, 6, 5, 4]],
  ['a gap of unread entries', page(30, 29, 28), [30, 29, 28]],
  ['only one entry left', { ...page(8), hasMore: false }, [8]],
])('joins a newly read first page with %s', (_name, newest, expected) => {
  expect(idsOf(putNewest(list(page(9, 8, 7), page(6, 5, 4)), newest, idOf))).toEqual(expected);
});

it('loses nothing when new entries keep coming', () => {
  const grown = putNewest(list(page(9, 8, 7), page(6, 5, 4)), page(10, 9, 8), idOf);
  expect(idsOf(putNewest(putNewest(grown, page(10, 9, 8), idOf), page(11, 10, 9), idOf))).toEqual([11, 10, 9, 8, 7, 6, 5, 4]);
});

it('shows an entry once that new ones have pushed onto the next page', () => {
  expect(idsOf(list(page(9, 8, 7), page(7, 6, 5)))).toEqual([9, 8, 7, 6, 5]);
});

it('takes the new state of known entries, and edits and removes them', () => {
  const newest = { items: [{ id: 9, read: true }, { id: 8 }], hasMore: true };
  const merged = putNewest(list(page(9, 8), page(7)), newest, idOf);
  expect(merged.pages[0]!.items[0]).toEqual({ id: 9, read: true });
  expect(idsOf(editPages(merged, (entry) => (entry.id === 8 ? null : entry)))).toEqual([9, 7]);
});
