import { SiteGate } from '@/page/siteGate/SiteGate';
import { EnergyScreen } from './EnergyScreen';

/** The energy tab of the selected site. */
export const EnergyEntry = () => <SiteGate>{(site) => <EnergyScreen site={site} />}</SiteGate>;
