/*
 * Carries a charger's set-up through three POST calls: `start` yields an operation, and `complete`
 * or `cancel` hands that operation's token back. All three go through `call`, which checks the
 * request, limits the time and turns failures into a `ProvisioningError` with one of four codes.
 * Answers count as unknown data until `readOperation`, `readTarget` or the receipt check has
 * passed them. The client keeps no operation itself, so the caller must hold on to what `start`
 * returned.
 */
import { isRecord } from '@/lib/read';
import { untilAborted } from './untilAborted';
import { normalizeEnergyAgentH5Url, type Fetch } from './address';
import {
  isReference,
  parseBluetoothDeviceSelection,
  parseChargerProvisioningRequest,
  type ChargerProvisioningRequest,
  type ChargerProvisioningTarget,
} from './chargerProvisioning';
import { toBearer } from './token';

/**
 * The upper limit for one call; a request that ends in 10 seconds gets only those 10.
 */
const CALL_MS = 30_000;
/**
 * Fixed, not cut to the request's remaining time, so that an operation can still be cancelled
 * after the request has expired.
 */
const CANCEL_MS = 10_000;

const hostProfiles = ['zedodurive.zoz.ble.v1', 'lumora.ue2.ble.v1'];

export type ChargerProvisioningOperation = {
  /** Names the operation towards the service; held for this one set-up, never shown or logged. */
  operationToken: string;
  /**
   * Later than the moment of reading and no later than the request's own end; `readOperation`
   * refuses anything else.
   */
  expiresAt: string;
  target: ChargerProvisioningTarget;
};

type ChargerProvisioningReceipt = { receiptRef: string };

export type ChargerProvisioningClient = {
  start: (request: ChargerProvisioningRequest, signal?: AbortSignal) => Promise<ChargerProvisioningOperation>;
  complete: (request: ChargerProvisioningRequest, operation: ChargerProvisioningOperation, signal?: AbortSignal) => Promise<ChargerProvisioningReceipt>;
  /** Never fails. */
  cancel: (request: ChargerProvisioningRequest, operation: ChargerProvisioningOperation) => Promise<void>;
};

class ProvisioningError extends Error {
  constructor(code: 'HOST_FAILED' | 'NETWORK_FAILED' | 'CANCELLED' | 'EXPIRED') {
    super(code);
  }
}

/**
 * Milliseconds, negative once the moment has passed. An unreadable date gives NaN, which is not
 * `<= 0`, so the date must have been checked before.
 */
const getTimeLeft = (expiresAt: string) => Date.parse(expiresAt) - Date.now();

/**
 * Text with spaces around it is refused, not trimmed, so an accepted value is exactly what the
 * service sent.
 */
const isBounded = (value: unknown): value is string => typeof value === 'string' && value !== '' && value.length <= 128 && value === value.trim();

function readTarget(value: unknown): ChargerProvisioningTarget | null {
  if (!isRecord(value)) return null;
  const { serialNumber, modelId, manufacturerId, deviceType, frontSystemType, hostProfile } = value;
  const bluetoothDevice = parseBluetoothDeviceSelection(value.bluetoothDevice);
  if (!bluetoothDevice || !isBounded(serialNumber) || !isBounded(modelId) || !isBounded(manufacturerId)) return null;
  if (!isBounded(deviceType) || !isBounded(frontSystemType) || !hostProfiles.includes(hostProfile as string)) return null;
  return { serialNumber, bluetoothDevice, modelId, manufacturerId, deviceType, frontSystemType, hostProfile: hostProfile as string };
}

/**
 * An answer that is no record becomes `{}` and fails the same checks as one with missing fields. A
 * missing or unreadable end becomes NaN, for which both comparisons are false. For a request that
 * ends at 08:30, an operation that ends at 08:31 is refused.
 */
function readOperation(answer: unknown, request: ChargerProvisioningRequest): ChargerProvisioningOperation {
  const { operationToken, expiresAt, target: givenTarget } = isRecord(answer) ? answer : {};
  const target = readTarget(givenTarget);
  const end = typeof expiresAt === 'string' ? Date.parse(expiresAt) : NaN;
  if (!isReference(operationToken) || !target || !(end > Date.now() && end <= Date.parse(request.expiresAt))) throw new ProvisioningError('HOST_FAILED');
  return { operationToken, expiresAt: expiresAt as string, target };
}

/** Speaks with the service behind the page that wants a charger set up; the token goes to that page's own origin only. */
export function createChargerProvisioningClient(
  { sourceUrl, accessToken }: { sourceUrl: string; accessToken: string },
  request: Fetch = (address, options) => fetch(address, options),
  allowsLocalHttp = false,
): ChargerProvisioningClient {
  // `URL.parse` gives null for an unusable address instead of throwing. Such an address, or one
  // with a user name or password in it, leaves `origin` empty: creating the client still succeeds,
  // and each call then fails with HOST_FAILED before anything is sent.
  const page = URL.parse(normalizeEnergyAgentH5Url(sourceUrl, allowsLocalHttp));
  const origin = page && !page.username && !page.password ? page.origin : '';

  async function call(action: 'start' | 'complete' | 'cancel', provisioning: ChargerProvisioningRequest, body: object, signal?: AbortSignal) {
    if (!origin || !accessToken || !parseChargerProvisioningRequest(provisioning)) throw new ProvisioningError('HOST_FAILED');
    // Nothing is awaited between this check and `addEventListener` below, so an abort can't slip
    // through between the two.
    if (signal?.aborted) throw new ProvisioningError('CANCELLED');
    const timeLeft = action === 'cancel' ? CANCEL_MS : Math.min(CALL_MS, getTimeLeft(provisioning.expiresAt));
    if (timeLeft <= 0) throw new ProvisioningError('EXPIRED');

    // Joins two reasons to stop, the timer and the caller's signal, in the one signal that the
    // fetch takes.
    const own = new AbortController();
    const abort = () => own.abort();
    const timer = setTimeout(abort, timeLeft);
    signal?.addEventListener('abort', abort);
    try {
      const address = `${origin}/api/v1/sessions/${encodeURIComponent(provisioning.sessionId)}/charger-provisioning/${action}`;
      const headers = { Authorization: toBearer(accessToken), 'Content-Type': 'application/json', 'X-Energy-Interaction-Protocol': '1' };
      // With `redirect: 'error'` the fetch fails on a redirect, so the token and the body don't
      // follow it to another address.
      const options: RequestInit = { method: 'POST', headers, body: JSON.stringify({ request: provisioning, ...body }), redirect: 'error', signal: own.signal };
      const response = await untilAborted(request(address, options), own.signal);
      if (!response.ok) throw new ProvisioningError('HOST_FAILED');
      return (await untilAborted(response.json(), own.signal)) as unknown;
    } catch (error) {
      // Both reasons to stop look alike in `error`; only the caller's signal tells them apart. A
      // call that ran out of time therefore ends as NETWORK_FAILED, not as CANCELLED.
      if (signal?.aborted) throw new ProvisioningError('CANCELLED');
      throw error instanceof ProvisioningError ? error : new ProvisioningError('NETWORK_FAILED');
    } finally {
      clearTimeout(timer);
      signal?.removeEventListener('abort', abort);
    }
  }

  return {
    start: async (provisioning, signal) => readOperation(await call('start', provisioning, {}, signal), provisioning),

    async complete(provisioning, { operationToken, expiresAt, target }, signal) {
      // The operation may end before the request does, and `call` looks only at the request's end.
      if (getTimeLeft(expiresAt) <= 0) throw new ProvisioningError('EXPIRED');
      const result = { outcome: 'configuration_sent', serialNumber: target.serialNumber, bluetoothDeviceId: target.bluetoothDevice.id };
      const answer = await call('complete', provisioning, { operationToken, result }, signal);
      const receiptRef = isRecord(answer) ? answer.receiptRef : null;
      if (!isReference(receiptRef)) throw new ProvisioningError('HOST_FAILED');
      return { receiptRef };
    },

    async cancel(provisioning, { operationToken }) {
      await call('cancel', provisioning, { operationToken }).catch(() => {});
    },
  };
}
