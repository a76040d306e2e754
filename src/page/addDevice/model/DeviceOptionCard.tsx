import { View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { CARD_RADIUS, CardSvg } from '@/components/ui/CardSvg';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import type { DeviceOption } from '@/models/addDevice/deviceOptions';
import { getSmartHomeAddDeviceIcon } from '@/models/smartHome/deviceRegistry';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import { useAuthStore } from '@/stores/auth';

type Props = { item: DeviceOption; handleCardPress: (item: DeviceOption) => void };

/** A maker, a type or a model to choose. */
export function DeviceOptionCard({ item, handleCardPress }: Props) {
  return (
    <Touchable
      onPress={() => handleCardPress(item)}
      style={{ minHeight: 60, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 12, padding: 10, borderRadius: CARD_RADIUS }}
    >
      <CardSvg fillOpacity={0.06} />
      <View
        aria-hidden
        style={{ width: 40, height: 40, borderRadius: 8, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(255,255,255,0.16)' }}
      >
        <OptionPicture item={item} />
      </View>
      <Text flex={1} numberOfLines={2}>
        {item.name || item.code}
      </Text>
      {item.kind !== 'model' && item.hasModels && <Icon name="chevron-right" size={20} color={colors.textQuiet} />}
    </Touchable>
  );
}

function OptionPicture({ item }: { item: DeviceOption }) {
  const temperatureUnit = useAuthStore((state) => state.user.temperature);
  if (item.kind === 'factory') {
    return (
      <Text strong color={colors.pictogram}>
        {item.name.slice(0, 1).toUpperCase()}
      </Text>
    );
  }
  const name =
    item.kind === 'model'
      ? resolveSmartHomeDeviceVisual(item.model, undefined, { context: 'list', temperatureUnit }).image
      : getSmartHomeAddDeviceIcon(item.code);
  return <SmartHomeDevicePicture name={name} size={36} />;
}
