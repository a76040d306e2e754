import { expect, it } from 'vitest';
import { countPages, editPages, joinPages, type Page } from './pages';

type Entry = { id: number | ''; read?: boolean };
const idOf = ({ id }: Entry) => id;
const page = (...ids: Entry['id'][]): Page<Entry> => ({ items: ids.map((id) => ({ id })), hasMore: true });

it.each([
  ['an entry that new ones have pushed onto the next page once', [page(9, 8, 7), page(7, 6, 5)], [9, 8, 7, 6, 5]],
  ['all entries of one page, also those with equal ids or none', [page(9, 9, ''), page(9, '', 8)], [9, 9, '', '', 8]],
])('shows %s', (_, pages, expected) => {
  expect(joinPages(pages, idOf).map(idOf)).toEqual(expected);
});

it('tells how many pages one has come to', () => {
  const pages = [page(9, 8, 7), page(6, 5, 4), page(3)];
  expect([0, 3, 4, 7, 50].map((count) => countPages(pages, count))).toEqual([1, 1, 2, 3, 3]);
});

it('edits and removes entries in place', () => {
  const list = { pages: [page(9, 8), page(7)], pageParams: [1, 2] };
  const edited = editPages(list, (entry) => (entry.id === 8 ? null : { ...entry, read: true }));
  expect(edited.pages.map(({ items }) => items)).toEqual([[{ id: 9, read: true }], [{ id: 7, read: true }]]);
});
