import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { getChargingPileDurationParts } from '@/models/charger/status';

/** How long the car has been charged. */
export function ChargingPileDuration({ chargingMinute }: { chargingMinute: unknown }) {
  const { t } = useTranslation();
  const parts = getChargingPileDurationParts(chargingMinute);
  const say = (key: string) => t(`device-v2.chargingPileStatus.${key}`);
  const big = (text: string) => (
    <Text kind="display" figures>
      {text}
    </Text>
  );
  return (
    <View pointerEvents="none" style={{ position: 'absolute', left: 24, top: 30, zIndex: 1, flexDirection: 'row', alignItems: 'baseline', gap: 4 }}>
      <Text tone="secondary">{say('chargedPrefix')}</Text>
      {parts ? (
        <>
          {big(parts.hours)}
          <Text tone="secondary">{say('durationHour')}</Text>
          {big(parts.minutes)}
          <Text tone="secondary">{say('durationMinute')}</Text>
        </>
      ) : (
        big('-')
      )}
    </View>
  );
}
