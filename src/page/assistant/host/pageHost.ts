/*
 * Takes the messages of the assistant's page, checks each against the present state and answers it
 * through the functions passed in. A scan, a charger's set-up and a camera preview each keep a
 * record with an id and a timer, and no new one starts while a record is open. The app reports
 * back by that id, so late results of an earlier request fall away. Every ending clears its record
 * before it hides the dialog or posts. The host is not ready until setReady is called, loadStart
 * makes it unready again, and end is final.
 */
import { isRecord } from '@/lib/read';
import type { WebViewBridgeMessage } from '@/models/webBridge/messages';
import type { NativeChartFullscreenController } from '@/platform/orientation';
import { isReference, parseChargerProvisioningRequest, type ChargerProvisioningRequest } from '@/services/assistant/chargerProvisioning';
import {
  parseCameraDetailNavigationTarget,
  parseCameraNavigationTarget,
  parseChargerNavigationTarget,
  parseElectricityPriceNavigationTarget,
  type DeviceNavigationTarget,
} from './navigationTargets';
import { createCloseHandshake } from './closeHandshake';
import { createRequestIds } from './requestIds';
import type { BluetoothPickResult, ChargerProvisioningResult, QrScanResult } from './results';

/**
 * A scan without a result by then is answered as cancelled.
 */
const SCAN_MS = 120_000;
const PROVISIONING_MS = 600_000;
/**
 * Time for the picture to show; once it has, the preview may stay open without a limit.
 */
const CAMERA_MS = 9000;
const REMEMBERED_INTERACTIONS = 64;

export type StartupState = 'loading' | 'ready' | 'failed' | 'authentication-required';
/**
 * The check refuses a wrong word but does not notice a missing one, so a new StartupState must be
 * added here too. Otherwise takeStatus drops it.
 */
const startupStates: unknown[] = ['loading', 'ready', 'failed', 'authentication-required'] satisfies StartupState[];

/** What the app shows over the page on its behalf; one at a time. */
export type HostDialog =
  | { kind: 'qr' | 'bluetooth'; id: string }
  | { kind: 'provisioning'; id: string; request: ChargerProvisioningRequest; signal: AbortSignal }
  | { kind: 'camera'; id: string; target: DeviceNavigationTarget };

export type HostScreen =
  | { screen: 'camera-detail'; target: { deviceId: string; deviceName: string; homeId: string } }
  | { screen: 'charger'; target: DeviceNavigationTarget }
  | { screen: 'electricity-price' | 'camera-list'; target: { homeId: string } };

export type PageHostEvents = {
  onRequestLogin?: () => void;
  onClose?: () => void;
  onLoadStart?: () => void;
  onError?: () => void;
  onReadyChange?: (isReady: boolean) => void;
  onStartupStateChange?: (state: StartupState) => void;
  /** The version that the page says it is. */
  onDocumentVersion?: (version: string) => void;
  onChartFullscreenChange?: (isShown: boolean) => void;
  onChartFullscreenBusyChange?: (isBusy: boolean) => void;
};

type Outside = {
  /** Reaches the page once it is ready. */
  post: (type: string, payload?: unknown, requestId?: string) => void;
  /**
   * State is asked for through functions, as the host outlives many changes of it and needs the
   * value of the moment.
   */
  hasView: () => boolean;
  /** Whether the user looks at the page's screen, and at the app. */
  isFocused: () => boolean;
  isForeground: () => boolean;
  show: (dialog: HostDialog | null) => void;
  /** Closes the shown camera preview; fails when that stays on the screen. */
  closeCamera: () => Promise<void>;
  openScreen: (screen: HostScreen) => void;
  /** Tells the page anew which site is selected. */
  sendSite: () => void;
  createFullscreen: (
    owner: { canEnter: () => boolean; onVisible: (isVisible: boolean) => void; onExit: () => void },
    onCapture: () => void,
  ) => NativeChartFullscreenController;
  /**
   * Called anew for each event, so the handlers may change during the host's life.
   */
  events: () => PageHostEvents;
};

const succeeded = { outcome: 'succeeded' };
const failed = { outcome: 'failed' };
const cancelled = { outcome: 'cancelled' } as const;

const provisioningFailures: unknown[] = ['SERIAL_MISMATCH', 'HOST_FAILED', 'NETWORK_FAILED', 'RESULT_UNKNOWN'];

/**
 * Lets only known values through to the page: a success without a valid receiptRef, or a failure
 * with a code such as "OTHER", becomes HOST_FAILED.
 */
function toProvisioningAnswer(result: ChargerProvisioningResult) {
  if (result.outcome === 'succeeded' && isReference(result.receiptRef)) return { outcome: 'succeeded', receiptRef: result.receiptRef };
  if (result.outcome === 'cancelled') return cancelled;
  const code = result.outcome === 'failed' && provisioningFailures.includes(result.code) ? result.code : 'HOST_FAILED';
  return { outcome: 'failed', code };
}

/**
 * Answers what the assistant's page asks of the app. It serves one request at a time, only while the user looks at the page,
 * and each request once. It ends with the page's sign-in: another one gets a host of its own.
 */
export function createPageHost(outside: Outside) {
  const { post, events } = outside;
  const ids = createRequestIds();
  // Session and interaction of each set-up that was started. Like the request ids, they outlast a
  // reload of the page, so loading anew does not allow a second try.
  const interactions = new Set<string>();

  let isOver = false;
  let isReady = false;
  /** One more for each document; answers for an earlier one are not sent. */
  let generation = 0;
  /** An app screen was opened over the page. */
  let isAway = false;
  let scan: { kind: 'qr' | 'bluetooth'; id: string; timer: ReturnType<typeof setTimeout> } | null = null;
  let provisioning: { id: string; abort: AbortController; timer: ReturnType<typeof setTimeout>; isWritten: boolean } | null = null;
  // While isClosing is set, a late report that the picture shows is ignored. With isAnswered false
  // the camera ends without a word to the page.
  let camera: { id: string; isOpened: boolean; isClosing: boolean; isAnswered: boolean; timer: ReturnType<typeof setTimeout> } | null = null;
  // What is restored may fail: a preview that stays or a phone that does not turn back rejects the
  // whole, and the close then fails.
  const closing = createCloseHandshake({
    ask: (id) => post('energy-agent/prepare-close', undefined, id),
    restore() {
      finishScan(cancelled);
      finishProvisioning(cancelled);
      return Promise.all([changeFullscreen('exit'), closeCamera()]);
    },
  });

  // ---- charts in full screen
  let capturedGeneration = 0;
  const fullscreen = outside.createFullscreen(
    {
      // An open request, or a close under way, keeps charts out of full screen; leaving it is not
      // bound to this.
      canEnter: () => isReady && !hasRequest() && outside.isFocused() && outside.isForeground(),
      onVisible: (isVisible) => !isOver && events().onChartFullscreenChange?.(isVisible),
      onExit: () => {
        // A document that was loaded after the capture never asked for full screen, so it is not
        // told that it ended.
        if (!isOver && generation === capturedGeneration) post('energy-agent/chart-fullscreen-change', { active: false });
      },
    },
    () => {
      capturedGeneration = generation;
    },
  );
  const tellBusy = () => !isOver && events().onChartFullscreenBusyChange?.(fullscreen.isBusy());

  function changeFullscreen(change: 'enter' | 'exit'): Promise<{ active: boolean }> {
    // Tells the busy state twice, just after the change has begun and again when it settles. A
    // failure is passed on, so each caller has to handle it.
    const result = fullscreen[change]().finally(tellBusy);
    tellBusy();
    return result;
  }
  const leaveFullscreen = () => void (fullscreen.isBusy() && changeFullscreen('exit').catch(() => {}));

  const hasRequest = () => closing.isActive() || Boolean(camera || scan || provisioning);
  const isFree = () => !hasRequest() && !fullscreen.isBusy();

  // ---- scans
  function finishScan(result?: QrScanResult | BluetoothPickResult) {
    if (!scan) return;
    const { kind, id, timer } = scan;
    clearTimeout(timer);
    // Cleared before any outside code runs: if hiding the dialog makes it report once more,
    // takeScan finds no scan and the page gets one answer.
    scan = null;
    outside.show(null);
    // Without a result the scan ends silently, for when the page itself cancelled it or has gone.
    if (result) post(`energy-agent/${kind}-result`, result, id);
  }

  function startScan(kind: 'qr' | 'bluetooth', id: string | undefined) {
    // These cases get no answer. A Bluetooth scan may start before the page is ready, a code scan
    // may not.
    if (!ids.fitsScan(id) || !outside.isForeground() || (kind === 'qr' && !isReady)) return;
    if (!isFree()) {
      // The id is not taken here, so the page may repeat the request under it.
      post(`energy-agent/${kind}-result`, failed, id);
      return;
    }
    ids.take(id);
    // Runs from the request on, so the time a Bluetooth scan waits for the page to load counts
    // too.
    scan = { kind, id, timer: setTimeout(() => finishScan(cancelled), SCAN_MS) };
    if (isReady) outside.show({ kind, id });
  }

  // ---- setting up a charger
  function finishProvisioning(result?: ChargerProvisioningResult) {
    if (!provisioning) return;
    const { id, abort, timer, isWritten } = provisioning;
    clearTimeout(timer);
    provisioning = null;
    // Fires however the set-up ended, success included, so whoever holds the signal learns that
    // the request is over.
    abort.abort();
    outside.show(null);
    // Nobody can tell any more what the charger has taken.
    const told = isWritten && result?.outcome === 'cancelled' ? ({ outcome: 'failed', code: 'RESULT_UNKNOWN' } as const) : result;
    if (told) post('energy-agent/provision-charger-result', toProvisioningAnswer(told), id);
  }

  function startProvisioning({ requestId: id, payload }: WebViewBridgeMessage) {
    if (!ids.fits(id)) return;
    const request = parseChargerProvisioningRequest(payload);
    const timeLeft = request ? Date.parse(request.expiresAt) - Date.now() : 0;
    const interaction = request && `${request.sessionId}/${request.interactionId}`;
    // Nothing is ever removed from the set, so after 64 set-ups this host refuses all further ones
    // rather than forget an old one.
    const isKnown = interaction && (interactions.has(interaction) || interactions.size >= REMEMBERED_INTERACTIONS);
    if (!request || !interaction || timeLeft <= 0 || isKnown || !isReady || !outside.isForeground() || !isFree()) {
      post('energy-agent/provision-charger-result', { outcome: 'failed', code: 'HOST_FAILED' }, id);
      return;
    }
    ids.take(id);
    interactions.add(interaction);
    const abort = new AbortController();
    // The nearer limit wins: a request that expires in 30 seconds ends then, one with an hour left
    // ends after 600 seconds.
    const timer = setTimeout(() => finishProvisioning(cancelled), Math.min(timeLeft, PROVISIONING_MS));
    provisioning = { id, abort, timer, isWritten: false };
    outside.show({ kind: 'provisioning', id, request, signal: abort.signal });
  }

  // ---- the live picture of a camera
  function finishCamera() {
    if (!camera) return;
    const { id, timer, isOpened, isAnswered } = camera;
    clearTimeout(timer);
    camera = null;
    outside.show(null);
    // Once the picture has shown, the page already has its success, and closing is not reported.
    if (isAnswered && !isOpened) post('energy-agent/open-camera-result', failed, id);
  }

  /** Fails when the preview stays on the screen; the user can close it there. */
  async function closeCamera(isAnswered = true) {
    const closed = camera;
    if (!closed) return;
    // Marked before the wait, so that a picture which shows meanwhile is no longer told as opened.
    Object.assign(closed, { isClosing: true, isAnswered });
    await outside.closeCamera();
    // During the wait cameraClosed may have finished this camera, and a new one may have started;
    // only the one that was meant is finished here.
    if (camera === closed) finishCamera();
  }

  function startCamera({ requestId: id, payload }: WebViewBridgeMessage) {
    if (!ids.fitsCamera(id)) return;
    const isFull = ids.isFull();
    // Taken before the checks, unlike for scans and screens: a refused camera request can not be
    // repeated under its id. Once the memory is full the id is left out, and each repeat fails
    // anew.
    if (!isFull) ids.take(id);
    const target = parseCameraNavigationTarget(payload);
    if (!target || isFull || !isReady || isAway || !outside.isForeground() || !isFree()) {
      post('energy-agent/open-camera-result', failed, id);
      return;
    }
    // If the preview does not close, the record stays and blocks other requests until cameraClosed
    // is called.
    const timer = setTimeout(() => !camera?.isOpened && closeCamera().catch(() => {}), CAMERA_MS);
    camera = { id, isOpened: false, isClosing: false, isAnswered: true, timer };
    outside.show({ kind: 'camera', id, target });
  }

  // ---- the app's own screens
  function openScreen({ type, requestId: id, payload }: WebViewBridgeMessage, screen: HostScreen | null, waitsForReturn: boolean) {
    if (!ids.fits(id)) return;
    const answer = (outcome: object) => post(`${type}-result`, outcome, id);
    // Camera screens wait until the user is back on the page; the charger and price screens may be
    // asked for again before that.
    if (!screen || !isReady || (waitsForReturn && isAway) || !outside.isForeground() || !isFree() || ids.isFull()) {
      answer(failed);
      return;
    }
    ids.take(id);
    // Set before the screen opens, so that a focus change reported during the call has the last
    // word. A failure takes it back.
    isAway = true;
    try {
      outside.openScreen(screen);
      answer(succeeded);
    } catch (error) {
      console.warn('A screen that the assistant asked for did not open', error, payload);
      isAway = false;
      answer(failed);
    }
  }

  function askFullscreen(change: 'enter' | 'exit', id: string | undefined) {
    if (!ids.fits(id)) return;
    ids.take(id);
    // Turning takes time, and the page may load anew meanwhile; the answer is sent only to the
    // document that asked.
    const asked = generation;
    const answer = (result: object) => {
      if (!isOver && generation === asked) post('energy-agent/chart-fullscreen-result', result, id);
    };
    changeFullscreen(change).then(
      ({ active }) => answer({ outcome: 'succeeded', active }),
      () => answer({ outcome: 'failed', active: fullscreen.hasNativeState() }),
    );
  }

  async function requestLogin() {
    // A set-up that had begun to write is told as RESULT_UNKNOWN here, not as cancelled. The
    // sign-in is asked for only after preview and full screen are gone; if either fails to go, the
    // event does not come.
    finishProvisioning(cancelled);
    if (camera) await closeCamera();
    if (fullscreen.isBusy()) await changeFullscreen('exit');
    if (!isOver) events().onRequestLogin?.();
  }

  // ---- the page's life
  /** The page has gone: nobody is left to answer. */
  function dropRequests() {
    closing.reset();
    finishScan();
    finishProvisioning();
    // Keeps finishCamera from posting a failure for a preview that had not shown yet.
    if (camera) camera.isAnswered = false;
    finishCamera();
  }

  function setReady(ready: boolean) {
    if (isOver) return;
    if (ready) {
      // Sent at each call with true, even if the page was ready before; only the event below is
      // kept to real changes.
      outside.sendSite();
      if (scan) outside.show({ kind: scan.kind, id: scan.id });
    } else {
      // Runs even when the page was not ready, because a Bluetooth scan may be waiting for it.
      dropRequests();
      leaveFullscreen();
    }
    if (ready === isReady) return;
    isReady = ready;
    if (ready) closing.askAgain();
    events().onReadyChange?.(ready);
  }

  function takeStatus({ type, payload }: WebViewBridgeMessage): void {
    // A payload that is no record leaves both undefined, so the checks below drop the message.
    const { version, state } = isRecord(payload) ? payload : {};
    if (type === 'energy-agent/document-version') {
      if (typeof version === 'string' && version.trim() !== '' && version.length <= 200) events().onDocumentVersion?.(version);
    } else if (type === 'energy-agent/resource-error') {
      setReady(false);
      events().onError?.();
    } else if (startupStates.includes(state)) events().onStartupStateChange?.(state as StartupState);
  }

  // Reached only while the page has the focus. The cancel entries compare the id first, so a late
  // cancel can not end a newer request, and they get no answer.
  const messages: Record<string, (message: WebViewBridgeMessage) => void> = {
    'energy-agent/open-camera': startCamera,
    'energy-agent/open-camera-detail'(message) {
      const target = parseCameraDetailNavigationTarget(message.payload);
      openScreen(message, target && { screen: 'camera-detail', target }, true);
    },
    'energy-agent/open-charger'(message) {
      const target = parseChargerNavigationTarget(message.payload);
      openScreen(message, target && { screen: 'charger', target }, false);
    },
    'energy-agent/open-electricity-price'(message) {
      const target = parseElectricityPriceNavigationTarget(message.payload);
      openScreen(message, target && { screen: 'electricity-price', target }, false);
    },
    'energy-agent/open-camera-list'(message) {
      const target = parseElectricityPriceNavigationTarget(message.payload);
      openScreen(message, target && { screen: 'camera-list', target }, true);
    },
    'energy-agent/provision-charger': startProvisioning,
    'energy-agent/cancel-provision-charger': ({ requestId }) => provisioning?.id === requestId && finishProvisioning(),
    'energy-agent/chart-fullscreen-enter': ({ requestId }) => askFullscreen('enter', requestId),
    'energy-agent/chart-fullscreen-exit': ({ requestId }) => askFullscreen('exit', requestId),
    'energy-agent/scan-qr': ({ requestId }) => startScan('qr', requestId),
    'energy-agent/scan-bluetooth': ({ requestId }) => startScan('bluetooth', requestId),
    'energy-agent/cancel-qr': ({ requestId }) => scan?.kind === 'qr' && scan.id === requestId && finishScan(),
    'energy-agent/cancel-bluetooth': ({ requestId }) => scan?.kind === 'bluetooth' && scan.id === requestId && finishScan(),
    'energy-agent/request-login': () => void requestLogin().catch(() => {}),
    'energy-agent/close': () => events().onClose?.(),
  };

  return {
    /** True once the page agrees and nothing of it is left over the app's screens. */
    prepareClose: () => (isOver || !outside.hasView() ? Promise.resolve(false) : closing.start()),
    exitChartFullscreen: () => changeFullscreen('exit'),

    openSessionDrawer(): boolean {
      if (!isReady || !outside.hasView() || closing.isActive() || camera) return false;
      post('energy-agent/open-session-drawer');
      return true;
    },

    takeMessage(message: WebViewBridgeMessage) {
      if (isOver) return;
      // Status and the answer to a close count without focus as well. For the rest, hasOwn keeps a
      // type such as "toString" from finding an inherited function.
      if (['document-version', 'resource-error', 'startup-state'].some((status) => message.type === `energy-agent/${status}`)) takeStatus(message);
      else if (message.type === 'energy-agent/prepare-close-result') closing.takeAnswer(message.requestId, message.payload);
      else if (outside.isFocused() && Object.hasOwn(messages, message.type)) messages[message.type]!(message);
    },

    loadStart() {
      if (isOver) return;
      // Raised first, so that a full-screen answer still on its way belongs to the old document.
      generation += 1;
      setReady(false);
      events().onLoadStart?.();
    },
    setReady,

    /** Results of the dialogs; those of an earlier request change nothing. */
    takeScan: (id: string, result: QrScanResult | BluetoothPickResult) => scan?.id === id && finishScan(result),
    takeProvisioning: (id: string, result: ChargerProvisioningResult) => provisioning?.id === id && finishProvisioning(result),
    // Has to be called before the first write to the charger; from then on a cancelled set-up is
    // told as RESULT_UNKNOWN.
    provisioningWriteStarted(id: string) {
      if (provisioning?.id === id) provisioning.isWritten = true;
    },
    cameraOpened(id: string) {
      if (!camera || camera.id !== id || camera.isOpened || camera.isClosing) return;
      // The timer keeps running in this case and closes the preview when its nine seconds are
      // over.
      if (!isReady || !outside.isFocused() || !outside.isForeground()) return;
      camera.isOpened = true;
      clearTimeout(camera.timer);
      post('energy-agent/open-camera-result', succeeded, id);
    },
    // If the picture had not shown yet, the page is told that it failed.
    cameraClosed: (id: string) => camera?.id === id && finishCamera(),

    focusChanged(isFocused: boolean) {
      // Only the camera ends with the focus; a scan or a set-up goes on.
      if (isFocused) isAway = false;
      else closeCamera(false).catch(() => {});
    },

    appStateChanged(isLeft: boolean) {
      // A change that does not leave the app, such as a permission prompt, keeps the requests but
      // still ends full screen.
      if (isLeft) {
        finishScan(cancelled);
        finishProvisioning(cancelled);
        closeCamera().catch(() => {});
      }
      leaveFullscreen();
    },

    /** True when the back key had something to close. */
    takeBackKey(): boolean {
      // Counts as used at once, even if the preview then fails to close.
      if (camera) closeCamera().catch(() => {});
      else if (fullscreen.isBusy()) leaveFullscreen();
      else return false;
      return true;
    },

    end() {
      dropRequests();
      isOver = true;
      // Set directly and not through setReady, so no onReadyChange follows the end.
      isReady = false;
      fullscreen.dispose().catch(() => {});
    },
  };
}

export type PageHost = ReturnType<typeof createPageHost>;
