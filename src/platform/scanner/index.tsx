import { CameraView, useCameraPermissions, type BarcodeType, type PermissionResponse } from 'expo-camera';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { duringPrompt } from '../permissions/prompt';
import type { CameraAccess, CodeCameraProps } from './types';

export type * from './types';

const barcodeTypes: BarcodeType[] = ['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code39', 'code93', 'code128', 'itf14', 'codabar'];

const toState = ({ granted, canAskAgain }: PermissionResponse): CameraAccess['state'] => (granted ? 'granted' : canAskAgain ? 'askable' : 'refused');

export function useCameraAccess(): CameraAccess {
  const [permission, request, refresh] = useCameraPermissions();
  useEffect(() => {
    // The user may come back from the system settings.
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') refresh().catch(() => {});
    });
    return () => subscription.remove();
  }, [refresh]);
  return { state: permission ? toState(permission) : 'unknown', ask: async () => toState(await duringPrompt(request)) };
}

/** The camera's picture, read for QR and bar codes. */
export function CodeCamera({ isActive, isTorchOn, onlyQr = false, onCode, onReady, onFailure, style }: CodeCameraProps) {
  return (
    <CameraView
      style={style}
      active={isActive}
      enableTorch={isTorchOn}
      barcodeScannerSettings={{ barcodeTypes: onlyQr ? ['qr'] : barcodeTypes }}
      onBarcodeScanned={isActive ? ({ data }) => onCode(data) : undefined}
      onCameraReady={() => onReady({ hasTorch: true })}
      onMountError={onFailure}
    />
  );
}
