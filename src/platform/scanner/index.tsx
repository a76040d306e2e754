import { CameraView, useCameraPermissions, type BarcodeType } from 'expo-camera';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { duringPrompt } from '../permissions/prompt';
import type { CameraAccess, CodeCameraProps } from './types';

export type * from './types';

const barcodeTypes: BarcodeType[] = ['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code39', 'code93', 'code128', 'itf14', 'codabar'];

export function useCameraAccess(): CameraAccess {
  const [permission, request, refresh] = useCameraPermissions();
  useEffect(() => {
    // The user may come back from the system settings.
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') refresh().catch(() => {});
    });
    return () => subscription.remove();
  }, [refresh]);
  const state = !permission ? 'unknown' : permission.granted ? 'granted' : permission.canAskAgain ? 'askable' : 'refused';
  return { state, ask: async () => void (await duringPrompt(request)) };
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
