/*
 * Covers the rules by which counters become filters, an empty account is recognised, pages are
 * joined and sites are searched. The helpers build minimal sites and reduce a result to its ids,
 * so that one string shows both the selection and the order.
 */
import { describe, expect, it } from 'vitest';
import type { SiteRecord } from '@/stores/siteRecords';
import { joinPages } from '@/queries/pages';
import { searchSites } from './siteRows';
import { hasNoSites, toFilterStatus } from './siteStatus';

const site = (containerId: string, containerName = '', addr?: string): SiteRecord => ({ containerId, containerName, addr });
const idsOf = (sites: SiteRecord[]) => sites.map(({ containerId }) => containerId).join(' ');

describe('the counters of the site list', () => {
  // The name is checked before the status: Grand TOTAL gives the empty filter despite status 7.
  // The word all must be the whole name, so Small ones keeps its status 2.
  it.each([
    [{ status: 0, statusName: '全部' }, ''],
    [{ status: 7, statusName: 'Grand TOTAL' }, ''],
    [{ status: 2, statusName: ' All ' }, ''],
    [{ status: 2, statusName: 'Small ones' }, '2'],
    [{ status: '5', statusName: '待审核' }, '5'],
    [{ status: 7, statusName: 'Other' }, null],
    [{ status: 0, statusName: 'None' }, null],
    [{ statusName: 'Unknown' }, null],
  ])('%o filters by %o', (statistic, filter) => {
    expect(toFilterStatus(statistic)).toBe(filter);
  });

  // Only the counter with status 0 decides. A missing count becomes NaN, which is treated like
  // zero, while an empty list says nothing about the account.
  it.each([
    [
      'a total of none',
      [
        { status: 0, count: 0 },
        { status: 1, count: 0 },
      ],
      true,
    ],
    ['a total without a number', [{ status: 0 }], true],
    [
      'a total of some',
      [
        { status: 0, count: 3 },
        { status: 1, count: 0 },
      ],
      false,
    ],
    ['no counters', [], false],
  ])('tell from %s whether there are sites', (_name, statistics, expected) => {
    expect(hasNoSites(statistics)).toBe(expected);
  });
});

describe('the rows of the site list', () => {
  it('shows a site once, also when pages overlap; sites without an id all stay', () => {
    const pages = [
      [site('1'), site(''), site('2')],
      [site('2'), site(''), site('3')],
    ].map((items) => ({ items, hasMore: true }));
    // The double spaces come from the two empty ids: 1, empty, 2, empty, 3. The second site 2 is
    // gone.
    expect(idsOf(joinPages(pages, ({ containerId }) => containerId))).toBe('1  2  3');
  });

  it.each([
    ['  HARBOUR ', '1'],
    ['wharf', '1 2'],
    ['', '1 2 3'],
    ['nowhere', ''],
  ])('finds by "%s"', (search, expected) => {
    // Wharf occurs only in addresses, and the third site has no address, so a missing field is
    // covered as well.
    const sites = [site('1', 'Harbour House', '18 Wharf Road'), site('2', 'Boat', 'Old Wharf'), site('3', 'Berlin')];
    expect(idsOf(searchSites(sites, search))).toBe(expected);
  });
});
