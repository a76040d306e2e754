import { SiteGate } from '@/page/siteGate/SiteGate';
import { HomeScreen } from './dashboard/HomeScreen';

/** The home tab: the selected site at a glance. */
export const HomeEntry = () => <SiteGate>{(site) => <HomeScreen key={site.containerId} site={site} />}</SiteGate>;
