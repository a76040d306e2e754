import { toText } from '@/lib/text';
import type { CameraListItem } from '@/services/api/camera';
import { toSecureAddress } from '@/services/secureAddress';
import { FILE_VIEW_URL, getApiBaseUrl } from '@/services/serverArea';

const CAPTURE_EVERY_MS = 300_000;
const SHOWN_FOR_MS = 6_600_000;
const SCOPES_KEPT = 4;
const LONGEST_FILE_ID = 512;
/** A camera that never answers must not hold up all others. */
const LONGEST_CAPTURE_MS = 30_000;

export type CoverCamera = Pick<CameraListItem, 'deviceId' | 'deviceSerial' | 'channelNo' | 'status' | 'fileId'>;

type CameraCoverEntry = {
  uri: string;
  capturedAt: number;
  deviceId?: CoverCamera['deviceId'];
  /** The stored picture that belongs to it. */
  fileId?: string;
  /** It stands for the stored picture, not for one that was taken here. */
  fromBackend?: boolean;
};

type CoverCache = {
  cache: Map<string, CameraCoverEntry>;
  /** When each camera was last asked for a picture. */
  attempts: Map<string, number>;
  listeners: Set<() => void>;
  /** The newest pending save of each camera. */
  saves: Map<string, Promise<void>>;
};

type LoadOptions = {
  /** However short the time since the last picture. */
  force?: boolean;
  prepare?: () => Promise<string>;
  isCurrent?: () => boolean;
};

type LoaderOptions = {
  /** Gives the maker's access token. */
  prepare: () => Promise<string>;
  capture: (serial: string, channel: number, token: string) => Promise<string>;
  /** Loads a picture into the image cache. A browser resolves with nothing: that is success. */
  prefetch: (address: string) => Promise<unknown>;
  now?: () => number;
  /** Loaders of one scope share their covers; one without a scope keeps its own. */
  scope?: string;
  resolveFile?: (fileId: CoverCamera['fileId']) => string | undefined;
  save?: (camera: CoverCamera, address: string, signal: AbortSignal) => Promise<string | undefined>;
};

export type CameraCoverLoader = {
  subscribe: (listener: () => void) => () => void;
  get: (camera: CoverCamera) => string | undefined;
  load: (camera: CoverCamera, signal: AbortSignal, options?: LoadOptions) => Promise<void>;
};

export const isWebAddress = (address: unknown): address is string => typeof address === 'string' && /^https?:\/\//i.test(address);

const getChannel = ({ channelNo }: CoverCamera) => Number(channelNo) || 1;

const cameraCoverKey = (camera: CoverCamera) => JSON.stringify([camera.deviceSerial ?? null, getChannel(camera)]);

/** The id of a stored file, trimmed; null for what could lead elsewhere. */
export function readFileId(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const id = value.trim();
  const isUsable = id !== '' && id.length <= LONGEST_FILE_ID && !/^[a-z][a-z\d+.-]*:|[/\\\u0000-\u001f]/i.test(id);
  return isUsable ? id : null;
}

export function getCameraCoverFileUri(fileId: unknown, baseUrl = getApiBaseUrl()): string | undefined {
  const id = readFileId(fileId);
  return id === null ? undefined : `${baseUrl}${FILE_VIEW_URL}${id}`;
}

const createCache = (): CoverCache => ({ cache: new Map(), attempts: new Map(), listeners: new Set(), saves: new Map() });

const scopes = new Map<string, CoverCache>();

function getScope(scope: string | undefined): CoverCache {
  if (scope === undefined) return createCache();
  const known = scopes.get(scope) ?? createCache();
  scopes.set(scope, known);
  if (scopes.size > SCOPES_KEPT) scopes.delete(scopes.keys().next().value!);
  return known;
}

/** Covers show the inside of homes: nothing of them stays for the next account on this phone. */
export const forgetCameraCovers = () => scopes.clear();

/** The maker's module takes one picture at a time. */
let queue: Promise<unknown> = Promise.resolve();

function withinTime<T>(work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const limit = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('The camera did not answer')), LONGEST_CAPTURE_MS);
  });
  return Promise.race([work, limit]).finally(() => clearTimeout(timer));
}

/** Recent stills of cameras: taken when they are due, shown at once, then stored by the service. */
export function createCameraCoverLoader({ prepare, capture, prefetch, now = Date.now, scope, resolveFile, save }: LoaderOptions): CameraCoverLoader {
  const covers = getScope(scope);
  const { cache, attempts, saves } = covers;
  const tell = () => [...covers.listeners].forEach((listener) => listener());

  function findEntry(camera: CoverCamera): CameraCoverEntry | undefined {
    if (!camera.deviceId || Number(camera.channelNo)) return cache.get(cameraCoverKey(camera));
    return [...cache.values()].find(({ deviceId }) => deviceId === camera.deviceId);
  }

  function get(camera: CoverCamera): string | undefined {
    let entry = findEntry(camera);
    const stored = resolveFile?.(camera.fileId);
    if (stored && (!entry || (entry.fromBackend && entry.fileId !== camera.fileId))) {
      entry = { uri: stored, capturedAt: now(), deviceId: camera.deviceId, fileId: camera.fileId as string, fromBackend: true };
      cache.set(cameraCoverKey(camera), entry);
    }
    if (entry && now() - entry.capturedAt < SHOWN_FOR_MS) return entry.uri;
    return resolveFile?.(entry?.fileId) ?? resolveFile?.(camera.fileId);
  }

  async function saveEntry(camera: CoverCamera, entry: CameraCoverEntry, signal: AbortSignal, isCurrent: () => boolean) {
    const isShown = () => isCurrent() && cache.get(cameraCoverKey(camera)) === entry;
    if (signal.aborted || !isShown()) return;
    const fileId = await save!(camera, entry.uri, signal);
    if (!fileId || !isShown()) return;
    entry.fileId = fileId;
    const stored = resolveFile?.(fileId);
    if (stored && (await prefetch(stored).catch(() => false)) !== false && isShown()) entry.uri = stored;
    tell();
  }

  async function run(camera: CoverCamera, signal: AbortSignal, { force = false, prepare: getToken = prepare, isCurrent = () => true }: LoadOptions) {
    const key = cameraCoverKey(camera);
    const isWanted = () => !signal.aborted && isCurrent();
    if (!isWanted() || Number(camera.status) !== 1 || !camera.deviceSerial) return;
    if (!force && now() - (attempts.get(key) ?? -Infinity) < CAPTURE_EVERY_MS) return;
    try {
      const token = await withinTime(getToken());
      if (!isWanted()) return;
      const capturedAt = now();
      attempts.set(key, capturedAt);
      const captured = await withinTime(capture(camera.deviceSerial, getChannel(camera), token));
      if (!isWanted() || !isWebAddress(captured)) return;
      const address = toSecureAddress(captured);
      if ((await withinTime(prefetch(address))) === false || !isWanted()) return;
      const fileId = cache.get(key)?.fileId ?? toText(camera.fileId);
      const entry: CameraCoverEntry = { uri: address, capturedAt, deviceId: camera.deviceId, fileId };
      cache.set(key, entry);
      tell();
      if (!save || !camera.deviceId) return;
      const saving: Promise<void> = (saves.get(key) ?? Promise.resolve())
        .then(() => saveEntry(camera, entry, signal, isCurrent))
        .catch(() => {})
        .finally(() => saves.get(key) === saving && saves.delete(key));
      saves.set(key, saving);
    } catch {
      if (isWanted()) attempts.set(key, now());
    } finally {
      // Whoever was interrupted may try again at once.
      if (!isWanted()) attempts.delete(key);
    }
  }

  return {
    subscribe(listener) {
      covers.listeners.add(listener);
      return () => void covers.listeners.delete(listener);
    },
    get,
    load(camera, signal, options = {}) {
      const own = queue.then(() => run(camera, signal, options)).catch(() => {});
      queue = own;
      return own;
    },
  };
}
