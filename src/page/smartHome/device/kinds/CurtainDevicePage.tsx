/*
 * Shows a curtain's picture, metrics, action buttons and records. The buttons are built from the
 * device's attributes, and a press sends the chosen command through the shared control flow. Once
 * the device has followed, a counter goes up and is passed to the record tabs. Stop is the
 * exception throughout: it may interrupt a running command, and its button stays usable meanwhile.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Easing } from 'react-native-reanimated';
import { CARD_RADIUS, CardSvg } from '@/components/ui/CardSvg';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { showToast } from '@/stores/toast';
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import { useSmartHomeControlFlow, type SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { metricToneColor } from '../cards/tones';
import { commandedTabs, DeviceRecordTabs } from '../records/DeviceRecordTabs';
import {
  curtainStatusToNumber,
  resolveCurtainControlItems,
  resolveCurtainControlStatus,
  resolveCurtainStatusItems,
  resolveCurtainVisualState,
  type CurtainControlItem,
  type CurtainIntent,
} from './curtain';

/**
 * Starts fast and slows towards the end, like a curtain coming to rest.
 */
const easing = Easing.out(Easing.cubic);

/**
 * An unknown intent keeps a neutral tap icon. The window set below replaces just open and close,
 * so stop and unknown look the same for both kinds.
 */
const icons: Record<CurtainIntent, IconName> = { open: 'arrow-up-bold', close: 'arrow-down-bold', stop: 'pause', unknown: 'gesture-tap-button' };
/** A window curtain parts in the middle. */
const windowIcons: Record<CurtainIntent, IconName> = { ...icons, open: 'arrow-expand-horizontal', close: 'arrow-collapse-horizontal' };

/** A curtain or a roller shutter. Its stop is never kept waiting. */
export function CurtainDevicePage(props: SmartHomeDevicePageProps) {
  const { t } = useTranslation('smartHome');
  const { deviceInfo, deviceAttrInfo } = props;
  const [refreshSignal, setRefreshSignal] = useState(0);
  const { controlling, executeControl } = useSmartHomeControlFlow({
    ...props,
    // Works on the detail it is given, which has just been read again; the props of this render
    // may still hold the state from before the command.
    resolveControlStatus: (detail) => resolveCurtainControlStatus(detail.deviceInfo, detail.deviceAttrInfo),
    // Counts up from the previous value, so each command that was followed gives the tabs a new
    // number, even if this callback comes from an older render.
    onControlStatusChanged: () => setRefreshSignal((signal) => signal + 1),
  });
  const visual = resolveDeviceVisualData(deviceInfo, deviceAttrInfo);
  const status = resolveCurtainVisualState(deviceInfo, deviceAttrInfo);
  // Without any controls in the attributes the list is empty and the whole button row is left out.
  const controls = resolveCurtainControlItems(deviceAttrInfo);

  function press({ command, intent }: CurtainControlItem) {
    // A control can be listed without a command; the press then ends in a warning and nothing is
    // sent.
    if (!command) return showToast(t('缺少设备参数'), { type: 'warning', duration: 2000 });
    // The state shown at the press is turned into a number and goes along with the one the command
    // should bring. Just the stop sets `interrupts`, so it goes out even while an opening or
    // closing is under way.
    void executeControl({
      command,
      currentStatus: curtainStatusToNumber(status),
      targetStatus: command.nextOnOffStatus,
      interrupts: intent === 'stop',
    });
  }

  // A curtain whose state is unknown is drawn as `default`. A control without a label is named by
  // its position instead, and the window icons apply to `smartWindowCurtain` alone.
  return (
    <>
      <DeviceVisualRoom
        visual={visual}
        roomName={resolveRoomName(deviceInfo, deviceAttrInfo)}
        curtainState={status || 'default'}
        curtainDuration={1500}
        curtainEasing={easing}
      />
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard hideWhenEmpty metrics={resolveCurtainStatusItems(deviceInfo)} />
      {controls.length > 0 && (
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
          {controls.map((control) => (
            <CurtainActionButton
              key={control.key}
              label={control.label || t('操作{{value}}', { value: control.position })}
              icon={(visual.typeId === 'smartWindowCurtain' ? windowIcons : icons)[control.intent]}
              isStop={control.intent === 'stop'}
              busy={controlling && control.intent !== 'stop'}
              onPress={() => press(control)}
            />
          ))}
        </View>
      )}
      <DeviceRecordTabs {...props} tabs={commandedTabs} refreshSignal={refreshSignal} />
    </>
  );
}

type ButtonProps = { label: string; icon: IconName; isStop: boolean; busy: boolean; onPress: () => void };

function CurtainActionButton({ label, icon, isStop, busy, onPress }: ButtonProps) {
  const color = metricToneColor(isStop ? 'danger' : 'accent');
  // Buttons share a row evenly until one would fall below 72, then they wrap: four need 4 × 72 + 3
  // × 12 = 324. While busy, the icon and label are dimmed but the card behind them isn't.
  return (
    <Touchable busy={busy} onPress={onPress} style={{ flex: 1, minWidth: 72, minHeight: 84, borderRadius: CARD_RADIUS, overflow: 'hidden' }}>
      <CardSvg fillOpacity={0.06} />
      <View style={{ alignItems: 'center', gap: 8, padding: 8, opacity: busy ? 0.45 : 1 }}>
        <Icon name={icon} size={28} color={color} />
        <Text kind="label" strong color={colors.text} textAlign="center" numberOfLines={2}>
          {label}
        </Text>
      </View>
    </Touchable>
  );
}
