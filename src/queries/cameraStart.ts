import { isSuccessResponse } from '@/models/security/answers';
import { getYsAppKey, getYsToken } from '@/services/api/camera';
import { getEzvizInitConfig, getEZOpenSDKModule } from '@/services/cameraSdk';

const TOKEN_KEPT_MS = 300_000;

/** Starts the maker's module and gives its access token; everybody who asks meanwhile waits for the same start. */
export function createSdkStart(isWanted: () => boolean, now = Date.now) {
  let token = '';
  let since = 0;
  let starting: Promise<string> | null = null;

  async function start(): Promise<string> {
    const [key, access] = await Promise.all([getYsAppKey(), getYsToken()]);
    if (!isWanted()) throw new Error('Camera request cancelled');
    const sdk = getEZOpenSDKModule();
    if (!isSuccessResponse(key) || !isSuccessResponse(access) || !key.data || !access.data || !sdk?.initialize) throw new Error('Camera SDK unavailable');
    const { apiUrl, authUrl } = getEzvizInitConfig();
    if ((await sdk.initialize(key.data, apiUrl, authUrl)) === false) throw new Error('Camera SDK initialization failed');
    token = access.data;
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
