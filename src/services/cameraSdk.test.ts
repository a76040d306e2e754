/*
 * Checks which camera cloud goes with a server address, and in which order `captureCamera` refuses
 * a call. The platform's camera module is mocked, so no SDK is needed.
 */
import { expect, it, vi } from 'vitest';
import { getEZOpenSDKModule } from '@/platform/camera';
import { captureCamera, getEzvizInitConfig } from './cameraSdk';
import { setUserApiBaseUrl } from './serverArea';

vi.mock('@/platform/camera', () => ({ getEZOpenSDKModule: vi.fn() }));

// The maker's own domain is the one of the Asian area.
it.each([
  ['https://api.elsewhere.com.au', 'au'],
  ['https://api.elsewhere.CN', 'cn'],
  ['https://any.example.com', 'cn'],
  ['https://api.elsewhere.com', 'au'],
])('takes the camera cloud that belongs to %s', async (address, area) => {
  // The address in capitals works because `getEzvizInitConfig` lower-cases it before comparing.
  await setUserApiBaseUrl(address);
  expect(getEzvizInitConfig()).toEqual({ area, apiUrl: `https://api.${area}.example.com`, authUrl: `https://auth.${area}.example.com` });
});

it('names what keeps it from taking a picture', async () => {
  const capture = (channel: number) => captureCamera('C1', channel, 'token').catch(({ message }: Error) => message);
  // The bare mock returns undefined, so the missing module is reported first, although channel 0
  // is invalid too.
  expect(await capture(0)).toBe('Camera capture unavailable');
  vi.mocked(getEZOpenSDKModule).mockReturnValue({ captureCamera: async () => 'https://picture' });
  expect([await capture(0), await capture(1.5), await capture(1)]).toEqual([
    'Invalid camera capture parameters',
    'Invalid camera capture parameters',
    'https://picture',
  ]);
});
