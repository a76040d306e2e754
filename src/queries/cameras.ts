import { readRecords } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { findPlayerView } from '@/platform/camera';
import { requireAccepted } from '@/services/answers';
import { getCameraList, type CameraListItem } from '@/services/api/camera';
import { initializeCameraSdk } from './cameraStart';

// Verify codes and tokens open the cameras of a home: none of these answers enters the query cache, which outlives the page.

export type { CameraListItem };

/** What the player needs to show one camera. */
export type CameraPlayback = { deviceSerial: string; validateCode: string; cameraNo: number };

export type CameraPreviewTarget = { homeId: string; deviceId: string };

export type CameraPreview = CameraPlayback & { token: string; deviceId: string; deviceName: string };

/** The keys to which the service encrypts the verify codes of a list. */
type CameraKeyHolder = { readonly pubKey: string; updatePubKey: () => unknown; decryptionFunc: (ciphertext: string) => unknown };

export class CameraLiveError extends Error {
  constructor(
    readonly code: 'unavailable' | 'offline' | 'cancelled',
    readonly deviceName = '',
  ) {
    super(`CAMERA_${code.toUpperCase()}`);
    this.name = 'CameraLiveError';
  }
}

function checkSignal(signal?: AbortSignal) {
  if (signal?.aborted) throw new CameraLiveError('cancelled');
}

export async function fetchLiveCameraList(siteId: string, keys: CameraKeyHolder, signal?: AbortSignal): Promise<CameraListItem[]> {
  checkSignal(signal);
  // The key is there at once; its exchange with the service may go on.
  if (!keys.pubKey) void Promise.resolve(keys.updatePubKey()).catch(() => {});
  const answer = await getCameraList({ containerId: siteId, publicKey: keys.pubKey }, signal);
  checkSignal(signal);
  // A home without cameras may be answered with no list at all.
  return readRecords(requireAccepted(answer));
}

/** The leading "04" is a mark that senders may leave out, and one unmarked ciphertext in 256 begins so itself. */
export function decryptCameraValidateCode(keys: Pick<CameraKeyHolder, 'decryptionFunc'>, ciphertext: string | null | undefined): string {
  if (!ciphertext) return '';
  const isMarked = ciphertext.startsWith('04');
  const code = keys.decryptionFunc(isMarked ? ciphertext.slice(2) : ciphertext) || (isMarked && keys.decryptionFunc(ciphertext));
  return typeof code === 'string' ? code : '';
}

export function selectCameraTarget(
  cameras: readonly CameraListItem[],
  { deviceId, deviceSerial }: { deviceId?: string; deviceSerial?: string } = {},
): CameraListItem | undefined {
  if (deviceId) return cameras.find((camera) => !isMissing(camera.deviceId) && String(camera.deviceId) === deviceId);
  if (deviceSerial) return cameras.find((camera) => camera.deviceSerial === deviceSerial);
  return cameras[0];
}

export const getCameraChannel = ({ channelNo }: Pick<CameraListItem, 'channelNo'>) => Number(channelNo) || 1;

export function resolveCameraPlayback(camera: CameraListItem, keys: Pick<CameraKeyHolder, 'decryptionFunc'>, knownCode = ''): CameraPlayback {
  return {
    deviceSerial: camera.deviceSerial || '',
    validateCode: knownCode || decryptCameraValidateCode(keys, camera.validateCode),
    cameraNo: getCameraChannel(camera),
  };
}

/** A key pair for one list; nothing is exchanged. */
export async function createCameraEncryption(): Promise<CameraKeyHolder> {
  const { createKeyPair } = await import('@/services/encryption');
  return createKeyPair();
}

/** What opens the cameras of a site while a page shows them. */
export type OpenCameras = {
  /** The maker's access token. */
  token: string;
  /** The verify code that the service holds for a camera; '' for none. */
  readCode: (deviceId: string) => string;
};

export async function openCameras(siteId: string, signal?: AbortSignal): Promise<OpenCameras> {
  const keys = await createCameraEncryption();
  const [cameras, token] = await Promise.all([fetchLiveCameraList(siteId, keys, signal), initializeCameraSdk({ signal })]);
  return { token, readCode: (deviceId) => decryptCameraValidateCode(keys, deviceId && selectCameraTarget(cameras, { deviceId })?.validateCode) };
}

/** Everything that it takes to show one camera live. */
export async function loadCameraPreview({ homeId, deviceId }: CameraPreviewTarget, signal?: AbortSignal): Promise<CameraPreview> {
  try {
    checkSignal(signal);
    if (!findPlayerView()) throw new CameraLiveError('unavailable');
    const keys = await createCameraEncryption();
    const [cameras, token] = await Promise.all([fetchLiveCameraList(homeId, keys, signal), initializeCameraSdk({ signal })]);
    checkSignal(signal);
    const camera = selectCameraTarget(cameras, { deviceId });
    if (!camera) throw new CameraLiveError('unavailable');
    const deviceName = toText(camera.deviceName);
    if (toText(camera.status) === '0') throw new CameraLiveError('offline', deviceName);
    const playback = resolveCameraPlayback(camera, keys);
    const isComplete = playback.deviceSerial && playback.validateCode && Number.isInteger(playback.cameraNo) && playback.cameraNo >= 1;
    if (!isComplete) throw new CameraLiveError('unavailable', deviceName);
    return { ...playback, token, deviceId, deviceName };
  } catch (error) {
    if (signal?.aborted) throw new CameraLiveError('cancelled');
    throw error instanceof CameraLiveError ? error : new CameraLiveError('unavailable');
  }
}
