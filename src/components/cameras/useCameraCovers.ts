/*
 * Looks up the covers of a site's cameras and takes new pictures, through a loader bound to one
 * server, sign-in and site. While the screen is focused and the app active, it loads the cameras
 * one after another and redraws after each. When the scope changes, another loader takes over, and
 * isCurrent tells work begun under the old one that its time has passed.
 */
import { useIsFocused } from 'expo-router';
import { useEffect, useLayoutEffect, useMemo, useReducer, useRef, useSyncExternalStore } from 'react';
import { Image } from 'react-native';
import { useIsAppActive } from '@/hooks/useIsAppActive';
import { toText } from '@/lib/text';
import { createCameraCoverLoader, getCameraCoverFileUri, type CoverCamera } from '@/models/cameras/covers';
import { storeCameraCover } from '@/queries/siteCameras';
import { getAuthToken } from '@/services/authToken';
import { captureCamera } from '@/services/cameraSdk';
import { getApiBaseUrl, getAuthType, subscribeApiBaseUrl } from '@/services/serverArea';

export type CameraCovers = {
  /** The address of the camera's cover, if there is one. */
  (camera: CoverCamera): string | undefined;
  /** Takes a new picture now. */
  refresh: (camera: CoverCamera, accessToken?: string) => Promise<void>;
};

/**
 * Nobody keeps the controller, so this signal can't be aborted. It serves work that must outlast
 * the screen.
 */
const never = new AbortController().signal;

/** Keeps recent stills of a site's cameras, shared by every screen that shows them under the same sign-in. */
export function useCameraCovers(
  siteId: string,
  cameras: readonly CoverCamera[],
  prepare: () => Promise<string>,
  enabled: boolean,
  authToken: string | null | undefined,
): CameraCovers {
  const baseUrl = useSyncExternalStore(subscribeApiBaseUrl, getApiBaseUrl);
  const authType = getAuthType();
  // Without a sign-in there is no scope. Encoding the parts as a list keeps them apart: "a" with
  // "bc" and "ab" with "c" give different texts, where plain joining would give the same.
  const scope = authToken ? JSON.stringify([baseUrl, authType, authToken, siteId]) : undefined;
  const latestScope = useRef(scope);
  useLayoutEffect(() => {
    latestScope.current = scope;
  });
  // The covers live in the loader, outside React's state, so counting up is what brings a new one
  // onto the screen.
  const [, redraw] = useReducer((count: number) => count + 1, 0);

  const { loader, isCurrent } = useMemo(() => {
    // The scope of the last commit is not enough: server or sign-in may change before the next
    // render, so their live values are compared as well.
    const isCurrent = () =>
      latestScope.current === scope && getApiBaseUrl() === baseUrl && getAuthType() === authType && (!authToken || getAuthToken() === authToken);
    return {
      isCurrent,
      loader: createCameraCoverLoader({
        scope,
        prepare,
        capture: captureCamera,
        prefetch: (address) => Image.prefetch(address),
        resolveFile: (fileId) => getCameraCoverFileUri(fileId, baseUrl),
        // What is being stored goes on when the screen is left.
        save: authToken ? (camera, uri) => storeCameraCover(siteId, { deviceId: toText(camera.deviceId), uri, signal: never, isCurrent }) : undefined,
      }),
    };
  }, [siteId, scope, prepare, authToken, baseUrl, authType]);
  useEffect(() => loader.subscribe(redraw), [loader]);

  const isFocused = useIsFocused();
  const isAppActive = useIsAppActive();
  const isOn = enabled && isFocused && isAppActive && siteId !== '';
  useEffect(() => {
    if (!isOn) return undefined;
    // Each pass has its own controller. Leaving the screen or getting another list of cameras
    // aborts it, and the loop then asks for no further camera and no redraw.
    const pass = new AbortController();
    const run = async () => {
      for (const camera of cameras) {
        if (pass.signal.aborted) return;
        await loader.load(camera, pass.signal);
        if (!pass.signal.aborted) redraw();
      }
    };
    void run();
    return () => pass.abort();
  }, [isOn, cameras, loader, siteId]);

  // Function and refresh keep their identity until the loader changes. A refresh is forced and not
  // tied to the screen's pass; an access token given with it replaces prepare for that call alone.
  return useMemo(
    () =>
      Object.assign((camera: CoverCamera) => loader.get(camera), {
        refresh: (camera: CoverCamera, accessToken?: string) =>
          loader.load(camera, never, { force: true, isCurrent, ...(accessToken && { prepare: async () => accessToken }) }),
      }),
    [loader, isCurrent],
  );
}
