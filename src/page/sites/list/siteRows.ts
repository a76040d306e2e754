import { toText } from '@/lib/text';
import type { SiteRecord } from '@/stores/siteRecords';

/** One list of all pages: a site may have moved to the next page while that was loading. */
export function joinPages(...pages: SiteRecord[][]): SiteRecord[] {
  const known = new Set<string>();
  return pages.flat().filter(({ containerId }) => {
    if (containerId && known.has(containerId)) return false;
    known.add(containerId);
    return true;
  });
}

export function searchSites(sites: SiteRecord[], search: string): SiteRecord[] {
  const wanted = search.trim().toLowerCase();
  return wanted ? sites.filter(({ containerName, addr }) => [containerName, addr].some((text) => toText(text).toLowerCase().includes(wanted))) : sites;
}
