import { toText } from '@/lib/text';
import { isSuccessResponse } from '@/models/security/answers';
import { getCameraDetail } from '@/services/api/camera';
import { decryptAlarmImage, getEZOpenSDKModule } from '@/services/cameraSdk';
import { initializeCameraSdk } from './cameraStart';

/** Shares one piece of work for as long as it doesn't fail. */
function shareUntilFailure<T>(held: Map<string, Promise<T>>, key: string, start: () => Promise<T>): Promise<T> {
  const known = held.get(key);
  if (known) return known;
  const work = start();
  held.set(key, work);
  work.catch(() => {
    if (held.get(key) === work) held.delete(key);
  });
  return work;
}

/** Makes pictures of a site's cameras visible which are stored under their verify codes. `failureText` is what its own failures say. */
export function createAlarmImageResolver(siteId: string, failureText: string) {
  const starts = new Map<string, Promise<void>>();
  /** By camera; held for the life of the page only. */
  const codes = new Map<string, Promise<string>>();
  const fail = () => new Error(failureText);

  async function start() {
    const sdk = getEZOpenSDKModule();
    if (!sdk?.decryptAlarmImage) throw fail();
    await sdk.setAccessToken?.(await initializeCameraSdk());
  }

  async function readCode(deviceId: string): Promise<string> {
    const answer = await getCameraDetail({ containerId: siteId, deviceId });
    const encoded = isSuccessResponse(answer) ? toText(answer.data?.validateCode) : '';
    if (!encoded) throw fail();
    try {
      return atob(encoded);
    } catch {
      throw fail();
    }
  }

  return async (address: string, device: unknown): Promise<string> => {
    const deviceId = toText(device);
    if (!siteId || !deviceId) throw fail();
    const [code] = await Promise.all([shareUntilFailure(codes, deviceId, () => readCode(deviceId)), shareUntilFailure(starts, '', start)]);
    return decryptAlarmImage(address, code);
  };
}
