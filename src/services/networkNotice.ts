export type NetworkNoticeMode = 'server' | 'timeout' | 'notFound';
export type NetworkNoticeState = { mode: NetworkNoticeMode | null; visible: boolean };

/** One slow failure among good answers must not flash the banner. */
export const SERVER_NOTICE_DEBOUNCE_MS = 600;

const hidden: NetworkNoticeState = { mode: null, visible: false };
const listeners = new Set<() => void>();
let state = hidden;
let pendingServer: ReturnType<typeof setTimeout> | null = null;

function setState(next: NetworkNoticeState) {
  state = next;
  for (const listener of [...listeners]) {
    try {
      listener();
    } catch (error) {
      console.error(error);
    }
  }
}

function cancelPendingServer() {
  if (pendingServer) clearTimeout(pendingServer);
  pendingServer = null;
}

export const getNetworkNoticeState = () => state;

export function subscribeNetworkNotice(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export function showNetworkNotice(mode: NetworkNoticeMode) {
  if (state.visible && state.mode === mode) return;
  if (mode !== 'server') {
    setState({ mode, visible: true });
    return;
  }
  cancelPendingServer();
  pendingServer = setTimeout(() => {
    pendingServer = null;
    setState({ mode: 'server', visible: true });
  }, SERVER_NOTICE_DEBOUNCE_MS);
}

export function clearNetworkNotice(mode?: NetworkNoticeMode) {
  cancelPendingServer();
  if (state.visible && (!mode || state.mode === mode)) setState(hidden);
}

const quietSignals = new WeakSet<AbortSignal>();
let isStartingQuietly = false;

/** For what the app asks again by itself: calls that `read` makes at once, or later with the same signal, raise no notice when they fail. */
export function quietly<T>(signal: AbortSignal, read: (signal: AbortSignal) => Promise<T>): Promise<T> {
  quietSignals.add(signal);
  isStartingQuietly = true;
  try {
    return read(signal);
  } finally {
    isStartingQuietly = false;
  }
}

/** To be asked as soon as a call begins. */
export const isQuietCall = (signal?: AbortSignal) => isStartingQuietly || (signal !== undefined && quietSignals.has(signal));
