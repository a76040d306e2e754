import { SiteGate } from '@/page/siteGate/SiteGate';
import { SmartHomePage } from './SmartHomePage';

/** The smart-home tab: the selected site, room by room. */
export const SmartHomeEntry = () => <SiteGate>{(site) => <SmartHomePage key={site.containerId} site={site} />}</SiteGate>;
