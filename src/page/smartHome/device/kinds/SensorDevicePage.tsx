/*
 * Lays out the page of a device that takes no commands: picture with room name, base figures,
 * status items and records. The status card disappears when the device has no such items. Pages
 * with a history view of their own reuse this one by passing `historyContent`, which goes straight
 * on to the record tabs.
 */
import { resolveBaseMetrics, resolveDeviceVisualData, resolveRoomName } from '../deviceDetail';
import type { SmartHomeDevicePageProps } from '../../commands/useSmartHomeControlFlow';
import { DeviceMetricCard } from '../cards/DeviceMetricCard';
import { DeviceVisualRoom } from '../cards/DeviceVisualRoom';
import { DeviceRecordTabs, type HistoryContent } from '../records/DeviceRecordTabs';
import { resolveStatusItems } from './sensor';

type Props = SmartHomeDevicePageProps & { historyContent?: HistoryContent };

/** A device that only tells. */
export function SensorDevicePage({ historyContent, ...props }: Props) {
  const { deviceInfo, deviceAttrInfo } = props;
  return (
    <>
      <DeviceVisualRoom visual={resolveDeviceVisualData(deviceInfo, deviceAttrInfo)} roomName={resolveRoomName(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard metrics={resolveBaseMetrics(deviceInfo, deviceAttrInfo)} />
      <DeviceMetricCard hideWhenEmpty metrics={resolveStatusItems(deviceInfo, deviceAttrInfo)} />
      <DeviceRecordTabs {...props} historyContent={historyContent} />
    </>
  );
}
