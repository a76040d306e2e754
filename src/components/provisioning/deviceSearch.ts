import type { AdapterState, Advertisement, BluetoothAccess, Central } from '@/platform/bluetooth/types';
import { createFoundDevices, openCentral, startSearch } from '@/protocols/search';

/** The radar turns at least this long, so that it doesn't merely flash. */
const RADAR_MS = 5000;

export type FoundDevice = { id: string; name: string; rssi: number | null };

type Refusal = Exclude<BluetoothAccess, 'granted'>;

/** Why there is no search. "off": the adapter isn't on; the search begins by itself once it is. */
export type SearchProblem =
  | { kind: 'unavailable'; isMissing: boolean }
  | { kind: 'refused'; refusal: Refusal }
  | { kind: 'off'; state: AdapterState }
  | { kind: 'failed'; isDenied: boolean; message: string };

export type SearchView = {
  /** In the order of first sight. */
  devices: FoundDevice[];
  isScanning: boolean;
  isRadarShown: boolean;
  hasStarted: boolean;
  /** Whether this build or browser has Bluetooth. */
  isAvailable: boolean;
  isOff: boolean;
  /** What the user keeps from the app. */
  refusal: Refusal | null;
};

export const noSearchYet: SearchView = {
  devices: [],
  isScanning: false,
  isRadarShown: false,
  hasStarted: false,
  isAvailable: true,
  isOff: false,
  refusal: null,
};

type Options = {
  createCentral: () => Promise<Central>;
  serviceUuids?: string[] | null;
  /** How long the adapter may take to come up; as long as it likes when absent. */
  adapterTimeoutMs?: number;
  /** The search ends after this time, or after this long without a device. */
  limit?: { ms: number; isRenewed?: boolean };
  accepts: (found: Advertisement) => boolean;
  show: (view: SearchView) => void;
  onProblem: (problem: SearchProblem) => void;
  /** The radio listens from now on. */
  onStarted?: () => void;
  onFound?: (device: FoundDevice) => void;
};

export const isDestroyed = (error: unknown) => (error as { code?: unknown }).code === 'destroyed';

/** Looks for devices nearby for as long as a screen wants, and holds the phone's radio for it. */
export function createDeviceSearch(options: Options) {
  const life = new AbortController();
  let attempt = new AbortController();
  let central: Promise<Central | null> | null = null;
  let view = noSearchYet;
  let startedAt = 0;
  let radarTimer: ReturnType<typeof setTimeout> | undefined;
  let limitTimer: ReturnType<typeof setTimeout> | undefined;
  let stopWatching = () => {};

  const update = (change: Partial<SearchView>) => {
    view = { ...view, ...change };
    if (!life.signal.aborted) options.show(view);
  };
  const found = createFoundDevices<FoundDevice>((devices) => update({ devices }));

  /** Ends what waits, counts or listens for the present search. */
  function endAttempt() {
    attempt.abort();
    clearTimeout(radarTimer);
    clearTimeout(limitTimer);
    stopWatching();
  }

  function stop() {
    endAttempt();
    void central?.then((radio) => radio?.stopScan()).catch(() => undefined);
    update({ isScanning: false, isRadarShown: false });
    if (!life.signal.aborted) found.show();
  }

  function fail(problem: SearchProblem) {
    stop();
    options.onProblem(problem);
  }

  /** The phone's radio; null when there is none, which the user has been told, or when nobody needs it any more. */
  async function getCentral(): Promise<Central | null> {
    central ??= openCentral(options.createCentral, life.signal);
    try {
      const radio = await central;
      if (radio && !view.isAvailable) update({ isAvailable: true });
      return life.signal.aborted ? null : radio;
    } catch (error) {
      central = null;
      if (life.signal.aborted) return null;
      update({ isAvailable: false });
      fail({ kind: 'unavailable', isMissing: (error as { code?: unknown }).code === 'unavailable' });
      return null;
    }
  }

  function armLimit() {
    clearTimeout(limitTimer);
    if (options.limit) limitTimer = setTimeout(stop, options.limit.ms);
  }

  function hear(advertisement: Advertisement) {
    const { id, name, localName, rssi } = advertisement;
    if (!options.accepts(advertisement)) return;
    if (options.limit?.isRenewed) armLimit();
    const device = { id, name: localName || name || found.get(id)?.name || '', rssi };
    found.add(device);
    if (view.isRadarShown) {
      const rest = startedAt + RADAR_MS - Date.now();
      clearTimeout(radarTimer);
      if (rest <= 0) update({ isRadarShown: false });
      else radarTimer = setTimeout(() => update({ isRadarShown: false }), rest);
    }
    options.onFound?.(device);
  }

  /** The search begins by itself once the adapter is on. */
  function waitForRadio(radio: Central, state: AdapterState) {
    fail({ kind: 'off', state });
    update({ isOff: state === 'poweredOff' });
    stopWatching = radio.onStateChange((next) => {
      if (next === 'poweredOn') void start({ keepsList: true });
    });
  }

  const toFailure = (error: unknown): SearchProblem => {
    const { code, message = '' } = error as { code?: unknown; message?: string };
    return { kind: 'failed', isDenied: code === 'unauthorized', message };
  };

  /** The phone's radio is gone for good: the next one to need it gets another. */
  const renewCentral = () => {
    central = null;
  };

  async function start({ keepsList = false, isRenewed = false } = {}): Promise<void> {
    if (life.signal.aborted) return;
    endAttempt();
    attempt = new AbortController();
    const { signal } = attempt;
    if (!keepsList) found.clear();
    startedAt = Date.now();
    update({ hasStarted: true, isRadarShown: true, isScanning: false, isOff: false, refusal: null });
    const radio = await getCentral();
    if (!radio || signal.aborted) return;
    try {
      const { serviceUuids = null, adapterTimeoutMs } = options;
      const onFailure = (error: Error) => {
        if ((error as { code?: unknown }).code === 'poweredOff') waitForRadio(radio, 'poweredOff');
        else fail(toFailure(error));
      };
      const outcome = await startSearch(radio, { signal, serviceUuids, adapterTimeoutMs, onHeard: hear, onFailure });
      if (signal.aborted || outcome === 'ended') return;
      if (outcome === 'searching') {
        armLimit();
        stopWatching = radio.onStateChange((state) => {
          if (state === 'poweredOff') waitForRadio(radio, state);
        });
        update({ isScanning: true });
        options.onStarted?.();
      } else if (outcome === 'refused' || outcome === 'noLocation') {
        fail({ kind: 'refused', refusal: outcome });
        update({ refusal: outcome });
      } else {
        waitForRadio(radio, outcome);
      }
    } catch (error) {
      if (signal.aborted) return;
      if (isRenewed || !isDestroyed(error)) {
        fail(toFailure(error));
        return;
      }
      renewCentral();
      await start({ keepsList, isRenewed: true });
    }
  }

  return {
    start,
    stop,
    getCentral,
    renewCentral,
    /** The devices heard in the present search. */
    getDevices: () => view.devices,
    signal: life.signal,
    end() {
      life.abort();
      endAttempt();
      found.end();
      void central?.then((radio) => radio?.destroy()).catch(() => undefined);
    },
  };
}
