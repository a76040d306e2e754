import { useSiteStore } from '@/stores/site';
import { canLoadSiteData } from '@/stores/siteRecords';
import { HomeScreen } from './dashboard/HomeScreen';
import { EmptyHomePage } from '@/page/siteGate/EmptyHomePage';
import { HomeGateSkeleton } from '@/page/siteGate/HomeSkeleton';
import { useSiteListReady } from '@/page/siteGate/useSiteListReady';

/** The home tab: the selected site, or the way to one. */
export function HomeEntry() {
  const site = useSiteStore((state) => state.site);
  const isReady = useSiteListReady();

  // A site that was chosen before is worth showing while the list still loads.
  if (site && canLoadSiteData(site)) return <HomeScreen key={site.containerId} site={site} />;
  return isReady ? <EmptyHomePage /> : <HomeGateSkeleton />;
}
