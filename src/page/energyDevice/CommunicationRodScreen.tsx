/*
 * Fills the shared page with a data tab and leaves out the analysis.
 */
import DeviceDataTab from './data/DeviceDataTab';
import { EnergyDevicePage } from './EnergyDevicePage';

export const CommunicationRodScreen = () => (
  <EnergyDevicePage renderData={(onName) => <DeviceDataTab deviceType="communicationRod" onDeviceTypeNameChange={onName} />} />
);
