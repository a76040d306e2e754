/*
 * Shows one device as a tile that can be ticked, with its name above and its default picture
 * below. The tile keeps no selection: the parent passes it in, and a press hands the device's id
 * back for the parent to toggle. The tick ignores touches, so a tap on that corner still reaches
 * the card.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceVisualImage } from '@/components/devicePictures/DeviceVisualImage';
import { Text } from '@/components/ui/Text';
import { firstText } from '@/lib/read';
import { resolveSmartHomeDeviceDefaultImage } from '@/models/smartHome/deviceVisual';
import { readDeviceId } from '@/models/smartHome/records';
import type { SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { CardWrapper } from '../deviceCard/CardWrapper';
import { Tick } from '../deviceCard/DeviceCard';

/**
 * The id given to onToggle may be empty when the record has none; the page's handler ignores such
 * an id, so the tile needs no check.
 */
type Props = { device: SmartHomeDeviceRecord; selected: boolean; onToggle: (deviceId: string) => void };

/** A device to put into a room. */
export const RoomConfigDeviceTile = memo(function RoomConfigDeviceTile({ device, selected, onToggle }: Props) {
  const { t } = useTranslation('smartHome');
  // The first name that isn't empty is taken, and the general word for a device stands in when all
  // three are, so the card has a label to be read out.
  const name = firstText(device.deviceName, device.deviceTypeName, device.name) || t('设备');
  // The picture is the default one with a fixed state, since this tile is for choosing a device
  // and shows nothing of what it is doing.
  return (
    <CardWrapper
      height={140}
      label={name}
      checked={selected}
      onPress={() => onToggle(readDeviceId(device))}
      corner={
        <View pointerEvents="none" style={{ position: 'absolute', top: 12, right: 12 }}>
          <Tick isSelected={selected} />
        </View>
      }
      innerStyle={{ padding: 12, justifyContent: 'space-between' }}
    >
      <Text strong kind="label" numberOfLines={2} marginRight={30}>
        {name}
      </Text>
      <View style={{ alignItems: 'center' }}>
        <DeviceVisualImage size={50} visual={{ image: resolveSmartHomeDeviceDefaultImage(device), state: 'default', typeId: '', supportsCurtainMask: false }} />
      </View>
    </CardWrapper>
  );
});
