import { isMissing } from '@/lib/text';
import { wait } from '@/lib/wait';
import { onOffWords, readOnOff } from '@/models/smartHome/points';

const ATTEMPTS = 5;
const WAIT_MS = 2000;

/** On or off in any form that the service writes it. */
export const normalizeControlOnOffStatus = (value: unknown) => readOnOff(value, onOffWords.confirmation);

export function shouldPollOppositeControlStatus(currentStatus: unknown, targetStatus: unknown): boolean {
  const current = normalizeControlOnOffStatus(currentStatus);
  const target = normalizeControlOnOffStatus(targetStatus);
  return current !== null && target !== null && current !== target;
}

type Confirmation<Snapshot> = {
  currentStatus?: unknown;
  targetStatus?: unknown;
  fetchSnapshot: () => Promise<Snapshot | null | undefined>;
  resolveStatus: (snapshot: Snapshot) => unknown;
  onSnapshot?: (snapshot: Snapshot) => void;
  /** False once nobody waits for the device any more. */
  isCurrent?: () => boolean;
};

/** Reads a commanded device again until it shows the target state; false when it never does. */
export async function pollControlStatusChange<Snapshot>({
  currentStatus,
  targetStatus,
  fetchSnapshot,
  resolveStatus,
  onSnapshot,
  isCurrent = () => true,
}: Confirmation<Snapshot>): Promise<boolean> {
  if (!shouldPollOppositeControlStatus(currentStatus, targetStatus)) return false;
  const target = normalizeControlOnOffStatus(targetStatus);
  for (let attempt = 0; attempt < ATTEMPTS; attempt += 1) {
    await wait(WAIT_MS);
    if (!isCurrent()) return false;
    const snapshot = await fetchSnapshot().catch(() => null);
    if (!isCurrent()) return false;
    if (isMissing(snapshot)) continue;
    onSnapshot?.(snapshot);
    if (normalizeControlOnOffStatus(resolveStatus(snapshot)) === target) return true;
  }
  return false;
}
