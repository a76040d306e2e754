import type { StyleProp, ViewStyle } from 'react-native';

export type CameraAccess = {
  /** "refused": the system asks no more; "absent": there is no camera. */
  state: 'unknown' | 'granted' | 'askable' | 'refused' | 'absent';
  /** Resolves with the state that the user's answer leads to. */
  ask: () => Promise<CameraAccess['state']>;
};

export type CodeCameraProps = {
  /** Whether the camera runs and reports codes. */
  isActive: boolean;
  isTorchOn: boolean;
  /** Other kinds of code are overlooked. */
  onlyQr?: boolean;
  /** Called for each sighting of a code, so usually several times. */
  onCode: (text: string) => void;
  onReady: (camera: { hasTorch: boolean }) => void;
  onFailure: () => void;
  style?: StyleProp<ViewStyle>;
};
