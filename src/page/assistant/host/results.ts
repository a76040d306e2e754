/*
 * Describes the outcomes that dialogs hand to the page host, told apart by "outcome".
 */
import type { BluetoothDeviceSelection } from '@/services/assistant/chargerProvisioning';

/** What each dialog reports, once. */
export type QrScanResult = { outcome: 'scanned'; text: string } | { outcome: 'denied' | 'failed' | 'cancelled' };

export type BluetoothPickResult = { outcome: 'selected'; device: BluetoothDeviceSelection } | { outcome: 'denied' | 'failed' | 'cancelled' };

/**
 * The host checks codes against its own list, provisioningFailures; a code added only here reaches
 * the page as HOST_FAILED.
 */
export type ProvisioningFailureCode = 'SERIAL_MISMATCH' | 'HOST_FAILED' | 'NETWORK_FAILED' | 'RESULT_UNKNOWN';

export type ChargerProvisioningResult =
  { outcome: 'succeeded'; receiptRef: string } | { outcome: 'failed'; code: ProvisioningFailureCode } | { outcome: 'cancelled' };
