/*
 * Draws a device's picture, picked from its image type and factory type, and the red alert mark
 * that the device cards place over it.
 */
import { View } from 'react-native';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { Icon } from '@/components/ui/Icon';
import { isDeviceAlarmActive, resolveDeviceImageSource, type DeviceOverviewItem } from '@/models/energyDevices/deviceOverview';

export const DevicePhoto = ({ device, size }: { device: DeviceOverviewItem; size: number }) => (
  <DevicePicture name={resolveDeviceImageSource(device.imageType, device.factoryType)} size={size} />
);

/**
 * The mark is positioned absolutely, so top and right count from the view around it; touches pass
 * through to the card.
 */
export function AlarmMark({ device, style }: { device: DeviceOverviewItem; style: { top: number; right: number } }) {
  if (!isDeviceAlarmActive(device.alarmStatus)) return null;
  return (
    <View pointerEvents="none" style={{ position: 'absolute', ...style }}>
      <Icon name="alert" size={28} color="#FF3434" />
    </View>
  );
}
