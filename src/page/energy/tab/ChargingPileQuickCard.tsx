/*
 * Shows one charger's state and lets the user start or stop it. The state comes from a live query,
 * with the site's record filling in until that has data. A command runs through one shared action,
 * and its finishing time is compared with the time of the latest status request, so the buttons
 * stay locked until a newer status is in. Changes of mode between live answers are passed to the
 * parent.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { FittingText } from '@/components/ui/FittingText';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { isMissing, toText } from '@/lib/text';
import { CHARGING_PILE_STATUS_COLORS, getChargingPileHeaderStatus, toChargingPileStatusSnapshot, type ChargingPileMode } from '@/models/charger/status';
import { controlCharger, useChargerStatus, type ChargerId } from '@/queries/charger';
import type { ChargerOverview } from '@/services/api/home';
import { showToast } from '@/stores/toast';
import { ChargerState } from './ChargerState';

type Props = {
  homeId: string;
  deviceName: string;
  overview: NonNullable<ChargerOverview>;
  /** The charger went from one state to another while the user looked on. */
  onStatusChange?: () => void;
};

/** One charger: what it does, and the buttons to start and stop it. */
export function ChargingPileQuickCard({ homeId, deviceName, overview, onStatusChange }: Props) {
  const { t } = useTranslation();
  const deviceId = toText(overview.deviceId);
  const charger = { deviceId, siteId: homeId };
  const { data: snapshot, state, askedAt } = useChargerStatus(charger);
  const isLoading = state === 'loading';
  // Watches the live mode, not the one with the fallback below: otherwise the step from the
  // record's state to the charger's first answer would count as a change.
  useModeChange(snapshot?.mode, onStatusChange);
  const control = useChargerControl(charger);

  // Until the charger itself has answered, the site's record may tell its state.
  const mode = snapshot?.mode ?? (isMissing(overview.status) ? undefined : toChargingPileStatusSnapshot({ status: overview.status }).mode);
  // The pill can show the record's state while the body still has its spinner. It is left out when
  // the mode is unknown or offline.
  const status = getChargingPileHeaderStatus(mode);
  // Needs a live snapshot: a mode from the site's record alone never enables a button. The flag
  // and the mode must agree.
  const canStart = Boolean(snapshot?.canStartCharging) && (mode === 'connected' || mode === 'completed');
  const canStop = Boolean(snapshot?.canStopCharging) && mode === 'charging';
  // Locks both buttons until a status asked for after the command has come. With a command done at
  // 1000, a status asked for at 900 or 1000 still waits and one from 1001 releases them. Before
  // any command `doneAt` is 0.
  const isWaiting = isLoading || control.isBusy || askedAt <= control.doneAt;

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
          <CupertinoActivityIndicator color={colors.highlight} />
        </View>
      ) : mode ? (
        <ChargerState mode={mode} snapshot={snapshot} />
      ) : (
        <Text kind="label" color="#8A949F" textAlign="center" paddingVertical={18}>
          {DEVICE_EMPTY_TEXT}
        </Text>
      )}
      <View style={{ flexDirection: 'row', gap: 13 }}>
        <ControlButton
          label={t('device-v2.chargingPileStatus.startCharging')}
          color="#2BCB86"
          canAct={canStart}
          disabled={isWaiting}
          onPress={() => void control.run('start')}
        />
        <ControlButton
          label={t('device-v2.chargingPileStatus.stopCharging')}
          color="#FF4D4F"
          canAct={canStop}
          disabled={isWaiting}
          onPress={() => void control.run('stop')}
        />
      </View>
      <Text fontSize={11} lineHeight={15} color="#8F99A6" textAlign="center">
        {t('device-v2.energyOverview.chargingQuickHint')}
      </Text>
    </OverviewCard>
  );
}

/** Tells of every change but the first answer. */
function useModeChange(mode: ChargingPileMode | undefined, onChange: (() => void) | undefined) {
  // Holds the newest callback, so that the effect on `mode` needn't depend on it and run again for
  // each new function.
  const latest = useRef(onChange);
  // Has no dependency list, so it runs after every commit, and as a layout effect before the
  // passive effect below reads the ref.
  useLayoutEffect(() => {
    latest.current = onChange;
  });
  // The last mode that was known, not the last one passed in.
  const last = useRef(mode);
  useEffect(() => {
    // A gap doesn't hide a change: 'charging', undefined, 'completed' reports once, while
    // 'charging', undefined, 'charging' reports nothing.
    if (last.current && mode && last.current !== mode) latest.current?.();
    if (mode) last.current = mode;
  }, [mode]);
}

/** Starts and stops; `doneAt` tells since when the charger may have another state. */
function useChargerControl(charger: ChargerId) {
  const { t } = useTranslation();
  const [doneAt, setDoneAt] = useState(0);
  const action = useAction((command: 'start' | 'stop') => controlCharger(charger, command), {
    of: charger.deviceId,
    onDone(_result, command) {
      // Taken when the command is done, not when it was pressed, so a status asked for in between
      // counts as old.
      setDoneAt(Date.now());
      showToast(t(`device-v2.chargingPileStatus.${command === 'start' ? 'startingCharging' : 'chargingStopped'}`), { type: 'success', duration: 1600 });
    },
    failureText: `${t('device-v2.energyOverview.chargingPile')}: ${t('common.operationFailed')}`,
  });
  // `isBusy` covers the command itself and `doneAt` the wait for a fresh status after it; the card
  // needs both to keep the buttons locked without a gap.
  return { ...action, doneAt };
}

/**
 * `canAct` says whether the charger's state allows the command, `disabled` that the card is
 * waiting.
 */
type ButtonProps = { label: string; color: string; canAct: boolean; disabled: boolean; onPress: () => void };

function ControlButton({ label, color, canAct, disabled, onPress }: ButtonProps) {
  // A press needs both, but the background follows `canAct` alone, so a button keeps its colour
  // during a short wait instead of flickering to grey.
  const isActive = canAct && !disabled;
  return (
    <Touchable
      label={label}
      disabled={!isActive}
      onPress={onPress}
      style={{
        flex: 1,
        height: 44,
        paddingHorizontal: 8,
        borderRadius: 22,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: canAct ? color : colors.card,
      }}
    >
      <FittingText strong fontSize={14} minimumFontSize={10} lineHeight={20}>
        {label}
      </FittingText>
    </Touchable>
  );
}
