import { useIsFocused } from 'expo-router';
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { shouldShowChargingPileConnectorToast, type ChargingPileMode, type ChargingPileStatusSnapshot } from '@/models/charger/status';
import { showToast } from '@/stores/toast';

const PLUGGED: (ChargingPileMode | undefined)[] = ['connected', 'charging', 'completed'];

/** Says when the connector is plugged in or pulled out while somebody looks. */
export function useConnectorNews(deviceId: string, snapshot: ChargingPileStatusSnapshot | undefined, readAt: number) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const previous = useRef<ChargingPileMode | undefined>(undefined);
  useEffect(() => {
    if (!isFocused) previous.current = undefined;
  }, [isFocused]);
  useEffect(() => {
    if (!snapshot) return;
    const { mode } = snapshot;
    const say = (key: string) => showToast(t(`device-v2.chargingPileStatus.${key}`), { type: 'success', duration: 2000 });
    if (shouldShowChargingPileConnectorToast(deviceId, mode)) say('connectorConnected');
    if (mode === 'idle' && PLUGGED.includes(previous.current)) say('connectorUnplugged');
    previous.current = mode;
    // Answers that say the same are one and the same snapshot, but after a return the first of them tells where the connector is.
  }, [deviceId, snapshot, readAt, t]);
}
