/*
 * Runs the provisioning flow against a stubbed client and a fake clock. `open` builds a flow,
 * starts it and keeps the last view it showed; each test then plays the charger's screen, the user
 * or the host by calling the flow's methods. What counts is the result reported, the calls the
 * client received and that last view.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { sampleRequest, sampleTarget } from '@/services/assistant/provisioning.fixture';
import { createProvisioningFlow, type ProvisioningView } from './provisioningFlow';

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-10-01T08:00:00Z') }));
afterEach(() => void vi.useRealTimers());

/**
 * Ends ten minutes after the fake clock's start, which is the 600,000 ms that the expiry test
 * moves forward.
 */
const operation = { operationToken: 'o'.repeat(43), expiresAt: '2026-10-01T08:10:00Z', target: sampleTarget };
/**
 * Agrees with the target in both serial number and Bluetooth id; the flow compares the two.
 */
const configured = { outcome: 'configuration_sent' as const, serialNumber: sampleTarget.serialNumber, bluetoothDeviceId: sampleTarget.bluetoothDevice.id };

async function open({ start = async () => operation, complete = async () => ({ receiptRef: 'r' }) } = {}) {
  const client = { start: vi.fn(start), complete: vi.fn(complete), cancel: vi.fn(async () => {}) };
  const host = new AbortController();
  const onResult = vi.fn();
  let view!: ProvisioningView;
  const flow = createProvisioningFlow({
    request: sampleRequest,
    client,
    signal: host.signal,
    onResult,
    onWriteStarted: () => {},
    show: (next) => (view = next),
  });
  flow.start();
  // Moving by 0 ms lets pending promise callbacks run, so an operation that resolves at once is in
  // the view before the test goes on.
  await vi.advanceTimersByTimeAsync(0);
  return { flow, client, host, onResult, view: () => view };
}

it('sends the Wi-Fi once, lets the service take note, and reports the receipt', async () => {
  const { flow, client, onResult, view } = await open();
  const configNet = vi.fn(async () => flow.configured(configured));
  await flow.send(configNet);
  // The charger is not ready yet, so the first `send` returned without calling anything.
  expect(configNet).not.toHaveBeenCalled();
  flow.ready();
  // The first call sets `isSending` before it awaits, so the second one finds it set and returns.
  await Promise.all([flow.send(configNet), flow.send(configNet)]);
  await vi.advanceTimersByTimeAsync(0);
  flow.leave();
  flow.end();
  expect(configNet).toHaveBeenCalledOnce();
  expect(onResult.mock.calls).toEqual([[{ outcome: 'succeeded', receiptRef: 'r' }]]);
  // No cancel, because the service has noted the set-up; `isSending` stays true, because success
  // never resets it.
  expect([client.cancel.mock.calls.length, view().isSending]).toEqual([0, true]);
});

it('explains a Wi-Fi that was refused, and lets the user try again', async () => {
  const { flow, view } = await open();
  flow.ready();
  // `send` swallows the rejection and turns it into a hint. `failure` stays null, so the same
  // connection can be used again.
  await flow.send(() => Promise.reject(new Error('password')));
  expect(view()).toMatchObject({ isSending: false, showsWifiHint: true, failure: null });
  flow.scanning(true);
  expect(view().showsWifiHint).toBe(false);
});

// Every row passes `retryable: true`, so each false in the last column comes from the flow's own
// rules.
it.each([
  ['before anything was sent', false, 'HOST_FAILED', true],
  ['after something was sent', true, 'HOST_FAILED', false],
  ['because it is another charger', false, 'SERIAL_MISMATCH', false],
])('offers another connection for one that failed %s: %s %s %s', async (_when, isWritten, code, isRetryable) => {
  const { flow, client, onResult, view } = await open();
  if (isWritten) flow.writeStarted();
  flow.fail(code, { retryable: true });
  expect(view().failure).toEqual({ code, isRetryable, stage: undefined });
  flow.retry();
  // A retry that is not allowed leaves both the attempt and the failure as they were.
  expect([view().attempt, view().failure]).toEqual(isRetryable ? [1, null] : [0, expect.anything()]);
  flow.leave();
  flow.end();
  expect(onResult).toHaveBeenCalledExactlyOnceWith(isRetryable ? { outcome: 'cancelled' } : { outcome: 'failed', code });
  // A retry keeps the operation, hence one start; `end` gives it back, hence one cancel.
  expect([client.start.mock.calls.length, client.cancel.mock.calls.length]).toEqual([1, 1]);
});

it('never completes for another charger, and knows no result when the service takes no note', async () => {
  const other = await open();
  other.flow.configured({ ...configured, serialNumber: 'ZDEV2' });
  expect([other.view().failure?.code, other.client.complete.mock.calls.length]).toEqual(['HOST_FAILED', 0]);
  const unnoted = await open({ complete: () => Promise.reject(new Error('HOST_FAILED')) });
  unnoted.flow.configured(configured);
  await vi.advanceTimersByTimeAsync(0);
  expect(unnoted.view().failure).toMatchObject({ code: 'RESULT_UNKNOWN', isRetryable: false });
});

it('ends with its time, and with the wish of the page', async () => {
  const unwanted = await open();
  // After the host's abort `leave` reports nothing, yet `end` still cancels the operation.
  unwanted.host.abort();
  unwanted.flow.leave();
  unwanted.flow.end();
  expect([unwanted.onResult.mock.calls.length, unwanted.client.cancel.mock.calls.length]).toEqual([0, 1]);
  const late = await open();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(late.onResult).toHaveBeenCalledExactlyOnceWith({ outcome: 'cancelled' });
});

it('gives back a session that starts when nobody waits any more', async () => {
  // Replaced by the promise's `resolve` once `start` is called, so the test decides when the
  // service answers.
  let answer = (_value: typeof operation) => {};
  const { flow, client } = await open({ start: () => new Promise((resolve) => (answer = resolve)) });
  // No operation is known yet, so `end` has nothing to cancel; the one cancel comes from the late
  // answer.
  flow.end();
  answer(operation);
  await vi.advanceTimersByTimeAsync(0);
  expect(client.cancel).toHaveBeenCalledOnce();
});
