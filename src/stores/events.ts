import { DeviceEventEmitter } from 'react-native';

export type GlobalConfirmRequest = {
  title?: string;
  message?: string;
  onConfirm?: () => void;
  onCancel?: () => void;
  showCancel?: boolean;
  confirmText?: string;
  cancelText?: string;
  /** What is confirmed can't be undone. */
  danger?: boolean;
  /** A press beside the dialog cancels it. */
  dismissible?: boolean;
};

export type NavMaskOptions = { backgroundColor?: string; spinnerColor?: string; maxMs?: number };

export const SMART_HOME_DEVICE_LIST_REFRESH_EVENT = 'smartHome:deviceListRefresh';

type AppEvents = {
  global_confirm: GlobalConfirmRequest;
  nav_mask_show: NavMaskOptions;
  nav_mask_hide: undefined;
  /** A serial number, exactly as the scanner read it. */
  scanResult: { sn: string };
  /** Smart-home devices of a site were added or changed; without a site, of any. */
  [SMART_HOME_DEVICE_LIST_REFRESH_EVENT]: { homeId?: string | number | null; deviceId?: string | number | null };
};

export function onAppEvent<Name extends keyof AppEvents>(name: Name, listener: (payload: AppEvents[Name]) => void): () => void {
  const subscription = DeviceEventEmitter.addListener(name, listener);
  return () => subscription.remove();
}

/**
 * A dialog with one button, above every screen. Closed by the back key, it has been read all the same, and what follows the reading follows.
 * A button with words of its own does something: that takes its press. Null is nothing to say.
 */
export function showAlert(title?: string | null, message?: string | null, onConfirm?: () => void, confirmText?: string) {
  if (title === null || message === null) return;
  DeviceEventEmitter.emit('global_confirm', {
    title,
    message,
    onConfirm,
    onCancel: confirmText ? undefined : onConfirm,
    showCancel: false,
    confirmText,
  } satisfies GlobalConfirmRequest);
}

/** A question with two buttons, above every screen. */
export function showConfirm(
  title?: string,
  message?: string,
  onConfirm?: () => void,
  onCancel?: () => void,
  confirmText?: string,
  cancelText?: string,
  options: Pick<GlobalConfirmRequest, 'danger' | 'dismissible'> = {},
) {
  const request: GlobalConfirmRequest = { title, message, onConfirm, onCancel, showCancel: true, confirmText, cancelText, ...options };
  DeviceEventEmitter.emit('global_confirm', request);
}

/** Covers the whole window with a busy sign. */
export function showNavMask(options: NavMaskOptions = {}) {
  DeviceEventEmitter.emit('nav_mask_show', options);
}

export function hideNavMask() {
  DeviceEventEmitter.emit('nav_mask_hide');
}

/** Hands a scanned serial number to the page that opened the scanner. */
export function sendScanResult(sn: string) {
  DeviceEventEmitter.emit('scanResult', { sn });
}

/** Tells the smart-home tab to read its devices again. */
export function refreshSmartHomeDeviceList(payload: AppEvents[typeof SMART_HOME_DEVICE_LIST_REFRESH_EVENT]) {
  DeviceEventEmitter.emit(SMART_HOME_DEVICE_LIST_REFRESH_EVENT, payload);
}
