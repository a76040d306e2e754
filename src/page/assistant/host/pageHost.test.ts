/*
 * Drives a page host with messages as a page would send them, and checks what is posted back,
 * which dialog shows and which events fire. The helper "open" builds a new host over a simulated
 * phone, whose flags a test flips to refuse a turn, refuse to close a camera or take the focus
 * away. Posted messages pile up in one list until "answers" empties it, so each look covers only
 * what came since the last one. Time is simulated as well, which lets the limits of the host run
 * out at once.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { sampleRequest } from '@/services/assistant/provisioning.fixture';
import { createPageHost, type HostDialog } from './pageHost';

// Setting up a charger weighs the request's expiresAt against Date.now(), so the clock has to
// stand at a known moment.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-10-01T08:00:00Z') }));
afterEach(() => void vi.useRealTimers());

const garage = { deviceId: 'camera-2', homeId: '1001' };

/**
 * With ready set to false the page stays in loading, and the test calls setReady itself.
 */
function open({ ready = true } = {}) {
  const posted: { type: string; payload?: unknown; requestId?: string }[] = [];
  const phone = { isFocused: true, isForeground: true, isTurned: false, refusesToTurn: false, refusesToClose: false };
  const events = {
    onReadyChange: vi.fn(),
    onRequestLogin: vi.fn(),
    onClose: vi.fn(),
    onError: vi.fn(),
    onStartupStateChange: vi.fn(),
    onDocumentVersion: vi.fn(),
  };
  const openScreen = vi.fn();
  let dialog: HostDialog | null = null;
  const host = createPageHost({
    // Leaves the prefix out, so expectations name the bare type, such as "qr-result".
    post: (type, payload, requestId) => posted.push({ type: type.replace('energy-agent/', ''), payload, requestId }),
    hasView: () => true,
    isFocused: () => phone.isFocused,
    isForeground: () => phone.isForeground,
    show: (next) => (dialog = next),
    async closeCamera() {
      if (phone.refusesToClose) throw new Error('CAMERA_CLOSE_FAILED');
      // Reports the closing back to the host while the host still awaits this call, so the camera
      // is finished here and not after the await.
      if (dialog) host.cameraClosed(dialog.id);
    },
    openScreen,
    sendSite: () => {},
    createFullscreen(owner) {
      const turn = async <Active extends boolean>(active: Active) => {
        // Asks canEnter only on the way in: leaving must work even while a request is open.
        if (phone.refusesToTurn || (active && !owner.canEnter())) throw new Error('refused');
        phone.isTurned = active;
        return { active };
      };
      const isTurned = () => phone.isTurned;
      return { enter: () => turn(true), exit: () => turn(false), dispose: () => turn(false), isActive: isTurned, hasNativeState: isTurned, isBusy: isTurned };
    },
    events: () => events,
  });
  host.loadStart();
  if (ready) host.setReady(true);
  const ask = (type: string, payload?: unknown, requestId = `${type}-1`) => host.takeMessage({ type: `energy-agent/${type}`, payload, requestId });
  /** What the page was told since the last look. */
  const answers = async () => {
    // Moves no time, but lets settled promises run their callbacks, so answers that come from
    // asynchronous steps are in the list.
    await vi.advanceTimersByTimeAsync(0);
    return posted.splice(0).map(({ type, payload }) => [type, payload]);
  };
  return { host, phone, events, openScreen, ask, answers, dialog: () => dialog, posted };
}

const failed = { outcome: 'failed' };
const succeeded = { outcome: 'succeeded' };
const cancelled = { outcome: 'cancelled' };

describe('a page', () => {
  it.each([
    ['a code', 'scan-qr', undefined, 'qr', 'qr-result'],
    ['a charger', 'scan-bluetooth', undefined, 'bluetooth', 'bluetooth-result'],
  ])('gets %s from a dialog, one at a time and each request once', async (_what, type, payload, kind, result) => {
    const { host, ask, answers, dialog } = open();
    ask(type, payload, 'a');
    expect(dialog()).toEqual({ kind, id: 'a' });
    // Requests b and c meet the open dialog and fail at once, which puts their answers ahead of
    // the result for a.
    ask('scan-qr', undefined, 'b');
    ask('open-charger', garage, 'c');
    // A result under an id that is not open changes nothing; the dialog of a waits on.
    host.takeScan('other', cancelled as never);
    host.takeScan('a', { outcome: 'scanned', text: 'SN1' });
    // The id a was taken when its dialog opened, so this repeat gets no answer at all, not even a
    // failed one.
    ask(type, payload, 'a');
    expect([dialog(), await answers()]).toEqual([
      null,
      [
        ['qr-result', failed],
        ['open-charger-result', failed],
        [result, { outcome: 'scanned', text: 'SN1' }],
      ],
    ]);
  });

  it('leads to the screens of the app', async () => {
    const { host, ask, answers, openScreen } = open();
    ask('open-camera-detail', { ...garage, deviceName: 'Garage' });
    // Refused because the camera's detail screen still covers the page. The refusal does not use
    // up the id, so the same request succeeds after the focus has returned.
    ask('open-camera-list', { homeId: '1001' });
    host.focusChanged(true);
    ask('open-camera-list', { homeId: '1001' });
    ask('open-electricity-price', { homeId: '' });
    expect(await answers()).toEqual([
      ['open-camera-detail-result', succeeded],
      ['open-camera-list-result', failed],
      ['open-camera-list-result', succeeded],
      ['open-electricity-price-result', failed],
    ]);
    expect(openScreen.mock.calls.map(([{ screen }]) => screen)).toEqual(['camera-detail', 'camera-list']);
  });

  it('that nobody looks at may only tell how it is', async () => {
    const { ask, answers, events, phone, dialog } = open();
    phone.isFocused = false;
    // None of these gets even a failed answer: without focus the host drops them before it looks
    // at their payload.
    for (const type of ['scan-qr', 'open-charger', 'open-camera', 'provision-charger', 'close', 'request-login', 'chart-fullscreen-enter']) ask(type, garage);
    ask('startup-state', { state: 'ready' });
    ask('document-version', { version: ' 1 ' });
    // One character over the limit of 200, so it is dropped, while " 1 " arrives with its blanks.
    ask('document-version', { version: 'v'.repeat(201) });
    expect([await answers(), dialog(), events.onClose.mock.calls, events.onRequestLogin.mock.calls]).toEqual([[], null, [], []]);
    expect([events.onStartupStateChange.mock.calls, events.onDocumentVersion.mock.calls]).toEqual([[['ready']], [[' 1 ']]]);
  });

  it('that still loads has its search for a charger wait', () => {
    const { host, ask, dialog } = open({ ready: false });
    // A code scan is ignored while the page loads; a Bluetooth scan is kept and shown as soon as
    // the page is ready.
    ask('scan-qr');
    ask('scan-bluetooth');
    expect(dialog()).toBeNull();
    host.setReady(true);
    expect(dialog()).toEqual({ kind: 'bluetooth', id: 'scan-bluetooth-1' });
  });

  it('gets no screens and cameras any more after 256 requests', async () => {
    const { host, ask, answers } = open();
    for (let index = 0; index < 256; index++) {
      ask('open-charger', garage, `id-${index}`);
      // The returning focus clears the mark that a screen covers the page. Otherwise the camera
      // below could be refused for that reason and not for the full memory of ids.
      host.focusChanged(true);
    }
    await answers();
    ask('open-charger', garage);
    ask('open-camera', garage);
    // Absent from the expected answers because it was accepted: its dialog is open, as scans do
    // not heed the limit of 256.
    ask('scan-qr');
    expect(await answers()).toEqual([
      ['open-charger-result', failed],
      ['open-camera-result', failed],
    ]);
  });
});

describe('the picture of a camera', () => {
  it('is told once it shows, and not when it is closed', async () => {
    const { host, ask, answers, dialog } = open();
    ask('open-camera', garage);
    expect(dialog()).toEqual({ kind: 'camera', id: 'open-camera-1', target: garage });
    host.cameraOpened('open-camera-1');
    // The picture has shown, so closing it adds no second answer. With nothing left to close, the
    // next press returns false and is left to the app.
    expect(host.takeBackKey()).toBe(true);
    expect([await answers(), dialog(), host.takeBackKey()]).toEqual([[['open-camera-result', succeeded]], null, false]);
  });

  it('that never shows is given up', async () => {
    const { ask, answers, dialog } = open();
    // An id with a control character is ignored without an answer, and leaves the way free for the
    // next request.
    ask('open-camera', garage, 'a\nb');
    ask('open-camera', garage);
    await vi.advanceTimersByTimeAsync(9000);
    // The first request has used up this id, so the list holds one failure and not two.
    ask('open-camera', garage);
    expect([await answers(), dialog()]).toEqual([[['open-camera-result', failed]], null]);
  });

  it('goes without a word when the user has gone', async () => {
    const { host, ask, answers, dialog } = open();
    ask('open-camera', garage);
    // Losing the focus closes the preview and drops its answer, although it never showed.
    host.focusChanged(false);
    expect([await answers(), dialog()]).toEqual([[], null]);
  });
});

describe("a charger's set-up", () => {
  // 43 characters pass as a reference; the case with "short" shows that a success without a valid
  // one is told as HOST_FAILED.
  const receiptRef = 'r'.repeat(43);
  it.each([
    [
      { outcome: 'succeeded', receiptRef },
      { outcome: 'succeeded', receiptRef },
    ],
    [
      { outcome: 'succeeded', receiptRef: 'short' },
      { outcome: 'failed', code: 'HOST_FAILED' },
    ],
    [
      { outcome: 'failed', code: 'NETWORK_FAILED' },
      { outcome: 'failed', code: 'NETWORK_FAILED' },
    ],
    [
      { outcome: 'failed', code: 'OTHER' },
      { outcome: 'failed', code: 'HOST_FAILED' },
    ],
    [cancelled, cancelled],
  ])('that ends with %j is answered %j, and is not offered twice', async (result, answer) => {
    const { host, ask, answers } = open();
    ask('provision-charger', sampleRequest);
    host.takeProvisioning('provision-charger-1', result as never);
    // Has a new request id but the same session and interaction, and it is the interaction that is
    // remembered.
    ask('provision-charger', sampleRequest, 'again');
    expect(await answers()).toEqual([
      ['provision-charger-result', answer],
      ['provision-charger-result', { outcome: 'failed', code: 'HOST_FAILED' }],
    ]);
  });

  it('ends with its time; after something was sent nobody knows the result', async () => {
    for (const [isWritten, answer] of [
      [false, cancelled],
      [true, { outcome: 'failed', code: 'RESULT_UNKNOWN' }],
    ] as const) {
      const { host, ask, answers, dialog } = open();
      // Thirty seconds are less than the host's own limit of ten minutes, so the request's expiry
      // decides when it ends.
      ask('provision-charger', { ...sampleRequest, expiresAt: new Date(Date.now() + 30_000).toISOString() });
      // Read before the time passes, as the dialog is null afterwards while its signal can still
      // be checked.
      const { signal } = dialog() as Extract<HostDialog, { kind: 'provisioning' }>;
      if (isWritten) host.provisioningWriteStarted('provision-charger-1');
      await vi.advanceTimersByTimeAsync(30_000);
      expect([await answers(), dialog(), signal.aborted]).toEqual([[['provision-charger-result', answer]], null, true]);
    }
  });
});

describe('closing', () => {
  const agree = (page: ReturnType<typeof open>, outcome = 'succeeded') => {
    // Looks in the list that "answers" empties, so it has to run after prepareClose and before the
    // next look.
    const question = page.posted.find(({ type }) => type === 'prepare-close')!;
    page.ask('prepare-close-result', { outcome }, question.requestId);
  };

  it('waits for the page, and ends what it has asked for', async () => {
    const page = open();
    page.ask('scan-qr');
    const [first, second] = [page.host.prepareClose(), page.host.prepareClose()];
    // Callers that come while a close is under way share one promise, and the page is asked only
    // once.
    expect(first).toBe(second);
    page.ask('prepare-close-result', succeeded, 'close-0-0');
    agree(page);
    // After the page has agreed, a further prepareClose is true without a new question, and the
    // host stays closed to the session drawer and to new requests.
    expect([await first, await page.host.prepareClose(), page.host.openSessionDrawer()]).toEqual([true, true, false]);
    page.ask('open-charger', garage);
    expect(await page.answers()).toEqual([
      ['qr-result', cancelled],
      ['prepare-close', undefined],
      ['open-charger-result', failed],
    ]);
  });

  it.each<[string, (page: ReturnType<typeof open>) => void]>([
    ['refuses', (page) => agree(page, 'failed')],
    ['says nothing', () => void vi.advanceTimersByTime(15_000)],
    ['loads anew', ({ host }) => host.loadStart()],
    ['is gone', ({ host }) => host.end()],
  ])('fails when the page %s', async (_how, act) => {
    const page = open();
    const result = page.host.prepareClose();
    act(page);
    expect(await result).toBe(false);
  });

  it('fails when the phone can not be turned back', async () => {
    const page = open();
    page.ask('chart-fullscreen-enter');
    expect(await page.answers()).toEqual([['chart-fullscreen-result', { outcome: 'succeeded', active: true }]]);
    // Set only after the chart is in full screen: the page agrees below, yet the close fails
    // because turning back is refused.
    page.phone.refusesToTurn = true;
    const result = page.host.prepareClose();
    agree(page);
    expect(await result).toBe(false);
  });
});

it('ends requests when the app is left, and keeps them while the system asks for a permission', async () => {
  const { host, ask, answers, dialog } = open();
  ask('scan-qr');
  // False means that the app has not been left, as when a permission prompt lies over it, so the
  // scan goes on.
  host.appStateChanged(false);
  expect(dialog()).not.toBeNull();
  host.appStateChanged(true);
  expect([await answers(), dialog()]).toEqual([[['qr-result', cancelled]], null]);
});

it('answers nobody after the page has gone', async () => {
  const { host, ask, answers, dialog, events } = open();
  ask('scan-qr');
  // The page has broken down, so the open scan ends without an answer and its dialog goes.
  ask('resource-error');
  expect([await answers(), dialog(), events.onError.mock.calls.length]).toEqual([[], null, 1]);
  host.end();
  ask('scan-bluetooth');
  // Goes past the longest limit of the host, so a timer left running would show up as a late
  // answer.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(await answers()).toEqual([]);
});
