/*
 * Matches part of a name or address regardless of case; a blank search returns the same array.
 */
import { toText } from '@/lib/text';
import type { SiteRecord } from '@/stores/siteRecords';

export function searchSites(sites: SiteRecord[], search: string): SiteRecord[] {
  const wanted = search.trim().toLowerCase();
  return wanted ? sites.filter(({ containerName, addr }) => [containerName, addr].some((text) => toText(text).toLowerCase().includes(wanted))) : sites;
}
