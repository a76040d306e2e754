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
import type { ChargerId } from '@/queries/charger';
import { requireSuccess } from '@/services/answers';
import { controlCharging } from '@/services/api/charging';
import { showToast } from '@/stores/toast';

const COMMANDS = { start: 1, stop: 2 } as const;

type Options = { charger: ChargerId; snapshot: ChargingPileStatusSnapshot | undefined; refresh: () => Promise<void> };

/**
 * Starts and stops the charge. A start counts only once the charger itself says that it charges:
 * until then, for half a minute at most, the car is being connected.
 */
export function useChargingControl({ charger, snapshot, refresh }: Options) {
  const { t } = useTranslation();
  const say = (key: string, options: { type?: string; duration?: number } = {}) =>
    showToast(t(`device-v2.chargingPileStatus.${key}`), { duration: 2000, ...options });
  const isFocused = useIsFocused();
  const [isConnecting, setConnecting] = useState(false);
  const mode = snapshot?.mode;

  const latest = useRef({ say, refresh });
  useLayoutEffect(() => {
    latest.current = { say, refresh };
  });

  // Out of view nobody reads the charger's state, so nothing can be said about it.
  useEffect(() => {
    if (!isFocused) setConnecting(false);
  }, [isFocused]);
  useEffect(() => {
    if (!isConnecting) return undefined;
    const timer = setTimeout(() => {
      setConnecting(false);
      latest.current.say('chargingConnectTimeout');
      void latest.current.refresh();
    }, CHARGING_PILE_CONNECTING_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [isConnecting]);
  useEffect(() => {
    const outcome = isConnecting && snapshot ? getChargingPileConnectingOutcome(snapshot.mode) : 'pending';
    if (outcome === 'pending') return;
    setConnecting(false);
    if (outcome === 'failed') latest.current.say('chargingStartFailed');
  }, [isConnecting, snapshot]);

  const action = getChargingPileControlAction(mode);
  const canStart = snapshot?.canStartCharging ?? action === 'start';
  const canStop = snapshot?.canStopCharging ?? action === 'stop';

  const command = useAction(
    async (wanted: keyof typeof COMMANDS) =>
      requireSuccess(await controlCharging({ deviceId: charger.deviceId, containerId: charger.homeId, command: COMMANDS[wanted] })),
    {
      of: charger.deviceId,
      onDone: (_result, wanted) => {
        if (wanted === 'stop') say('chargingStopped', { type: 'success', duration: 1600 });
        void refresh();
      },
      failureText: 'common.operationFailed',
      onFailure: (text) => {
        if (isConnectingNow.current) say('chargingStartFailed');
        else showToast(text, { duration: 2000 });
        setConnecting(false);
        void refresh();
      },
    },
  );
  const isConnectingNow = useRef(false);
  useLayoutEffect(() => {
    isConnectingNow.current = isConnecting;
  }, [isConnecting]);

  function press() {
    if (command.isBusy || isConnecting) return;
    if (!mode || mode === 'idle') say('connectorNotDetected');
    else if (action === 'start' && canStart) {
      setConnecting(true);
      void command.run('start');
    } else if (action === 'stop' && canStop) void command.run('stop');
  }

  return { isConnecting, isBusy: command.isBusy, canStart, canStop, press, sayConnecting: () => say('connectingPrompt') };
}

export type ChargingControl = ReturnType<typeof useChargingControl>;
