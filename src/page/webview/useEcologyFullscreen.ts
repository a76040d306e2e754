import { useEffect, useRef } from 'react';
import { AppState } from 'react-native';
import {
  createChartFullscreenNativeAdapter,
  createNativeChartFullscreenController,
  lockSideways,
  lockUpright,
  type NativeChartFullscreenController,
} from '@/platform/orientation';
import { getWindowOrientation, waitForWindowOrientation, type WindowOrientation } from './windowOrientation';

/** Turns the phone for a chart of the page; the page lays itself out anew once the window has turned. */
export function useEcologyFullscreen(canEnter: () => boolean): () => NativeChartFullscreenController {
  const mayEnter = useRef(canEnter);
  useEffect(() => {
    mayEnter.current = canEnter;
  });
  const controller = useRef<NativeChartFullscreenController>(null);
  const get = useRef(() => {
    controller.current ??= createNativeChartFullscreenController<WindowOrientation>({
      ...createChartFullscreenNativeAdapter({
        canEnter: () => mayEnter.current() && AppState.currentState !== 'background',
        onVisible: () => {},
        onExit: () => {},
      }),
      // Wide windows, as on tablets, stay wide when the phone is upright again.
      capture: async () => getWindowOrientation(),
      async enterLandscape() {
        await lockSideways();
        await waitForWindowOrientation('landscape');
      },
      async restore(before) {
        await lockUpright();
        await waitForWindowOrientation(before);
      },
    });
    return controller.current;
  }).current;
  useEffect(
    () => () => {
      controller.current?.dispose().catch(() => {});
      controller.current = null;
    },
    [],
  );
  return get;
}
