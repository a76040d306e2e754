/*
 * Warms up the assistant's back end in two steps: it asks which system is active, then has the
 * runtime prepared for that system. `prepare` starts a `run`, which makes up to three attempts,
 * each with its own time limit. The closure holds one warm-up at a time in `current`: the same
 * request shares its promise, while a different one aborts it and takes its place. Failures come
 * out as false.
 */
import { isRecord, type Loose } from '@/lib/read';
import { wait } from '@/lib/wait';
import type { AuthType } from '../serverArea';
import { untilAborted } from './untilAborted';
import type { Fetch } from './address';
import { toBearer } from './token';

/**
 * Covers both calls of an attempt together, not each one.
 */
const ATTEMPT_MS = 60_000;
/** Before the second and the third attempt; there is no fourth. */
const PAUSES_MS = [5000, 15_000];
const systemCodes = ['BUSINESS', 'ENERGY_ASSISTANT'];

/** What one warm-up is made for. */
type EnergyAgentWarmupRequest = {
  token: string;
  deviceId: string;
  businessApiBaseUrl: string;
  /** The assistant's page; its back end has the same origin. */
  h5Url: string;
  authType: AuthType;
  acceptLanguage: string;
  timeZone: string;
};

/** Another attempt would meet the same answer. */
class StopWarmup extends Error {}

/**
 * An array in JSON keeps the borders between the fields, so 'ab' and 'c' differ from 'a' and 'bc'.
 * Any changed field, such as a new token or language, makes another key and so a new warm-up.
 */
const getKey = ({ token, h5Url, businessApiBaseUrl, deviceId, authType, acceptLanguage, timeZone }: EnergyAgentWarmupRequest) =>
  JSON.stringify([token, h5Url, businessApiBaseUrl, deviceId, authType, acceptLanguage, timeZone]);

/** Prepares the assistant's back end for a user, so that it answers at once when it is opened. */
export function createEnergyAgentWarmup(request: Fetch = (address, options) => fetch(address, options)) {
  let current: { key: string; controller: AbortController; result: Promise<boolean> } | null = null;

  async function attempt(given: EnergyAgentWarmupRequest, signal: AbortSignal): Promise<void> {
    const base = `${new URL(given.h5Url).origin}/api/v1`;
    // `alsoRead` names one failure status whose body is read all the same.
    async function call(path: string, options: RequestInit, alsoRead?: number): Promise<Loose> {
      const response = await untilAborted(request(base + path, { ...options, cache: 'no-store', signal }), signal);
      if (response.status === 401 || response.status === 403) throw new StopWarmup();
      if (!response.ok && response.status !== alsoRead) throw new Error('Warmup unavailable');
      const answer: unknown = await untilAborted(response.json(), signal);
      return isRecord(answer) ? answer : {};
    }

    // A 503 may still name the active system, and the next call needs only that.
    const { activeSystemCode: systemCode } = await call('/ready', {}, 503);
    if (!systemCodes.includes(systemCode as string)) throw new StopWarmup();
    const prepared = await call('/runtime/prepare', {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        authorization: toBearer(given.token),
        authtype: given.authType,
        'accept-language': given.acceptLanguage,
        deviceid: given.deviceId,
        'x-client-time-zone': given.timeZone,
      },
      body: JSON.stringify({ systemCode, businessApiBaseUrl: given.businessApiBaseUrl }),
    });
    const isRuntimeReady = isRecord(prepared.runtime) && prepared.runtime.state === 'ready';
    // A successful status is not enough: the answer must be for the same system, with the runtime
    // ready and the tools enabled. Anything less throws an ordinary error, which leads to another
    // attempt.
    if (prepared.activeSystemCode !== systemCode || prepared.status !== 'ready' || !isRuntimeReady || prepared.toolsEnabled !== true) {
      throw new Error('Business tools not ready');
    }
  }

  async function run(given: EnergyAgentWarmupRequest, signal: AbortSignal): Promise<boolean> {
    // With `tried` at 0 a failure waits 5 seconds, at 1 it waits 15, and at 2 it equals the number
    // of pauses and ends the run.
    for (let tried = 0; !signal.aborted; tried++) {
      const own = new AbortController();
      const abort = () => own.abort();
      const timer = setTimeout(abort, ATTEMPT_MS);
      signal.addEventListener('abort', abort);
      try {
        await attempt(given, own.signal);
        return !own.signal.aborted;
      } catch (error) {
        if (error instanceof StopWarmup || signal.aborted || tried === PAUSES_MS.length) return false;
      } finally {
        clearTimeout(timer);
        signal.removeEventListener('abort', abort);
      }
      await wait(PAUSES_MS[tried]!, signal);
    }
    return false;
  }

  function clear() {
    current?.controller.abort();
    current = null;
  }

  /** True when the back end is ready for this request. Never fails; the same request is not made twice. */
  function prepare(given: EnergyAgentWarmupRequest): Promise<boolean> {
    // The comparison comes before `clear`, so that repeating a request doesn't abort its own
    // warm-up. `clear` comes before the check for blanks, so that a request without a token also
    // stops the former one.
    const key = getKey(given);
    if (current?.key === key) return current.result;
    clear();
    if (!given.token.trim() || !given.deviceId.trim() || !given.businessApiBaseUrl || !given.h5Url) return Promise.resolve(false);
    const controller = new AbortController();
    // The copy keeps later changes to the caller's object out of the second and third attempts.
    // The callback can't run before `current` is set below, since promise callbacks run only after
    // the present code has finished.
    const result = run({ ...given }, controller.signal).then((isReady) => {
      const isCurrent = current?.controller === controller;
      // A failed warm-up is dropped, so the same request can start afresh; a successful one stays
      // and is shared. One that was replaced leaves its successor alone and reports false.
      if (isCurrent && !isReady) current = null;
      return isCurrent && isReady;
    });
    current = { key, controller, result };
    return result;
  }

  return { prepare, clear };
}

export const energyAgentWarmup = createEnergyAgentWarmup();
