import InverterAnalysisTab from './analysis/InverterAnalysisTab';
import DeviceDataTab from './data/DeviceDataTab';
import { EnergyDevicePage } from './EnergyDevicePage';

export const InverterScreen = () => (
  <EnergyDevicePage
    renderData={(onName) => <DeviceDataTab deviceType="inverter" isActive onDeviceTypeNameChange={onName} />}
    renderAnalysis={() => <InverterAnalysisTab isActive />}
  />
);
