/*
 * Copies a serial number and reports the outcome in a toast.
 */
import i18n from '@/i18n';
import { isDeviceEmptyText } from '@/lib/displayText';
import { copyText } from '@/platform/clipboard';
import { showToast } from '@/stores/toast';

/** False when there is nothing to copy, or the phone doesn't take it. */
async function copyTextToClipboard(text: string): Promise<boolean> {
  // A placeholder for a missing value counts as nothing to copy, so it leads to the failure toast.
  if (isDeviceEmptyText(text)) return false;
  try {
    await copyText(text.trim());
    return true;
  } catch (error) {
    console.warn('copyTextToClipboard failed', error);
    return false;
  }
}

/**
 * A refused copy arrives as false rather than as a rejection, so callers can leave the promise
 * unawaited.
 */
export async function copySerial(serial: string) {
  const isCopied = await copyTextToClipboard(serial);
  showToast(i18n.t(isCopied ? 'device-v2.data.copySN' : 'device-v2.data.copySNFailed'), { type: isCopied ? 'success' : 'alarm', duration: 2000 });
}
