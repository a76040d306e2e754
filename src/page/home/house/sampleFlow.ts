import type { HomeFlowData } from '../flow';

/** What the picture shows by itself, without a site. */
export const SAMPLE_FLOW: HomeFlowData = {
  pvPowerKw: 18.6,
  otherSupplyKw: 18.6,
  gridOutputKw: 2.1,
  gridDirection: 'reverse',
  chargingPilePowerKw: 6.7,
  chargingPileHours: 1.2,
  loadPowerKw: 9.3,
  dieselPowerKw: 4.2,
  storagePowerKw: -4.7,
  storageSocPercent: 85,
  storageDirection: 'forward',
};
