import { useFocusEffect } from 'expo-router';
import { useCallback, useMemo, useState } from 'react';
import { isMissing } from '@/lib/text';
import { wait } from '@/lib/wait';
import { getCameraChannel, openCameras, selectCameraTarget, type CameraListItem, type CameraPlayback, type OpenCameras } from '@/queries/cameras';
import { readCameraToken } from '@/queries/cameraStart';
import { useSiteCameras, type ListedCamera } from '@/queries/siteCameras';
import { RECOVERY_MS } from '@/queries/useRecovery';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { useAuthStore } from '@/stores/auth';

type State = 'loading' | 'ready' | 'failed';
type Initial = { deviceId: string; deviceSerial: string };

const nobody: ListedCamera[] = [];
const closed: OpenCameras = { token: '', readCode: () => '' };

export const hasCameraModule = () => Boolean(getEZOpenSDKModule()?.initialize);

export const getCameraId = (camera: CameraListItem | undefined) => (isMissing(camera?.deviceId) ? '' : String(camera.deviceId));

/** The cameras of a site, the one that is shown, and what opens them: that is read anew at each visit, and goes with the page. */
export function useCameraHome(siteId: string, initial: Initial) {
  const isSignedIn = useAuthStore((state) => Boolean(state.user.token));
  const canAsk = isSignedIn && siteId !== '';
  const listed = useSiteCameras(canAsk ? siteId : '');
  const cameras = (!listed.isShutOut && listed.data) || nobody;
  const [access, setAccess] = useState<OpenCameras & { state: State }>({ ...closed, state: 'loading' });
  /** Codes that were typed on this page. */
  const [codes, setCodes] = useState<Record<string, string>>({});
  const [visits, setVisits] = useState(0);

  // The list changes while one watches, and whoever comes back finds the camera that they chose.
  const [chosenId, setChosenId] = useState('');
  const selectedCamera = (chosenId ? selectCameraTarget(cameras, { deviceId: chosenId }) : undefined) ?? selectCameraTarget(cameras, initial);
  const selectedId = getCameraId(selectedCamera);
  if (selectedId && selectedId !== chosenId) setChosenId(selectedId);

  const { readCode } = access;
  const validateCode = useMemo(() => codes[selectedId] || readCode(selectedId), [codes, readCode, selectedId]);
  const { deviceSerial = '' } = selectedCamera ?? {};
  const cameraNo = getCameraChannel(selectedCamera ?? {});
  const target = useMemo((): CameraPlayback => ({ deviceSerial, validateCode, cameraNo }), [deviceSerial, validateCode, cameraNo]);

  useFocusEffect(
    useCallback(() => {
      const abort = new AbortController();
      const { signal } = abort;
      /** What fails is tried again until it works or the page is left. */
      async function open() {
        while (!signal.aborted) {
          try {
            const opened = await openCameras(siteId, signal);
            setAccess({ ...opened, state: 'ready' });
            return;
          } catch (error) {
            if (signal.aborted) return;
            console.warn('[CameraScreen]', error);
            setAccess({ ...closed, state: 'failed' });
          }
          await wait(RECOVERY_MS, signal);
        }
      }
      // A build without the maker's module shows no video, however often it is asked.
      if (canAsk && hasCameraModule()) {
        void open();
      } else setAccess({ ...closed, state: 'failed' });
      return () => {
        abort.abort();
        // Nothing plays out of view.
        setAccess((known) => ({ ...known, state: 'loading' }));
      };
      // eslint-disable-next-line react-hooks/exhaustive-deps -- another visit is another start
    }, [canAsk, siteId, visits]),
  );

  function reload() {
    if (listed.error) void listed.refresh();
    setVisits((count) => count + 1);
  }

  const listState: State = listed.isOff ? 'ready' : listed.isShutOut ? 'failed' : listed.state;
  return {
    list: { state: listState, cameras, error: listed.error, isPresent: listed.isPresent },
    /** When the service last named the cameras. */
    listedAt: listed.readAt,
    access,
    selectedId,
    selectedCamera,
    target,
    reload,
    choose(id: string) {
      setChosenId(id);
      // It may have been added since the codes were read.
      if (!codes[id] && !readCode(id)) setVisits((count) => count + 1);
    },
    /** The code opens the camera: it plays with it at once if it is the one shown. */
    learnCode: (id: string, code: string) => setCodes((known) => ({ ...known, [id]: code })),
    /** A new token in place of one that has run out. */
    async renewToken() {
      const token = await readCameraToken().catch(() => '');
      if (token) setAccess((known) => ({ ...known, token }));
      else reload();
    },
  };
}

export type CameraHome = ReturnType<typeof useCameraHome>;
