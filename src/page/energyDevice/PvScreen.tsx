/*
 * Passes no tabs, so the page shows device information alone.
 */
import { EnergyDevicePage } from './EnergyDevicePage';

export const PvScreen = () => <EnergyDevicePage />;
