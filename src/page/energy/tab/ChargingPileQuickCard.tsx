import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { isMissing, toText } from '@/lib/text';
import { CHARGING_PILE_STATUS_COLORS, getChargingPileHeaderStatus, toChargingPileStatusSnapshot } from '@/models/charger/status';
import { getFailureText, requireSuccess } from '@/services/answers';
import { controlCharging } from '@/services/api/charging';
import type { ChargerOverview } from '@/services/api/home';
import { showToast } from '@/stores/toast';
import { GradientMaterialIcon } from '../GradientMaterialIcon';
import { OverviewCard } from '../OverviewCard';
import { ChargerState } from './ChargerState';
import { useChargerStatus } from './useChargerStatus';

const START = 1;
const STOP = 2;

type Props = {
  homeId: string;
  deviceName: string;
  overview: NonNullable<ChargerOverview>;
  pollingEnabled?: boolean;
  refreshToken?: number;
  onStatusChange?: () => void;
};

/** One charger: what it does, and the buttons to start and stop it. */
export function ChargingPileQuickCard({ homeId, deviceName, overview, pollingEnabled = true, refreshToken = 0, onStatusChange }: Props) {
  const { t } = useTranslation();
  const deviceId = toText(overview.deviceId);
  const { snapshot, isLoading, read } = useChargerStatus({ homeId, deviceId, pollingEnabled, refreshToken, onStatusChange });
  const { control, isBusy } = useChargerControl(homeId, deviceId, read);

  // Until the charger itself has answered, the site's record may tell its state.
  const mode = snapshot?.mode ?? (isMissing(overview.status) ? undefined : toChargingPileStatusSnapshot({ status: overview.status }).mode);
  const status = getChargingPileHeaderStatus(mode);
  const canStart = Boolean(snapshot?.canStartCharging) && (mode === 'connected' || mode === 'completed');
  const canStop = Boolean(snapshot?.canStopCharging) && mode === 'charging';
  const isWaiting = isBusy || isLoading;

  return (
    <OverviewCard
      title={deviceName || t('device-v2.energyOverview.chargingPile')}
      titleIcon={<GradientMaterialIcon name="ev-station" size={22} />}
      titleMinimumFontScale={7 / 9}
      headerRight={
        mode && mode !== 'offline' ? <StatusPill text={t(`device-v2.chargingPileStatus.header.${status}`)} color={CHARGING_PILE_STATUS_COLORS[status]} /> : null
      }
    >
      {isLoading ? (
        <View role="status" aria-label={t('common.loading')} style={{ height: 90, alignItems: 'center', justifyContent: 'center' }}>
          <CupertinoActivityIndicator color="#4DA3FF" />
        </View>
      ) : mode ? (
        <ChargerState mode={mode} snapshot={snapshot} />
      ) : (
        <Text kind="label" color="#8A949F" textAlign="center" paddingVertical={18}>
          {DEVICE_EMPTY_TEXT}
        </Text>
      )}
      <View style={{ flexDirection: 'row', gap: 13, opacity: isBusy ? 0.65 : 1 }}>
        <ControlButton
          label={t('device-v2.chargingPileStatus.startCharging')}
          color="#2BCB86"
          canAct={canStart}
          disabled={isWaiting}
          onPress={() => void control(START)}
        />
        <ControlButton
          label={t('device-v2.chargingPileStatus.stopCharging')}
          color="#FF4D4F"
          canAct={canStop}
          disabled={isWaiting}
          onPress={() => void control(STOP)}
        />
      </View>
      <Text fontSize={11} lineHeight={15} color="#8F99A6" textAlign="center">
        {t('device-v2.energyOverview.chargingQuickHint')}
      </Text>
    </OverviewCard>
  );
}

/** One command at a time; afterwards the charger is asked what became of it. */
function useChargerControl(homeId: string, deviceId: string, read: () => Promise<void>) {
  const { t } = useTranslation();
  const [isBusy, setBusy] = useState(false);
  const isSending = useRef(false);

  async function control(command: typeof START | typeof STOP) {
    if (isSending.current || !deviceId || !homeId) return;
    isSending.current = true;
    setBusy(true);
    try {
      requireSuccess(await controlCharging({ deviceId, containerId: homeId, command }));
      showToast(t(`device-v2.chargingPileStatus.${command === START ? 'startingCharging' : 'chargingStopped'}`), { type: 'success', duration: 1600 });
      await read();
    } catch (error) {
      showToast(getFailureText(error, t('common.operationFailed')), { type: 'alarm', duration: 2000 });
    }
    isSending.current = false;
    setBusy(false);
  }
  return { control, isBusy };
}

type ButtonProps = { label: string; color: string; canAct: boolean; disabled: boolean; onPress: () => void };

function ControlButton({ label, color, canAct, disabled, onPress }: ButtonProps) {
  const isActive = canAct && !disabled;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-disabled={!isActive}
      disabled={!isActive}
      onPress={onPress}
      style={({ pressed }) => ({
        flex: 1,
        height: 44,
        paddingHorizontal: 8,
        borderRadius: 22,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: canAct ? color : 'rgba(255,255,255,0.06)',
        opacity: pressed ? 0.7 : 1,
      })}
    >
      <Text strong kind="label" color={canAct ? '#FFFFFF' : '#69737F'} numberOfLines={1}>
        {label}
      </Text>
    </Pressable>
  );
}
