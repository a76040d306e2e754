/*
 * Guides one charger set-up from the service's confirmation to a single reported result. The usual
 * path is `start`, `ready`, `send`, `configured`, then the service's note and the report; failures
 * and departures branch off from there. State lives in closure variables, and `show` receives a
 * fresh view after each change. The caller must call `end` when the dialog goes away, since that
 * stops the timer and gives back an unfinished operation.
 */
import type { ChargerConfigurationResult } from '@/protocols/charger/target';
import type { ChargerProvisioningRequest } from '@/services/assistant/chargerProvisioning';
import type { ChargerProvisioningClient, ChargerProvisioningOperation } from '@/services/assistant/provisioningClient';
import type { ChargerProvisioningResult, ProvisioningFailureCode } from '../host/results';

export type ProvisioningFailure = { code: ProvisioningFailureCode; stage?: 'ocpp'; isRetryable: boolean };

/** What the dialog shows. */
export type ProvisioningView = {
  /** The charger that the service has confirmed; missing while the set-up is being prepared. */
  operation: ChargerProvisioningOperation | null;
  failure: ProvisioningFailure | null;
  /** The charger is connected and has proved to be the right one. */
  isReady: boolean;
  isScanning: boolean;
  isSending: boolean;
  showsWifiHint: boolean;
  /** One more for each new connection. */
  attempt: number;
};

type Options = {
  request: ChargerProvisioningRequest;
  client: ChargerProvisioningClient;
  /** The host no longer waits. */
  signal: AbortSignal;
  show: (view: ProvisioningView) => void;
  onResult: (result: ChargerProvisioningResult) => void;
  onWriteStarted: () => void;
};

/**
 * Typed as plain strings so that `includes` takes any code; one that is not listed becomes
 * `HOST_FAILED`.
 */
const codes: string[] = ['SERIAL_MISMATCH', 'HOST_FAILED', 'NETWORK_FAILED', 'RESULT_UNKNOWN'] satisfies ProvisioningFailureCode[];
const toCode = (code: string) => (codes.includes(code) ? (code as ProvisioningFailureCode) : 'HOST_FAILED');

/**
 * A charger's set-up on behalf of a hosted page: the service confirms the charger, the user sends it the Wi-Fi, the service
 * takes note. Nothing that may have reached the charger is sent twice, and one result is reported.
 */
export function createProvisioningFlow({ request, client, signal, show, onResult, onWriteStarted }: Options) {
  let view: ProvisioningView = {
    operation: null,
    failure: null,
    isReady: false,
    isScanning: false,
    isSending: false,
    showsWifiHint: false,
    attempt: 0,
  };
  // Aborted by the host's signal, by a report or by `end`, so client calls stop in all three
  // cases.
  const own = new AbortController();
  let isShown = true;
  let isReported = false;
  // Never goes back to false: once something may have reached the charger, no retry is offered.
  let isWritten = false;
  /** "done": the service has noted the set-up. */
  let completion: 'none' | 'running' | 'done' = 'none';
  let expiry: ReturnType<typeof setTimeout> | undefined;

  const isOpen = () => isShown && !isReported && !own.signal.aborted;
  const update = (change: Partial<ProvisioningView>) => {
    view = { ...view, ...change };
    if (isShown) show(view);
  };

  function report(result: ChargerProvisioningResult) {
    if (!isShown || isReported || signal.aborted) return;
    // Set before `onResult` runs, so a `leave` called from inside that callback reports nothing
    // more.
    isReported = true;
    own.abort();
    onResult(result);
  }

  function fail(code: string, { stage, retryable = false }: { stage?: 'ocpp'; retryable?: boolean } = {}) {
    if (!isShown || isReported || completion === 'done') return;
    // The caller's `retryable` is only a wish. With `retryable: true` after `writeStarted`, the
    // result is still false.
    const isRetryable = retryable && !isWritten && completion === 'none' && code !== 'SERIAL_MISMATCH';
    update({ failure: { code: toCode(code), stage, isRetryable }, isReady: false, isSending: false });
  }

  function start() {
    client.start(request, own.signal).then(
      (operation) => {
        // When the dialog ended first, `end` had no operation to cancel, so the late one is given
        // back here.
        if (!isOpen()) {
          void client.cancel(request, operation);
          return;
        }
        // At 08:00 an expiry of 08:10 gives 600,000 ms; one already past gives 0 and cancels on
        // the next timer turn.
        expiry = setTimeout(() => report({ outcome: 'cancelled' }), Math.max(0, Date.parse(operation.expiresAt) - Date.now()));
        update({ operation });
      },
      (error: Error) => isOpen() && fail(error.message === 'NETWORK_FAILED' ? 'NETWORK_FAILED' : 'HOST_FAILED'),
    );
  }

  async function complete(operation: ChargerProvisioningOperation) {
    // Set before the first await, so a second `configured` is turned away.
    completion = 'running';
    isWritten = true;
    update({ isSending: true });
    try {
      const { receiptRef } = await client.complete(request, operation, own.signal);
      // Must precede the report: `fail` and `end` read it, and `end` would otherwise cancel a
      // set-up that is noted.
      completion = 'done';
      report({ outcome: 'succeeded', receiptRef });
    } catch {
      // The service may have taken note before the call failed. `completion` stays `running`,
      // which rules out another send or retry.
      fail('RESULT_UNKNOWN');
    }
  }

  const stop = () => own.abort();
  // A signal that is already aborted fires no event, so it is checked first.
  if (signal.aborted) stop();
  else signal.addEventListener('abort', stop);

  return {
    start,
    signal: own.signal,

    // ---- what the charger's screen tells
    ready: () => isOpen() && !view.failure && update({ isReady: true }),
    scanning: (isScanning: boolean) => isOpen() && update({ isScanning, ...(isScanning && { showsWifiHint: false }) }),
    writeStarted() {
      isWritten = true;
      onWriteStarted();
    },
    configured(result: ChargerConfigurationResult) {
      const { operation } = view;
      if (!isOpen() || completion !== 'none' || !operation) return;
      const { serialNumber, bluetoothDevice } = operation.target;
      // Both identities must match, since either alone could belong to another charger.
      const isTarget = result.outcome === 'configuration_sent' && result.serialNumber === serialNumber && result.bluetoothDeviceId === bluetoothDevice.id;
      if (isTarget) void complete(operation);
      else fail('HOST_FAILED');
    },
    fail,

    // ---- what the user does
    async send(configNet: () => Promise<unknown>) {
      if (!isOpen() || !view.isReady || view.isScanning || view.isSending || completion !== 'none' || view.failure) return;
      // Happens before the await, so a second tap finds `isSending` set.
      update({ isSending: true, showsWifiHint: false });
      const hasFailed = await configNet().then(
        () => false,
        () => true,
      );
      // If `configured` arrived meanwhile, `complete` governs `isSending`, and it must stay true
      // here.
      if (isOpen() && completion === 'none') update({ isSending: false, showsWifiHint: hasFailed && !view.failure });
    },
    retry() {
      // Clears the connection's state and counts up `attempt`; the confirmed operation is kept.
      if (view.failure?.isRetryable && !isWritten) update({ failure: null, isReady: false, isScanning: false, attempt: view.attempt + 1 });
    },
    leave: () => report(view.failure ? { outcome: 'failed', code: view.failure.code } : { outcome: 'cancelled' }),

    end() {
      // Comes first, so nothing below can still show or report.
      isShown = false;
      signal.removeEventListener('abort', stop);
      own.abort();
      clearTimeout(expiry);
      if (view.operation && completion !== 'done') void client.cancel(request, view.operation);
    },
  };
}
