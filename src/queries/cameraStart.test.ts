/*
 * Tests the shared start of the camera module together with the resolver for encrypted pictures,
 * which depends on that start. Only the platform module and the camera requests are replaced, so
 * the code between them runs for real. Tokens are numbered and codes carry their camera's id, so a
 * result shows which answer it was made from and whether a new one was fetched.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getEZOpenSDKModule } from '@/platform/camera';
import { getCameraDetail, getYsAppKey, getYsToken } from '@/services/api/camera';
import { getApiBaseUrl } from '@/services/serverArea';
import { createAlarmImageResolver } from './alarmImages';
import { createSdkStart } from './cameraStart';

vi.mock('@/platform/camera', () => ({ getEZOpenSDKModule: vi.fn() }));
vi.mock('@/services/api/camera', () => ({ getCameraDetail: vi.fn(), getYsAppKey: vi.fn(), getYsToken: vi.fn() }));

const sdk = { initialize: vi.fn(), setAccessToken: vi.fn(), decryptAlarmImage: vi.fn() };
const message = (error: Error) => error.message;

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(getEZOpenSDKModule).mockReturnValue(sdk);
  vi.mocked(getYsAppKey).mockResolvedValue({ code: '200', data: 'key' });
  // Counts afresh for each test: 'token 2' means that the service was asked a second time.
  let tokens = 0;
  vi.mocked(getYsToken).mockImplementation(async () => ({ code: '200', data: `token ${++tokens}` }));
  // The code is sent in Base64, as the resolver decodes it before use.
  vi.mocked(getCameraDetail).mockImplementation(async ({ deviceId }) => ({ code: '200', data: { validateCode: btoa(`code ${deviceId}`) } }));
  sdk.decryptAlarmImage.mockImplementation(async (address: string, code: string) => `${address} opened with ${code}`);
});

describe('the start of the maker’s module', () => {
  it('is shared, and counts for five minutes', async () => {
    // The clock is handed in, so five minutes pass without waiting.
    let clock = 0;
    const start = createSdkStart(
      () => true,
      () => clock,
    );
    // Three callers arrive before the first start has ended and get its one token.
    expect(await Promise.all([start(), start(), start()])).toEqual(['token 1', 'token 1', 'token 1']);
    // The token's age must be below 300,000 ms: at 299,999 it is still used, at 300,000 a new
    // start fetches the next.
    clock = 299_999;
    expect(await start()).toBe('token 1');
    expect(sdk.initialize).toHaveBeenCalledOnce();
    clock = 300_000;
    expect(await start()).toBe('token 2');
  });

  it('fails with its reason, and may be tried again', async () => {
    // The key and token are requested even so; the question is put after they arrive and before
    // the module is touched.
    let isWanted = false;
    const start = createSdkStart(() => isWanted);
    expect(await start().catch(message)).toBe('Camera request cancelled');
    expect(sdk.initialize).not.toHaveBeenCalled();
    isWanted = true;
    // Only a plain false counts as failure. The mock otherwise yields undefined, which passes as a
    // start.
    sdk.initialize.mockResolvedValueOnce(false);
    expect(await start().catch(message)).toBe('Camera SDK initialization failed');
    vi.mocked(getYsAppKey).mockResolvedValueOnce({ code: '200', data: '' });
    expect(await start().catch(message)).toBe('Camera SDK unavailable');
    // The three failed tries have used up tokens too, so just the word is compared, not the
    // number.
    expect(await start()).toMatch('token');
  });
});

describe('encrypted alarm pictures', () => {
  it('need one start for a site and one code for each camera', async () => {
    const resolve = createAlarmImageResolver('7', 'unavailable');
    // The second camera id is the first one with spaces around it. Trimmed, both share one code,
    // so three pictures need two camera reads.
    const seen = await Promise.all([resolve('https://a', 'c1'), resolve(' b ', ' c1 '), resolve('/c', 'c2')]);
    expect(seen).toEqual(['https://a opened with code c1', `${getApiBaseUrl()}/b opened with code c1`, `${getApiBaseUrl()}/c opened with code c2`]);
    expect([sdk.initialize, vi.mocked(getCameraDetail)].map(({ mock }) => mock.calls.length)).toEqual([1, 2]);
  });

  it('ask again after a failure, and for nothing without a camera', async () => {
    const resolve = createAlarmImageResolver('7', 'unavailable');
    expect(await resolve('/a', ' ').catch(message)).toBe('unavailable');
    expect(getYsToken).not.toHaveBeenCalled();
    // The token fails but the code of c1 has been read and stays held. The next call, for c2,
    // therefore starts the module again and is the one that receives the broken code.
    vi.mocked(getYsToken).mockRejectedValueOnce(new Error('offline'));
    expect(await resolve('/a', 'c1').catch(message)).toBe('offline');
    // A lone percent sign isn't Base64, so decoding throws and the resolver's own text is what
    // comes out.
    vi.mocked(getCameraDetail).mockResolvedValueOnce({ code: '200', data: { validateCode: '%' } });
    expect(await resolve('/a', 'c2').catch(message)).toBe('unavailable');
    // For c1 the held code serves, while c2 is read again because its failed read was dropped.
    for (const camera of ['c1', 'c2']) expect(await resolve('/a', camera)).toContain(`code ${camera}`);
  });
});
