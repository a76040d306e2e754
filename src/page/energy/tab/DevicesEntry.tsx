import { EmptyHomePage } from '@/page/siteGate/EmptyHomePage';
import { HomeGateSkeleton } from '@/page/siteGate/HomeSkeleton';
import { useSiteListReady } from '@/page/siteGate/useSiteListReady';
import { canLoadSiteData } from '@/stores/siteRecords';
import { useUser } from '@/stores/useUser';
import { DevicesNewScreen } from './DevicesNewScreen';

/** The energy tab of the selected site, or the way to one. */
export function DevicesEntry() {
  const { site } = useUser();
  const isReady = useSiteListReady();
  if (site && canLoadSiteData(site)) return <DevicesNewScreen site={site} />;
  return isReady ? <EmptyHomePage /> : <HomeGateSkeleton />;
}
