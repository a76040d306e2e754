/*
 * Puts together a breaker's page: picture, base metrics, switch card and record tabs. The
 * breaker's words, state reader and command builder go into the shared switch hook, along with the
 * password gate as its guard. The hook gives back the card's props and a signal that is passed to
 * the record tabs.
 */
import { useContainerControlPasswordGate } from '@/components/controlPassword/useContainerControlPasswordGate';
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceSwitchStatusCard } from '../cards/DeviceSwitchStatusCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { commandedTabs, DeviceRecordTabs } from '../records/DeviceRecordTabs';
import { breakerWords, resolveBreakerControlCommand, resolveBreakerSwitchState } from './breaker';
import { useDeviceSwitch } from './useDeviceSwitch';

/** A circuit breaker: the control password guards it. */
export function BreakerDevicePage(props: SmartHomeDevicePageProps) {
  const { deviceInfo, deviceAttrInfo, siteId } = props;
  // The gate is opened per site, not per device; its remaining time is shown on the switch card.
  const { checking, remainingText, requireControlPassword, controlPasswordDialog } = useContainerControlPasswordGate(siteId);
  const { card, refreshSignal } = useDeviceSwitch(props, {
    words: breakerWords,
    resolveState: resolveBreakerSwitchState,
    resolveCommand: resolveBreakerControlCommand,
    guard: requireControlPassword,
  });
  // `loading` must follow the spread of `card`, or the card's own value would win and the button
  // wouldn't look busy during the password check. The gate's dialog is rendered here because the
  // hook only returns it.
  return (
    <>
      <DeviceVisualRoom visual={resolveDeviceVisualData(deviceInfo, deviceAttrInfo)} roomName={resolveRoomName(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceSwitchStatusCard {...card} loading={card.loading || checking} authorizationText={remainingText} />
      <DeviceRecordTabs {...props} tabs={commandedTabs} refreshSignal={refreshSignal} />
      {controlPasswordDialog}
    </>
  );
}
