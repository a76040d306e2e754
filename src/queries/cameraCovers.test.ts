import { Image } from 'react-native';
import { beforeEach, expect, it, vi } from 'vitest';
import { downloadFile } from '@/platform/appFiles';
import { bindCameraFile } from '@/services/api/camera';
import { upload } from '@/services/api/common';
import { saveCameraCoverFile } from './cameraCovers';

vi.mock('@/platform/appFiles', () => ({ downloadFile: vi.fn() }));
vi.mock('@/services/api/camera', () => ({ bindCameraFile: vi.fn() }));
vi.mock('@/services/api/common', () => ({ upload: vi.fn() }));

const remove = vi.fn();
/**
 * The size is exactly the largest one allowed, so the good case also proves that the limit is
 * inclusive; one byte more is refused below.
 */
const file = { uri: 'file:///picture', size: 10_485_760, type: 'image/webp', remove };
const save = (isCurrent = () => true) => saveCameraCoverFile({ deviceId: 'd1', uri: 'https://maker/1', signal: new AbortController().signal, isCurrent });

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(downloadFile).mockResolvedValue(file);
  // The id is a number here, while the caller must get the text '42'. This answer has a code but
  // no flag and the binding's has a flag but no code, so both forms of success are covered.
  vi.mocked(upload).mockResolvedValue({ code: '200', data: { id: 42 as never } });
  vi.mocked(bindCameraFile).mockResolvedValue({ success: true, data: true });
  // Calls back at once, so the time limit for decoding never comes into play.
  vi.spyOn(Image, 'getSize').mockImplementation(((_uri: string, found: (width: number, height: number) => void) => found(640, 360)) as never);
});

it('stores the picture and makes it the camera’s', async () => {
  expect(await save()).toBe('42');
  expect(vi.mocked(upload).mock.calls[0]![0]).toMatchObject({ type: 'image/webp', name: expect.stringMatching(/^camera-cover-upload-\d+-\d+\.webp$/) });
  expect(bindCameraFile).toHaveBeenCalledWith({ deviceId: 'd1', fileId: '42' }, expect.anything(), expect.anything());
  expect(remove).toHaveBeenCalledOnce();
});

it.each([
  ['is too large', () => vi.mocked(downloadFile).mockResolvedValue({ ...file, size: file.size + 1 })],
  ['can’t be shown', () => vi.spyOn(Image, 'getSize').mockImplementation(((_uri: string, _found: unknown, fail: () => void) => fail()) as never)],
  ['gets an id that leads elsewhere', () => vi.mocked(upload).mockResolvedValue({ code: '200', data: { id: 'a/b' } })],
  ['is refused by its flag', () => vi.mocked(upload).mockResolvedValue({ code: '200', success: false, data: { id: 'a' } })],
  ['is not bound', () => vi.mocked(bindCameraFile).mockResolvedValue({ code: '200', data: 'true' as never })],
  ['can’t be sent', () => vi.mocked(upload).mockRejectedValue(new Error('offline'))],
])('leaves nothing behind of a picture that %s', async (_what, arrange) => {
  arrange();
  expect(await save()).toBeUndefined();
  // Holds for failures before, during and after the upload: removal must not depend on how far the
  // save came.
  expect(remove).toHaveBeenCalledOnce();
});

it('touches nothing for somebody who has left', async () => {
  expect(await save(() => false)).toBeUndefined();
  expect(downloadFile).not.toHaveBeenCalled();
});
