import { DeviceEventEmitter } from 'react-native';

export type GlobalConfirmRequest = {
  title?: string;
  message?: string;
  onConfirm?: () => void;
  onCancel?: () => void;
  showCancel?: boolean;
  confirmText?: string;
  cancelText?: string;
};

export type NavMaskOptions = { backgroundColor?: string; spinnerColor?: string; maxMs?: number };

type AppEvents = {
  global_confirm: GlobalConfirmRequest;
  nav_mask_show: NavMaskOptions;
  nav_mask_hide: undefined;
  /** A serial number, exactly as the scanner read it. */
  scanResult: { sn: string };
};

export function onAppEvent<Name extends keyof AppEvents>(name: Name, listener: (payload: AppEvents[Name]) => void): () => void {
  const subscription = DeviceEventEmitter.addListener(name, listener);
  return () => subscription.remove();
}

/** A dialog with one button, above every screen. */
export function showAlert(title?: string, message?: string, onConfirm?: () => void, confirmText?: string) {
  DeviceEventEmitter.emit('global_confirm', { title, message, onConfirm, showCancel: false, confirmText } satisfies GlobalConfirmRequest);
}

/** A question with two buttons, above every screen. */
export function showConfirm(
  title?: string,
  message?: string,
  onConfirm?: () => void,
  onCancel?: () => void,
  confirmText?: string,
  cancelText?: string,
) {
  const request: GlobalConfirmRequest = { title, message, onConfirm, onCancel, showCancel: true, confirmText, cancelText };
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
