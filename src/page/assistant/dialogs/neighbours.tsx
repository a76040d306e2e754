import { useEffect, type Ref } from 'react';
import type { ChargerConfigurationResult, ChargerProvisioningFailure } from '@/protocols/charger/target';
import type { BluetoothDeviceSelection, ChargerProvisioningTarget } from '@/services/assistant/chargerProvisioning';

// What the assistant opens of other features. Until a feature brings its own, the page is told that it failed.

export type ChargerNetConfigHandle = { configNet: () => Promise<unknown> };

type ChargerNetConfigProps = {
  ref?: Ref<ChargerNetConfigHandle>;
  /** Only finds chargers, for the user to choose one. */
  discoveryOnly?: boolean;
  discoveryEnglish?: boolean;
  onDeviceSelected?: (device: BluetoothDeviceSelection) => void;
  onDiscoveryError?: (outcome: 'denied' | 'failed') => void;
  /** Sets up exactly this charger. */
  provisioningTarget?: ChargerProvisioningTarget;
  signal?: AbortSignal;
  formModel?: Record<string, unknown>;
  setFormModel?: (formModel: Record<string, unknown>) => void;
  onConfigured?: (result: ChargerConfigurationResult) => void;
  onProvisioningError?: (failure: ChargerProvisioningFailure) => void;
  onProvisioningReady?: () => void;
  onProvisioningWriteStarted?: () => void;
  onProvisioningScanningChange?: (isScanning: boolean) => void;
};

export function ChargingPileNetConfig({ discoveryOnly, onDiscoveryError, onProvisioningError }: ChargerNetConfigProps) {
  useEffect(() => {
    if (discoveryOnly) onDiscoveryError?.('failed');
    else onProvisioningError?.({ code: 'HOST_FAILED', retryable: false });
    // eslint-disable-next-line react-hooks/exhaustive-deps -- it fails once
  }, []);
  return null;
}
