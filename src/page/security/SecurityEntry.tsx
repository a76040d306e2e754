import { SiteGate } from '@/page/siteGate/SiteGate';
import { SecurityHomePage } from './SecurityHomePage';

/** The security tab of the selected site. */
export const SecurityEntry = () => <SiteGate>{(site) => <SecurityHomePage key={site.containerId} site={site} />}</SiteGate>;
