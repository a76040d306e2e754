import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { isMissing } from '@/lib/text';
import { wait } from '@/lib/wait';
import {
  createCameraEncryption,
  fetchLiveCameraList,
  initializeCameraSdk,
  resolveCameraPlayback,
  selectCameraTarget,
  type CameraKeyHolder,
  type CameraListItem,
  type CameraPlayback,
} from '@/queries/cameras';
import { RECOVERY_MS } from '@/queries/useRecovery';
import { getYsToken } from '@/services/api/camera';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { useAuthStore } from '@/stores/auth';

const NOTHING: CameraPlayback = { deviceSerial: '', validateCode: '', cameraNo: 1 };

type State = 'loading' | 'ready' | 'failed';
type Initial = { deviceId: string; deviceSerial: string };

export const hasCameraModule = () => Boolean(getEZOpenSDKModule()?.initialize);

export const getCameraId = (camera: CameraListItem | undefined) => (isMissing(camera?.deviceId) ? '' : String(camera.deviceId));

/** The cameras of a site, the one that is shown, and the maker's module. Read anew at each visit; codes and tokens go with the page. */
export function useCameraHome(homeId: string, { deviceId, deviceSerial }: Initial) {
  const authToken = useAuthStore((state) => state.user.token);
  const [list, setList] = useState<{ homeId: string; state: State; cameras: CameraListItem[] }>({ homeId: '', state: 'loading', cameras: [] });
  const [sdk, setSdk] = useState<{ state: State; token: string; appKey: string }>({ state: 'loading', token: '', appKey: '' });
  const [selectedId, setSelectedId] = useState('');
  const [target, setTarget] = useState(NOTHING);
  const keys = useRef<Promise<CameraKeyHolder>>(null);
  const codes = useRef(new Map<string, string>());
  const selected = useRef('');
  const [visits, setVisits] = useState(0);

  const show = useCallback((camera: CameraListItem | undefined, holder: CameraKeyHolder) => {
    const id = getCameraId(camera);
    selected.current = id;
    setSelectedId(id);
    if (!camera) return setTarget(NOTHING);
    const playback = resolveCameraPlayback(camera, holder, codes.current.get(id));
    if (playback.validateCode) codes.current.set(id, playback.validateCode);
    setTarget(playback);
  }, []);

  useFocusEffect(
    useCallback(() => {
      const abort = new AbortController();
      const { signal } = abort;

      /** What fails is tried again until it works or the page is left. */
      async function persist(attempt: () => Promise<void>, onFailure: () => void) {
        while (!signal.aborted) {
          try {
            await attempt();
            return;
          } catch (error) {
            if (signal.aborted) return;
            console.warn('[CameraScreen]', error);
            onFailure();
          }
          await wait(RECOVERY_MS, signal);
        }
      }

      async function loadCameras() {
        const holder = await (keys.current ??= createCameraEncryption());
        const cameras = await fetchLiveCameraList(homeId, holder, signal);
        // Whoever comes back finds the camera that they chose.
        const chosen = selected.current ? selectCameraTarget(cameras, { deviceId: selected.current }) : undefined;
        show(chosen ?? selectCameraTarget(cameras, { deviceId, deviceSerial }), holder);
        setList({ homeId, state: 'ready', cameras });
      }

      async function startSdk() {
        const started = await initializeCameraSdk(signal);
        setSdk({ state: 'ready', ...started });
      }

      if (authToken && homeId) {
        setList((known) => ({ ...known, state: 'loading' }));
        setSdk((known) => ({ ...known, state: 'loading' }));
        void persist(loadCameras, () => {
          setList({ homeId: '', state: 'failed', cameras: [] });
          setSelectedId('');
          setTarget(NOTHING);
        });
        const setFailed = () => setSdk({ state: 'failed', token: '', appKey: '' });
        // A build without the maker's module shows no video, however often it is asked.
        if (hasCameraModule()) void persist(startSdk, setFailed);
        else setFailed();
      } else setList({ homeId: '', state: 'ready', cameras: [] });
      return () => abort.abort();
      // eslint-disable-next-line react-hooks/exhaustive-deps -- another visit is another load
    }, [authToken, homeId, deviceId, deviceSerial, show, visits]),
  );

  return {
    list,
    sdk,
    selectedId,
    selectedCamera: selectedId ? list.cameras.find((camera) => getCameraId(camera) === selectedId) : undefined,
    target,
    reload: () => setVisits(visits + 1),
    async choose(id: string) {
      const holder = await keys.current;
      if (holder) show(selectCameraTarget(list.cameras, { deviceId: id }), holder);
    },
    /** The code opens the camera: it plays with it at once if it is still the one shown. */
    learnCode(id: string, code: string) {
      codes.current.set(id, code);
      if (selected.current === id) setTarget((known) => ({ ...known, validateCode: code }));
    },
    rename(id: string, deviceName: string) {
      setList((known) => ({ ...known, cameras: known.cameras.map((camera) => (getCameraId(camera) === id ? { ...camera, deviceName } : camera)) }));
    },
    /** A new token in place of one that has run out. */
    async renewToken() {
      const answer = await getYsToken().catch(() => null);
      const token = answer && String(answer.code) === '200' && typeof answer.data === 'string' ? answer.data.trim() : '';
      if (token) setSdk((known) => ({ ...known, token }));
      else setVisits((count) => count + 1);
    },
  };
}

export type CameraHome = ReturnType<typeof useCameraHome>;
