/*
 * Draws one device as a tile: a picture on top, a name of at most two lines below it and a status
 * pill at the foot. The picture is chosen from the device record alone, while the name, the status
 * and the press handler come from the caller, so records of different shapes share one tile. The
 * status that pages show while their device query isn't present lives here too, which keeps its
 * wording and colour the same on each page that uses it.
 */
import { View } from 'react-native';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { DeviceVisualImage, SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { SupplyPicture } from '@/components/devicePictures/SupplyPicture';
import { CardSvg } from '@/components/ui/CardSvg';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, type Loose } from '@/lib/read';
import { resolveDeviceImageSource } from '@/models/energyDevices/deviceOverview';
import { protectionColors } from '@/models/security/alarmColors';
import { getSmartHomeDeviceImage } from '@/models/smartHome/deviceRegistry';
import { resolveSmartHomeDeviceModelVisual } from '@/models/smartHome/deviceVisual';
import { SecurityStatusPill } from './SecurityStatusPill';
import { isEnergyDevice, normalizeEnergyDeviceType } from './topics';

const PICTURE = 60;

/** A device of the home or of its energy, by its model or its kind. */
function Picture({ device }: { device: Loose }) {
  // The grid is told by its cardType, so it has to be caught before deviceTypeId is looked at.
  if (device.cardType === 'GRID') return <SupplyPicture id="grid" size={PICTURE} />;
  if (!isEnergyDevice(device.deviceTypeId)) {
    // A picture of the exact model wins; the picture by device type is only the fallback for when
    // no model visual is found.
    const visual = resolveSmartHomeDeviceModelVisual(device, { context: 'card' });
    if (visual) return <DeviceVisualImage visual={visual} size={PICTURE} />;
    return <SmartHomeDevicePicture name={getSmartHomeDeviceImage(device.deviceTypeId)} size={PICTURE} />;
  }
  // The type is normalized before the lookup, and factoryType is preferred to factory.
  return (
    <DevicePicture
      name={resolveDeviceImageSource(normalizeEnergyDeviceType(device.deviceTypeId), firstText(device.factoryType, device.factory))}
      size={PICTURE}
    />
  );
}

/** While a device's state can't be read, its last one doesn't pass for the present one. */
export const unknownStatus = { text: DEVICE_EMPTY_TEXT, color: protectionColors.unknown };

/**
 * A null status draws no pill, and a missing onPress makes the tile plain instead of touchable.
 */
type Props = { device: Loose; name: string; status: { text: string; color: string } | null; onPress?: () => void };

/** A device in a security page's grid; two stand side by side. */
export function SecurityDeviceCard({ device, name, status, onPress }: Props) {
  // Without a status a blank of height 20 takes the pill's place: with only two children,
  // space-between would push the name down to the bottom edge.
  const content = (
    <View style={{ flexGrow: 1, minHeight: 150, alignItems: 'center', justifyContent: 'space-between', gap: 8, padding: 12 }}>
      <Picture device={device} />
      <Text kind="label" textAlign="center" numberOfLines={2}>
        {name}
      </Text>
      {status ? <SecurityStatusPill compact text={status.text} color={status.color} /> : <View style={{ height: 20 }} />}
    </View>
  );
  // Two tiles take 96.4% of the row, and a parent with space-between turns the remaining 3.6% into
  // the gap. Wider than 50%, each tile would wrap onto its own row.
  return (
    <View style={{ width: '48.2%' }}>
      <CardSvg fillOpacity={0.04} />
      {onPress ? (
        <Touchable onPress={onPress} style={{ flexGrow: 1 }}>
          {content}
        </Touchable>
      ) : (
        content
      )}
    </View>
  );
}
