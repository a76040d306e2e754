import { SiteGate } from '@/page/siteGate/SiteGate';
import { DevicesNewScreen } from './DevicesNewScreen';

/** The energy tab of the selected site. */
export const DevicesEntry = () => <SiteGate>{(site) => <DevicesNewScreen site={site} />}</SiteGate>;
