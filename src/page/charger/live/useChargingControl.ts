import { useIsFocused } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import {
  CHARGING_PILE_CONNECTING_TIMEOUT_MS,
  getChargingPileConnectingOutcome,
  getChargingPileControlAction,
  type ChargingPileStatusSnapshot,
} from '@/models/charger/status';
import { controlCharger, type ChargerId } from '@/queries/charger';
import { UnknownOutcome } from '@/queries/lostAnswer';
import { showToast } from '@/stores/toast';

/** How long the last read of an unconfirmed start may take. */
const LAST_READ_MS = 5000;

type Options = {
  charger: ChargerId;
  snapshot: ChargingPileStatusSnapshot | undefined;
  /** When the charger's state was last asked for. */
  askedAt: number;
  refresh: () => Promise<unknown>;
};

/**
 * Starts and stops the charge. A start counts only once the charger itself says that it charges:
 * until then, for half a minute at most, the car is being connected.
 */
export function useChargingControl({ charger, snapshot, askedAt, refresh }: Options) {
  const { t } = useTranslation();
  const say = (key: string, options: { type?: string; duration?: number } = {}) =>
    showToast(t(`device-v2.chargingPileStatus.${key}`), { duration: 2000, ...options });
  const isFocused = useIsFocused();
  /** When the start was pressed that the charger has yet to confirm. */
  const [startedAt, setStartedAt] = useState<number | null>(null);
  /** When the start command failed: the charger may charge all the same, so its state after that decides. */
  const [failedAt, setFailedAt] = useState(Infinity);
  const outcome = snapshot ? getChargingPileConnectingOutcome(snapshot.mode) : 'pending';
  const isConnecting = startedAt !== null && outcome === 'pending';
  const mode = snapshot?.mode;

  const latest = useRef({ say, refresh });
  useLayoutEffect(() => {
    latest.current = { say, refresh };
  });

  // Out of view nobody reads the charger's state, so nothing can be said about it.
  useEffect(() => {
    if (!isFocused) setStartedAt(null);
  }, [isFocused]);
  // The app may have been away all the while: what the charger says now decides, unless it says nothing.
  useEffect(() => {
    if (startedAt === null) return undefined;
    let timer = setTimeout(() => {
      void latest.current.refresh();
      timer = setTimeout(() => {
        setStartedAt(null);
        latest.current.say('chargingConnectTimeout');
      }, LAST_READ_MS);
    }, CHARGING_PILE_CONNECTING_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [startedAt]);
  useEffect(() => {
    if (startedAt === null) return;
    const hasFailed = outcome === 'failed' || askedAt > failedAt;
    if (outcome === 'pending' && !hasFailed && askedAt - startedAt < CHARGING_PILE_CONNECTING_TIMEOUT_MS) return;
    setStartedAt(null);
    if (outcome !== 'started') latest.current.say(hasFailed ? 'chargingStartFailed' : 'chargingConnectTimeout');
  }, [startedAt, failedAt, outcome, askedAt]);

  const action = getChargingPileControlAction(mode);
  const canStart = snapshot?.canStartCharging ?? action === 'start';
  const canStop = snapshot?.canStopCharging ?? action === 'stop';

  /** When the last command was over: the buttons wait for the state that it has led to. */
  const [toldAt, setToldAt] = useState(0);
  const isSettling = askedAt <= toldAt;
  const start = useAction(() => controlCharger(charger, 'start'), {
    of: charger.deviceId,
    onDone: () => setToldAt(Date.now()),
    failureText: 'device-v2.chargingPileStatus.chargingStartFailed',
    onFailure: (text, error) => {
      setFailedAt(Date.now());
      setToldAt(Date.now());
      if (error instanceof UnknownOutcome) {
        setStartedAt(null);
        showToast(text, { duration: 2000 });
      }
      // Out of view, or after the time-out, no state is waited for. One that has failed in view was told.
      else if (startedAt === null && outcome !== 'started' && !(isFocused && outcome === 'failed')) say('chargingStartFailed');
    },
  });
  const stop = useAction(() => controlCharger(charger, 'stop'), {
    of: charger.deviceId,
    onDone: () => {
      say('chargingStopped', { type: 'success', duration: 1600 });
      setToldAt(Date.now());
    },
    failureText: `${t('device-v2.energyOverview.chargingPile')}: ${t('common.operationFailed')}`,
    onFailure: (text) => showToast(text, { duration: 2000 }),
  });
  const isBusy = start.isBusy || stop.isBusy || isSettling;

  function press() {
    if (isBusy || isConnecting) return;
    if (!mode || mode === 'idle') say('connectorNotDetected');
    else if (action === 'start' && canStart) {
      setStartedAt(Date.now());
      setFailedAt(Infinity);
      void start.run();
    } else if (action === 'stop' && canStop) void stop.run();
  }

  return { isConnecting, isBusy, canStart, canStop, press, sayConnecting: () => say('connectingPrompt') };
}

export type ChargingControl = ReturnType<typeof useChargingControl>;
