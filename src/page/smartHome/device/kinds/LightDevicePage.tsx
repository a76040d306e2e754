/*
 * Puts together the page of a light: picture, base figures, switch card, adjustment bars and
 * records. The switch hook yields the state that also colours the picture, and the card's offline
 * flag goes on to the brightness hook. The colour bar gets no commit handler and so just shows,
 * while the brightness bar sends a command of its own and holds the sent value until the light
 * reports another reading.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showToast } from '@/stores/toast';
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import { buildSmartHomeDeviceControlPayload } from '../../commands/switching';
import { useDeviceCommands } from '../../commands/useDeviceCommands';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceSwitchStatusCard } from '../cards/DeviceSwitchStatusCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { commandedTabs, DeviceRecordTabs } from '../records/DeviceRecordTabs';
import {
  lightWords,
  normalizePercentValue,
  resolveLightBrightness,
  resolveLightBrightnessField,
  resolveLightColor,
  resolveLightControlCommand,
  resolveLightSwitchState,
  withLightVisualStatus,
} from './light';
import { LightAdjustmentBar } from './LightAdjustmentBar';
import { useDeviceSwitch } from './useDeviceSwitch';

/** A light: its switch, and how bright it shines. */
export function LightDevicePage(props: SmartHomeDevicePageProps) {
  const { t } = useTranslation('smartHome');
  const { deviceInfo, deviceAttrInfo } = props;
  const { state, card, refreshSignal } = useDeviceSwitch(props, {
    words: lightWords,
    resolveState: resolveLightSwitchState,
    resolveCommand: resolveLightControlCommand,
  });
  const brightness = useBrightness(props, card.offline);
  const color = resolveLightColor(deviceInfo, deviceAttrInfo);
  // The picture is resolved from records that have passed through the switch's current status, so
  // it follows the switch card; room name, figures and colour still come from the plain records.
  // Two records go in and two come out, hence the `!` where they are used.
  const [shown, shownAttributes] = [deviceInfo, deviceAttrInfo].map((record) => withLightVisualStatus(record, state.status));

  return (
    <>
      <DeviceVisualRoom visual={resolveDeviceVisualData(shown!, shownAttributes!)} roomName={resolveRoomName(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceSwitchStatusCard {...card} />
      {color !== '' && <LightAdjustmentBar mode="color" label={t('色彩调整')} value={normalizePercentValue(color)} />}
      {brightness.isVisible && <LightAdjustmentBar mode="brightness" label={t('亮度调整')} {...brightness.bar} />}
      <DeviceRecordTabs {...props} tabs={commandedTabs} refreshSignal={refreshSignal} />
    </>
  );
}

/** The brightness as the light reports it, or the one that it has just been told. */
function useBrightness(props: SmartHomeDevicePageProps, isOffline: boolean) {
  const { t } = useTranslation('smartHome');
  const { deviceInfo, deviceAttrInfo, siteId, deviceId, onDeviceDetailRefresh } = props;
  const reading = resolveLightBrightness(deviceInfo, deviceAttrInfo);
  const field = resolveLightBrightnessField(deviceAttrInfo);
  const { busyDeviceId, isAccepted, run } = useDeviceCommands(`${siteId} ${deviceId}`);
  // Keeps the sent value together with the reading at that moment. A light at 40 that is told 73
  // shows 73 while the command is busy and the reading is still 40. Once it reports 72, the
  // readings differ and 72 shows; if the command ends with no change, the bar falls back to 40.
  const [told, setTold] = useState<{ value: number; reading: number | null } | null>(null);
  // Lamps round what they are told: any other reading than the old one is the new one.
  const isAwaited = busyDeviceId !== null && told !== null && told.reading === reading;
  /** All that is known of a light that tells no brightness. */
  const [taken, setTaken] = useState<number | null>(null);

  const commit = (value: number) => {
    // Set before the command starts, so that the bar has the new value to show as soon as the
    // device counts as busy.
    setTold({ value, reading });
    void run({
      deviceId,
      isOffline,
      interrupts: true,
      prepare: () => {
        // Without a field to write to there is nothing to build, and the null is passed on as it
        // is.
        const plan = field ? buildSmartHomeDeviceControlPayload({ ...props, command: { actionItemField: field, value } }) : null;
        if (!plan) return null;
        // The on/off target is taken out of the payload, since success is judged here by the
        // brightness and not by the switch.
        const { nextOnOffStatus: _, ...payload } = plan;
        // `reading` is the one from the render in which the slider was let go, so later refreshes
        // are compared with the old brightness: 0 means unchanged, 1 means it has moved.
        const hasMoved = async () => {
          const detail = await onDeviceDetailRefresh();
          return resolveLightBrightness(detail.deviceInfo, detail.deviceAttrInfo) === reading ? 0 : 1;
        };
        // The status pair stands for "not moved" and "moved" here. From 40 to 73 the target is 1.
        // With no reading at all, or with 40 sent to a light already at 40, no change can be
        // expected, so the target equals the current 0.
        return { payload, currentStatus: 0, targetStatus: reading === null || value === reading ? 0 : 1, readStatus: hasMoved };
      },
      onAccepted: () => setTaken(value),
    });
  };

  return {
    isVisible: reading !== null || field !== null,
    bar: {
      value: isAwaited ? told.value : (reading ?? taken),
      loading: busyDeviceId !== null,
      disabled: isOffline || field === null || (busyDeviceId !== null && !isAccepted),
      onDisabledPress: isOffline ? () => showToast(t('设备离线，无法控制'), { type: 'warning', duration: 2000 }) : undefined,
      onCommit: commit,
    },
  };
}
