import type { ReactNode } from 'react';
import { useSiteStore, type SelectedSite } from '@/stores/site';
import { canLoadSiteData } from '@/stores/siteRecords';
import { EmptyHomePage } from './EmptyHomePage';

/** Every tab of a site passes here: the page of the selected site, or what is known of why there is none. */
export function SiteGate({ children }: { children: (site: SelectedSite) => ReactNode }) {
  const site = useSiteStore((state) => state.site);
  return site && canLoadSiteData(site) ? children(site) : <EmptyHomePage />;
}
