/*
 * Joins the inverter's data and analysis tabs into one page, and passes the reported type name to
 * its title.
 */
import InverterAnalysisTab from './analysis/InverterAnalysisTab';
import DeviceDataTab from './data/DeviceDataTab';
import { EnergyDevicePage } from './EnergyDevicePage';

export const InverterScreen = () => (
  <EnergyDevicePage
    renderData={(onName) => <DeviceDataTab deviceType="inverter" onDeviceTypeNameChange={onName} />}
    renderAnalysis={() => <InverterAnalysisTab />}
  />
);
