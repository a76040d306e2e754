/*
 * Shows a device's picture, name, serial number and states in a narrow card that reports the whole
 * device when pressed. At 48% of the row each, two cards leave 4% between them. The work status is
 * dropped when undefined, whereas the online status is handed to its helpers in any case. The
 * alarm mark comes last so that it is painted over the rest.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { DeviceOverviewItem } from '@/models/energyDevices/deviceOverview';
import { getOnlineStatusText, getStatusColor, getWorkStatusColor, getWorkStatusText } from './deviceCards';
import { AlarmMark, DevicePhoto } from './DevicePhoto';
import { PressableCard } from './PressableCard';

/**
 * onPress receives the item, so a list can give the same handler to each card instead of making
 * one per device.
 */
type Props = { item: DeviceOverviewItem; onPress: (item: DeviceOverviewItem) => void };

/** A device at a glance; two stand side by side. */
export function DoubleDeviceCard({ item, onPress }: Props) {
  const { t } = useTranslation();
  return (
    <PressableCard label={item.deviceName} onPress={() => onPress(item)} style={{ width: '48%' }}>
      <View style={{ height: 104, alignItems: 'center', justifyContent: 'center' }}>
        <DevicePhoto device={item} size={72} />
      </View>
      <View style={{ gap: 4, paddingHorizontal: 14, paddingBottom: 14 }}>
        <Text strong numberOfLines={1}>
          {item.deviceName}
        </Text>
        <Text kind="caption" tone="secondary" numberOfLines={1}>{`SN: ${item.sn}`}</Text>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 }}>
          <Text kind="caption" color={getStatusColor(item.onlineStatus)}>{`● ${getOnlineStatusText(item.onlineStatus, t)}`}</Text>
          {item.workStatus !== undefined && (
            <Text kind="caption" color={getWorkStatusColor(item.workStatus)}>
              {getWorkStatusText(item.workStatus, t)}
            </Text>
          )}
        </View>
      </View>
      <AlarmMark device={item} style={{ top: 12, right: 12 }} />
    </PressableCard>
  );
}
