import { SetupFailure } from '../failure';
import type { WifiCredentials } from '../wifiNetworks';
import { RPC_STATUS, type BleJsonRpcClient } from './client';
import { isTaken, requestWifiChange, SerialMismatchError, type ChargerTarget } from './connection';
import { provisionConfirmedChargerOcpp } from './ocpp';

export type ChargerConfigurationResult = { outcome: 'configuration_sent'; serialNumber: string; bluetoothDeviceId: string };

export type ChargerProvisioningFailure = {
  code: 'HOST_FAILED' | 'RESULT_UNKNOWN' | 'SERIAL_MISMATCH';
  retryable: boolean;
  /** Present once the charger had taken the Wi-Fi settings. */
  stage?: 'ocpp';
};

type TargetSetupOptions = {
  target: ChargerTarget;
  /** Whether the host still waits. */
  isOpen: () => boolean;
  /** Asks the service for the address of the chargers' server. */
  getUrl: () => Promise<unknown>;
  onConfigured: (result: ChargerConfigurationResult) => void;
  onProvisioningError: (failure: ChargerProvisioningFailure) => void;
  /** Called before each write that changes the charger. */
  onProvisioningWriteStarted: () => void;
};

/** Sets up exactly the charger that a web page has confirmed, and reports one final result: success or failure. */
export function createTargetSetup({ target, isOpen, getUrl, onConfigured, onProvisioningError, onProvisioningWriteStarted }: TargetSetupOptions) {
  let isVerified = false;
  let isWifiSent = false;
  let isChanged = false;
  let isAtOcpp = false;
  let isOver = false;

  const isActive = () => isOpen() && isVerified && !isOver;

  function fail(code: ChargerProvisioningFailure['code'], isRetryable = false) {
    if (!isOpen() || isOver) return;
    isOver = true;
    // After a change to the charger nobody can tell what a second try would meet.
    onProvisioningError({ code, retryable: isRetryable && !isChanged, ...(isAtOcpp && { stage: 'ocpp' }) });
  }

  const startWrite = () => {
    isChanged = true;
    onProvisioningWriteStarted();
  };

  return {
    /** The charger has shown the confirmed serial number. */
    verify() {
      isVerified = true;
    },
    failConnection(error: unknown) {
      if (error instanceof SerialMismatchError) fail('SERIAL_MISMATCH');
      else fail('HOST_FAILED', true);
    },
    loseLink: () => fail(isWifiSent ? 'RESULT_UNKNOWN' : 'HOST_FAILED', true),
    /** From then on the charger is asked for no more networks. */
    isWifiSent: () => isWifiSent,

    /** Tells the charger the home's Wi-Fi and its server, once. */
    async configure(client: BleJsonRpcClient | null, wifi: WifiCredentials): Promise<void> {
      if (!isActive() || isWifiSent) throw new Error('HOST_FAILED');
      if (!client?.isConnected) throw new SetupFailure('蓝牙已断开，请重新连接');
      const failWith = (code: 'HOST_FAILED' | 'RESULT_UNKNOWN') => {
        fail(code);
        return new Error(code);
      };
      isWifiSent = true;
      startWrite();
      const answer = await requestWifiChange(client, wifi, 0).catch(() => {
        throw failWith('RESULT_UNKNOWN');
      });
      if (!isActive()) throw new Error('CANCELLED');
      if (!isTaken(answer.status)) throw failWith(answer.status === RPC_STATUS.REJECTED ? 'HOST_FAILED' : 'RESULT_UNKNOWN');

      isAtOcpp = true;
      await provisionConfirmedChargerOcpp({
        request: (method, params, options) => client.request(method, params, options),
        getUrl,
        isActive: () => isActive() && client.isConnected,
        onWriteStarted: startWrite,
      }).catch((error: Error) => {
        throw failWith(error.message === 'HOST_FAILED' ? 'HOST_FAILED' : 'RESULT_UNKNOWN');
      });
      if (!isActive()) throw new Error('CANCELLED');
      isOver = true;
      onConfigured({ outcome: 'configuration_sent', serialNumber: target.serialNumber, bluetoothDeviceId: target.bluetoothDevice.id });
    },
  };
}
