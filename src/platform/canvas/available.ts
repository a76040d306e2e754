import { TurboModuleRegistry } from 'react-native';

/** Asked before the canvas is loaded: on a phone without its native part, loading it would end the app. */
export const isCanvasAvailable = () => TurboModuleRegistry.get('RNSkiaModule') !== null;
