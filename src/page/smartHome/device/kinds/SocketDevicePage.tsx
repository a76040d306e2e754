/*
 * Puts together the page of a socket, whose switch is guarded by a control password. The gate
 * comes first because its check is handed to the switch hook as `guard`; the gate's progress and
 * remaining time then show on the switch card. The dialog is rendered by this page as well, since
 * without it the password could not be asked for.
 */
import { useContainerControlPasswordGate } from '@/components/controlPassword/useContainerControlPasswordGate';
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceSwitchStatusCard } from '../cards/DeviceSwitchStatusCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { commandedTabs, DeviceRecordTabs } from '../records/DeviceRecordTabs';
import { resolveSocketControlCommand, resolveSocketStatusItems, resolveSocketSwitchState, socketWords, withSocketVisualStatus } from './socket';
import { useDeviceSwitch } from './useDeviceSwitch';

/** A socket: the control password guards it. */
export function SocketDevicePage(props: SmartHomeDevicePageProps) {
  const { deviceInfo, deviceAttrInfo, siteId } = props;
  // The gate is given the site and not the device.
  const { checking, remainingText, requireControlPassword, controlPasswordDialog } = useContainerControlPasswordGate(siteId);
  const { state, card, refreshSignal } = useDeviceSwitch(props, {
    words: socketWords,
    resolveState: resolveSocketSwitchState,
    resolveCommand: resolveSocketControlCommand,
    guard: requireControlPassword,
  });
  // Both records take on the switch's current status before the picture is resolved, so picture
  // and card agree. The base figures and the room name still use the records as they came.
  const [shown, shownAttributes] = [deviceInfo, deviceAttrInfo].map((record) => withSocketVisualStatus(record, state.status));
  return (
    <>
      <DeviceVisualRoom visual={resolveDeviceVisualData(shown!, shownAttributes!)} roomName={resolveRoomName(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceSwitchStatusCard {...card} loading={card.loading || checking} authorizationText={remainingText} />
      <DeviceMetricCard hideWhenEmpty metrics={resolveSocketStatusItems(deviceInfo)} />
      <DeviceRecordTabs {...props} tabs={commandedTabs} refreshSignal={refreshSignal} />
      {controlPasswordDialog}
    </>
  );
}
