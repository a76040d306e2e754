import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { getYsAppKey, getYsToken } from '@/services/api/camera';
import { getEzvizInitConfig, getEZOpenSDKModule } from '@/services/cameraSdk';

const TOKEN_KEPT_MS = 300_000;

/** A new access token for the maker's cloud. Neither it nor the key ever enters the cache, which outlives the page. */
export async function readCameraToken(signal?: AbortSignal): Promise<string> {
  const token = toText(requireSuccess(await getYsToken(signal)));
  if (!token) throw new Error('Camera SDK unavailable');
  return token;
}

type Options = { signal?: AbortSignal; isWanted?: () => boolean };

/** Starts the maker's module; yields its access token. */
export async function initializeCameraSdk({ signal, isWanted = () => !signal?.aborted }: Options = {}): Promise<string> {
  const [answer, token] = await Promise.all([getYsAppKey(signal), readCameraToken(signal)]);
  if (!isWanted()) throw new Error('Camera request cancelled');
  const appKey = toText(requireSuccess(answer));
  const sdk = getEZOpenSDKModule();
  if (!appKey || !sdk?.initialize) throw new Error('Camera SDK unavailable');
  const { apiUrl, authUrl } = getEzvizInitConfig();
  if ((await sdk.initialize(appKey, apiUrl, authUrl)) === false) throw new Error('Camera SDK initialization failed');
  return token;
}

/** Starts the maker's module where needed and gives its access token; everybody who asks meanwhile waits for the same start. */
export function createSdkStart(isWanted: () => boolean, now = Date.now) {
  let token = '';
  let since = 0;
  let starting: Promise<string> | null = null;

  async function start(): Promise<string> {
    token = await initializeCameraSdk({ isWanted });
    since = now();
    return token;
  }

  return (): Promise<string> => {
    if (token && now() - since < TOKEN_KEPT_MS) return Promise.resolve(token);
    starting ??= start().finally(() => {
      starting = null;
    });
    return starting;
  };
}
