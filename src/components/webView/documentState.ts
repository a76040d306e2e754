import { buildPostMessageScript, type WebViewBridgeMessage } from '@/models/webBridge/messages';

const RESTART_MS = 120;
const CRASH_WINDOW_MS = 30_000;
const RESTARTS = 2;

export type DocumentEvents = {
  onLoadStart?: () => void;
  onLoad?: () => void;
  /** False may be told several times in a row. */
  onReadyChange?: (isReady: boolean) => void;
  onError?: () => void;
  onHttpError?: () => void;
};

type Surroundings = {
  run: (script: string) => void;
  /** Takes the web view off the screen, or puts a new one there. */
  showView: (isShown: boolean) => void;
  events: () => DocumentEvents;
};

/** Follows the document of one web view: messages wait until it is ready, and none reaches a later document. */
export function createDocumentState({ run, showView, events }: Surroundings) {
  let hasStarted = false;
  let isLoaded = false;
  let hasFailed = false;
  /** A phone tells that a load has begun only once the answer is there, and of a failure before that. */
  let failedBeforeStart = '';
  let isReady = false;
  let canGoBack = false;
  let waiting: string[] = [];
  let crashTimes: number[] = [];
  let restart: ReturnType<typeof setTimeout> | undefined;

  function withdraw() {
    isReady = false;
    events().onReadyChange?.(false);
  }

  const isLoading = () => hasStarted && !isLoaded && !hasFailed;

  function fail(how: 'onError' | 'onHttpError', address = '') {
    if (!isLoading()) failedBeforeStart = address;
    hasFailed = true;
    waiting = [];
    withdraw();
    events()[how]?.();
  }

  function forgetDocument() {
    clearTimeout(restart);
    failedBeforeStart = '';
    waiting = [];
    isLoaded = false;
    canGoBack = false;
  }

  return {
    isReady: () => isReady,
    isLoading,
    canGoBack: () => canGoBack,
    setCanGoBack(value: boolean) {
      canGoBack = value;
    },

    post(message: WebViewBridgeMessage) {
      const script = buildPostMessageScript(message);
      if (isReady) run(script);
      else waiting.push(script);
    },

    loadStart(address = '') {
      const isOver = address !== '' && address === failedBeforeStart;
      failedBeforeStart = '';
      if (isOver) return;
      if (hasStarted) waiting = [];
      hasStarted = true;
      isLoaded = false;
      hasFailed = false;
      withdraw();
      events().onLoadStart?.();
    },

    load() {
      if (hasFailed) return;
      isLoaded = true;
      events().onLoad?.();
    },

    loadEnd() {
      if (!isLoaded || hasFailed) {
        waiting = [];
        withdraw();
        return;
      }
      isReady = true;
      for (const script of waiting.splice(0)) run(script);
      events().onReadyChange?.(true);
    },

    fail,

    reload() {
      forgetDocument();
      hasFailed = false;
      withdraw();
    },

    /** A page that takes its process down again and again stays away. */
    renderProcessGone() {
      forgetDocument();
      hasFailed = true;
      withdraw();
      showView(false);
      const now = Date.now();
      crashTimes = crashTimes.filter((time) => now - time < CRASH_WINDOW_MS);
      if (crashTimes.length >= RESTARTS) {
        events().onError?.();
        return;
      }
      crashTimes.push(now);
      restart = setTimeout(() => showView(true), RESTART_MS);
    },

    end() {
      forgetDocument();
    },
  };
}
