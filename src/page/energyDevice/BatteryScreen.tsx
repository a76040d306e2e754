/*
 * Joins the battery's data and analysis tabs into one page; the data tab reports the type name for
 * its title.
 */
import BatteryAnalysisTab from './analysis/BatteryAnalysisTab';
import DeviceDataTab from './data/DeviceDataTab';
import { EnergyDevicePage } from './EnergyDevicePage';

export const BatteryScreen = () => (
  <EnergyDevicePage
    renderData={(onName) => <DeviceDataTab deviceType="battery" onDeviceTypeNameChange={onName} />}
    renderAnalysis={() => <BatteryAnalysisTab />}
  />
);
