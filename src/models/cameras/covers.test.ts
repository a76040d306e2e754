import { beforeEach, expect, it, vi } from 'vitest';
import { createCameraCoverLoader, forgetCameraCovers, getCameraCoverFileUri, type CoverCamera } from './covers';

const MINUTE = 60_000;
const signal = new AbortController().signal;
const gate: CoverCamera = { deviceId: 'd1', deviceSerial: 'C1', channelNo: 1, status: 1, fileId: 'stored' };

let clock = 0;
const capture = vi.fn(async (serial: string, _channel: number, token: string) => `http://maker/${serial}/${token}/${clock / MINUTE}`);
const makeLoader = (more: Partial<Parameters<typeof createCameraCoverLoader>[0]> = {}) =>
  createCameraCoverLoader({
    prepare: async () => 'token',
    capture,
    prefetch: async () => undefined,
    now: () => clock,
    scope: 'home',
    resolveFile: (id) => getCameraCoverFileUri(id, ''),
    ...more,
  });

beforeEach(() => {
  forgetCameraCovers();
  capture.mockClear();
  clock = 0;
});

it('shows the stored picture, then a fresh one, and the stored one again when that has aged', async () => {
  const loader = makeLoader();
  const stored = '/file-service/file/view?id=stored';
  expect(loader.get(gate)).toBe(stored);
  await loader.load(gate, signal);
  expect(loader.get(gate)).toBe('https://maker/C1/token/0');
  // Another screen of the same home, and a record without a channel.
  expect(makeLoader().get({ deviceId: 'd1' })).toBe('https://maker/C1/token/0');
  expect(makeLoader({ scope: 'other' }).get({ deviceId: 'd1' })).toBeUndefined();
  clock = 110 * MINUTE - 1;
  expect(loader.get(gate)).toBe('https://maker/C1/token/0');
  clock += 1;
  expect(loader.get(gate)).toBe(stored);
});

it('takes a picture every five minutes at most, unless it must; never of an offline camera', async () => {
  const loader = makeLoader();
  await loader.load(gate, signal);
  clock = 5 * MINUTE - 1;
  await loader.load(gate, signal);
  expect(capture).toHaveBeenCalledTimes(1);
  await loader.load(gate, signal, { force: true, prepare: async () => 'own' });
  expect(loader.get(gate)).toContain('/own/');
  clock += 5 * MINUTE;
  await loader.load({ ...gate, status: 0 }, signal);
  expect(capture).toHaveBeenCalledTimes(2);
  await loader.load(gate, signal);
  expect(capture).toHaveBeenCalledTimes(3);
});

it('counts a picture that was no use as an attempt, an interrupted one not', async () => {
  const loader = makeLoader({ capture: capture.mockResolvedValueOnce('file:///no') });
  await loader.load(gate, signal);
  await loader.load(gate, signal);
  expect(capture).toHaveBeenCalledTimes(1);

  clock += 5 * MINUTE;
  const left = new AbortController();
  await makeLoader({ prepare: async () => (left.abort(), 'token') }).load(gate, left.signal);
  expect(capture).toHaveBeenCalledTimes(1);
  await loader.load(gate, signal);
  expect(capture).toHaveBeenCalledTimes(2);
});

it('stores a picture beside the next capture and then shows the stored one, unless a newer one is there', async () => {
  let store = (_id: string) => {};
  const loader = makeLoader({ save: () => new Promise((resolve) => (store = resolve)) });
  const changed = vi.fn();
  loader.subscribe(changed);
  await loader.load(gate, signal);
  await Promise.resolve();
  store('new');
  await vi.waitFor(() => expect(loader.get(gate)).toBe('/file-service/file/view?id=new'));
  expect(changed).toHaveBeenCalledTimes(2);
  await loader.load(gate, signal, { force: true });
  await loader.load(gate, signal, { force: true, prepare: async () => 'newest' });
  store('late');
  await new Promise((resolve) => setTimeout(resolve));
  expect(loader.get(gate)).toContain('/newest/');
});

it('forgets a camera that never answers, for the sake of the others', async () => {
  vi.useFakeTimers();
  const loader = makeLoader();
  capture.mockReturnValueOnce(new Promise(() => {}));
  const loads = Promise.all([loader.load(gate, signal), loader.load({ ...gate, deviceSerial: 'C2', deviceId: 'd2' }, signal)]);
  await vi.advanceTimersByTimeAsync(30_000);
  await loads;
  vi.useRealTimers();
  expect(loader.get({ deviceId: 'd2' })).toContain('/C2/');
});

it.each(['', ' ', 'a/b', 'a\\b', 'https:x', 'a\nb', 'x'.repeat(513), 7, null])('leads nowhere with the file id %j', (id) => {
  expect(getCameraCoverFileUri(id, '')).toBeUndefined();
});
