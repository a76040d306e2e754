/*
 * Sample data for tests: a set-up request whose fields pass the checks of
 * `parseChargerProvisioningRequest`, with a 43-character challenge as `isReference` demands, and a
 * confirmed charger.
 */
import type { ChargerProvisioningRequest, ChargerProvisioningTarget } from './chargerProvisioning';

/** For tests: it ends half an hour after 8:00 on the first of October 2026. */
export const sampleRequest: ChargerProvisioningRequest = {
  protocolVersion: 1,
  sessionId: 'session-1',
  activityId: 'activity-1',
  interactionId: 'interaction-1',
  revision: 1,
  capabilityId: 'quon.charger.provision.zoz.v1',
  target: { label: 'Garage charger', reference: 'charger-1' },
  challenge: 'c'.repeat(43),
  expiresAt: '2026-10-01T08:30:00Z',
};

/**
 * Its host profile is one that the provisioning client accepts in a service's answer.
 */
export const sampleTarget: ChargerProvisioningTarget = {
  serialNumber: 'ZDEV1',
  bluetoothDevice: { id: 'C4:7F', name: 'ZOZ1.1-0042' },
  modelId: 'model',
  manufacturerId: 'maker',
  deviceType: 'charging_pile',
  frontSystemType: 'front',
  hostProfile: 'zedodurive.zoz.ble.v1',
};
