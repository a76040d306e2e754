import type { AdapterState, Advertisement, BluetoothAccess, Central } from '@/platform/bluetooth/types';
import { wait } from '@/lib/wait';

/** Before each try: the phone's Bluetooth may still be coming up. */
const CREATION_DELAYS_MS = [0, 350, 1200];
const REFRESH_MS = 350;

/** Makes the central that a screen needs. Null once nobody wants it any more; rejects with the last failure, at once when the build has no Bluetooth. */
export async function openCentral(createCentral: () => Promise<Central>, signal: AbortSignal): Promise<Central | null> {
  let failure: unknown;
  for (const delay of CREATION_DELAYS_MS) {
    if (delay > 0) await wait(delay);
    if (signal.aborted) return null;
    try {
      const central = await createCentral();
      if (!signal.aborted) return central;
      await central.destroy();
      return null;
    } catch (error) {
      failure = error;
      if ((error as { code?: unknown }).code === 'unavailable') break;
    }
  }
  throw failure;
}

const isPassing = (state: AdapterState) => state === 'unknown' || state === 'resetting';

/** The adapter's state once it has made up its mind, or when the time or the wait is over. */
export async function waitForAdapter(central: Central, signal: AbortSignal, timeoutMs = Infinity): Promise<AdapterState> {
  const state = await central.getState();
  if (!isPassing(state) || signal.aborted) return state;
  let stop = () => {};
  let timer: ReturnType<typeof setTimeout> | undefined;
  let giveUp = () => {};
  try {
    return await new Promise((resolve) => {
      giveUp = () => resolve(state);
      signal.addEventListener('abort', giveUp);
      if (timeoutMs < Infinity) timer = setTimeout(giveUp, timeoutMs);
      stop = central.onStateChange((next) => !isPassing(next) && resolve(next));
    });
  } finally {
    clearTimeout(timer);
    signal.removeEventListener('abort', giveUp);
    stop();
  }
}

type SearchOptions = {
  /** Ends the search's steps, not a scan that runs: that is `stopScan`. */
  signal: AbortSignal;
  /** Only devices that offer one of these; all when null. */
  serviceUuids: string[] | null;
  /** How long the adapter may take to come up; as long as it likes when absent. */
  adapterTimeoutMs?: number;
  onHeard: (found: Advertisement) => void;
  /** The scan broke off. */
  onFailure: (error: Error) => void;
};

/** "refused", "noLocation": the user withholds a permission; "ended": the signal came first. Otherwise the state of an adapter that isn't on. */
type SearchStart = 'searching' | Exclude<BluetoothAccess, 'granted'> | 'ended' | Exclude<AdapterState, 'poweredOn'>;

/** Starts to look for devices nearby, with all that must come first. Rejects when the radio fails. */
export async function startSearch(central: Central, { signal, serviceUuids, adapterTimeoutMs, onHeard, onFailure }: SearchOptions): Promise<SearchStart> {
  await central.stopScan().catch(() => undefined);
  if (signal.aborted) return 'ended';
  const access = await central.requestAccess();
  if (signal.aborted) return 'ended';
  if (access !== 'granted') return access;
  const state = await waitForAdapter(central, signal, adapterTimeoutMs);
  if (signal.aborted) return 'ended';
  if (state !== 'poweredOn') return state;
  await central.startScan(serviceUuids, (error, found) => {
    if (signal.aborted) return;
    if (found) onHeard(found);
    else if (error) onFailure(error);
  });
  if (!signal.aborted) return 'searching';
  await central.stopScan().catch(() => undefined);
  return 'ended';
}

/** The devices heard so far, in the order of first sight. A new one shows at once; what changes about the others shows now and then. */
export function createFoundDevices<Found extends { id: string }>(onChange: (devices: Found[]) => void) {
  const devices = new Map<string, Found>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const show = () => {
    clearTimeout(timer);
    timer = undefined;
    onChange([...devices.values()]);
  };
  return {
    get: (id: string) => devices.get(id),
    add(device: Found) {
      const isNew = !devices.has(device.id);
      devices.set(device.id, device);
      if (isNew) show();
      else timer ??= setTimeout(show, REFRESH_MS);
    },
    show,
    clear() {
      devices.clear();
      show();
    },
    /** Nothing shows any more. */
    end: () => clearTimeout(timer),
  };
}
