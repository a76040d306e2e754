/*
 * Asks the service again and again whether a newly added device has reported to it, and fails with
 * the last reason heard when it hasn't in time. Both waits share one check, which turns a failed
 * request into text, so that it costs a try and doesn't end the wait. The charger's limit is a
 * number of tries with a full pause after each; the Shelly's is a span of time.
 */
import { toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import type { FormModel } from '@/models/addDevice/formModel';
import { getAnswerText, requireSuccess, ServiceRefusal } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { isYes } from '@/services/deviceSerials';

const CHARGER_ATTEMPTS = 15;
const INTERVAL_MS = 2000;
const ATTEMPT_MS = 5000;
const SHELLY_WINDOW_MS = 30_000;

type Device = { deviceSN: string; frontSystemType: string };

export const readArrivingDevice = ({ snCode, model }: FormModel): Device => ({ deviceSN: snCode.trim(), frontSystemType: toText(model?.frontSystemType) });

/** Whether the device has reached the service; what the service said otherwise. */
async function hasArrived(device: Device, timeoutMs: number): Promise<true | string> {
  try {
    const answer = await deviceNetConfigRequest.distributionNetworkCheck(device, { timeoutMs });
    return isYes(requireSuccess(answer)) || getAnswerText(answer);
  } catch (error) {
    return (error as Error).message;
  }
}

const requireComplete = ({ deviceSN, frontSystemType }: Device) => {
  if (!deviceSN || !frontSystemType) throw new ServiceRefusal();
};

/** Waits until a charger that knows the Wi-Fi reports to the service. Ends quietly once nobody waits. */
export async function waitChargingPileDistributionNetworkReady(device: Device, signal: AbortSignal): Promise<void> {
  requireComplete(device);
  // The signal is read only here, so an abort lets the running request and the pause after it
  // finish first.
  for (let attempt = 1; !signal.aborted; attempt++) {
    const outcome = await hasArrived(device, ATTEMPT_MS);
    // Compare with `true` itself: a reason is a non-empty string as a rule and would pass a mere
    // truth test.
    if (outcome === true) return;
    console.warn(`[ChargingPileAddDevice] 配网状态查询 ${attempt}`, outcome);
    if (attempt === CHARGER_ATTEMPTS) throw new ServiceRefusal(outcome);
    await wait(INTERVAL_MS);
  }
}

/** Waits until a Shelly that has its broker account reports to the service. */
export async function waitShellyDistributionNetworkReady(device: Device): Promise<void> {
  requireComplete(device);
  const startedAt = Date.now();
  for (let attempt = 1; ; attempt++) {
    const left = SHELLY_WINDOW_MS - (Date.now() - startedAt);
    // A late try may not outlast the window: one begun at 28,000 ms gets 2000, not 5000. The lower
    // bound keeps the timeout positive if a timer fires late.
    const outcome = await hasArrived(device, Math.max(1, Math.min(ATTEMPT_MS, left)));
    if (outcome === true) return;
    console.warn(`[ShellyAddDevice] MQTT连接状态查询 ${attempt}`, outcome);
    const elapsed = Date.now() - startedAt;
    // Tries are due at multiples of the interval since the start. If the first answer takes 2500
    // ms the second try follows at once; if that one is answered immediately, the third waits 1500
    // ms, until 4000.
    const next = Math.max(elapsed, attempt * INTERVAL_MS);
    if (next >= SHELLY_WINDOW_MS) throw new ServiceRefusal(outcome);
    await wait(next - elapsed);
  }
}
