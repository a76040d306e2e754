/*
 * Covers the loading of a preview, the choice of a camera from a list, and the decryption of its
 * code. The platform and the camera requests are replaced, but the cipher is real: the list
 * encrypts to whatever public key it receives, so a readable code proves that the preview sent a
 * key matching the one it decrypts with. Each test starts from answers that lead to a working
 * preview and spoils one of them.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getEZOpenSDKModule, findPlayerView } from '@/platform/camera';
import { getCameraList, getYsAppKey, getYsToken, type CameraListItem } from '@/services/api/camera';
import { sm2 } from '@/services/ciphers';
import { decryptCameraValidateCode, loadCameraPreview, resolveCameraPlayback, selectCameraTarget } from './cameras';

vi.mock('@/platform/camera', () => ({ getEZOpenSDKModule: vi.fn(), findPlayerView: vi.fn() }));
vi.mock('@/services/api/camera', () => ({ getCameraList: vi.fn(), getYsAppKey: vi.fn(), getYsToken: vi.fn() }));

/**
 * The ids are text here while the list holds the number 12, so a match has to work across both.
 */
const target = { homeId: '7', deviceId: '12' };
const initialize = vi.fn();

/** The service lists one camera, its code encrypted to whatever key it was sent. */
const list = (camera: Partial<CameraListItem> = {}) =>
  vi.mocked(getCameraList).mockImplementation(async ({ publicKey }) => ({
    success: true,
    data: [
      { deviceId: 12, deviceSerial: 'C1', deviceName: 'Gate', channelNo: 0, status: 1, validateCode: `04${sm2.doEncrypt('ABCDEF', publicKey, 0)}`, ...camera },
    ],
  }));

/**
 * Turns success and failure alike into a plain value to compare: an object when the preview loads,
 * otherwise the message and the camera's name.
 */
const outcome = (signal?: AbortSignal) =>
  loadCameraPreview(target, signal).then(
    ({ token, validateCode, cameraNo }) => ({ token, validateCode, cameraNo }),
    ({ message, deviceName }) => [message, deviceName],
  );

beforeEach(() => {
  vi.resetAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A view that draws nothing is enough to count as present; null stands for a device without one.
  vi.mocked(findPlayerView).mockReturnValue(() => null);
  vi.mocked(getEZOpenSDKModule).mockReturnValue({ initialize });
  vi.mocked(getYsAppKey).mockResolvedValue({ code: '200', data: 'key' });
  // The spaces are there to be trimmed: the preview must yield 'token'.
  vi.mocked(getYsToken).mockResolvedValue({ code: '200', data: ' token ' });
  list();
});

describe('a preview', () => {
  it('brings everything that the player needs', async () => {
    // The listed channel is 0, yet the player gets camera number 1.
    expect(await outcome()).toEqual({ token: 'token', validateCode: 'ABCDEF', cameraNo: 1 });
    expect(initialize).toHaveBeenCalledOnce();
  });

  it('asks for nothing where no camera can be shown', async () => {
    vi.mocked(findPlayerView).mockReturnValue(null);
    expect(await outcome()).toEqual(['CAMERA_UNAVAILABLE', '']);
    expect(getCameraList).not.toHaveBeenCalled();
  });

  it.each([
    ['an offline camera', { status: '0' }, ['CAMERA_OFFLINE', 'Gate']],
    ['a camera without a code', { validateCode: '' }, ['CAMERA_UNAVAILABLE', 'Gate']],
    ['another camera only', { deviceId: 13 }, ['CAMERA_UNAVAILABLE', '']],
  ])('says what is wrong with %s', async (_what, camera, expected) => {
    // Changes one field of the listed camera. The failure carries the name 'Gate' only when the
    // camera matched the target; with id 13 there is nothing to name.
    list(camera);
    expect(await outcome()).toEqual(expected);
  });

  it('trusts a token only under the code 200', async () => {
    // The true flag would do for the camera list, but it doesn't make up for a wrong code here.
    vi.mocked(getYsToken).mockResolvedValue({ success: true, code: '1', data: 'token' });
    expect(await outcome()).toEqual(['CAMERA_UNAVAILABLE', '']);
  });

  it('counts as cancelled once nobody waits for it, whatever the service says', async () => {
    const abort = new AbortController();
    vi.mocked(getCameraList).mockImplementation(async () => {
      // Aborts while the list is being read and then fails the request as well. The cancellation
      // has to win over the network error.
      abort.abort();
      throw new Error('network');
    });
    expect(await outcome(abort.signal)).toEqual(['CAMERA_CANCELLED', '']);
  });
});

it('chooses a camera by one rule only', () => {
  const cameras = [{ deviceId: 1, deviceSerial: 'A' }, { deviceId: 12, deviceSerial: 'B' }, { deviceSerial: 'C' }];
  const choose = (by?: Parameters<typeof selectCameraTarget>[1]) => selectCameraTarget(cameras, by)?.deviceSerial;
  // A given id decides alone: '9' matches nothing, and the serial 'A' beside it isn't tried. An
  // empty id leaves the choice to the serial, and without any wish the first camera is taken.
  expect([choose({ deviceId: '12' }), choose({ deviceId: '9', deviceSerial: 'A' }), choose({ deviceId: '', deviceSerial: 'C' }), choose()]).toEqual([
    'B',
    undefined,
    'C',
    'A',
  ]);
});

it('drops the mark of a ciphertext, unless the ciphertext itself begins so', () => {
  // Knows two ciphertexts and yields undefined for others. So '04ab' is readable only without its
  // first two characters and '04cd' only with them, while '04ef' fails both ways and gives empty
  // text.
  const keys = { decryptionFunc: vi.fn((text: string) => ({ ab: 'plain', '04cd': 'whole' })[text]) };
  expect(['04ab', 'ab', '04cd', '04ef', ''].map((text) => decryptCameraValidateCode(keys, text))).toEqual(['plain', 'plain', 'whole', '', '']);
  // Forgets the calls made so far but keeps the answers, so the last check counts the playback
  // alone.
  keys.decryptionFunc.mockClear();
  // A typed code is used as it stands, without decrypting the stored one. The missing serial
  // becomes empty text and the missing channel becomes 1.
  expect(resolveCameraPlayback({ validateCode: '04ab' }, keys, 'typed')).toEqual({ deviceSerial: '', validateCode: 'typed', cameraNo: 1 });
  expect(keys.decryptionFunc).not.toHaveBeenCalled();
});
