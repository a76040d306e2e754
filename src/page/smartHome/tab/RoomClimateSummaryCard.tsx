/*
 * Shows two readings side by side, each as an icon with a text. Values arrive ready to print, with
 * unit or placeholder already in them, so nothing is parsed or formatted here.
 */
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';

/**
 * Held to one line, so a long reading is cut rather than wrapped.
 */
const ClimateMetricItem = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
    <Icon name={icon} size={16} color={colors.pictogram} />
    <Text figures numberOfLines={1}>
      {text}
    </Text>
  </View>
);

/** The air in a room. */
export const RoomClimateSummaryCard = ({ temperature, humidity }: { temperature: string; humidity: string }) => (
  <View style={{ flexDirection: 'row', gap: 24 }}>
    <ClimateMetricItem icon="thermometer" text={temperature} />
    <ClimateMetricItem icon="water-percent" text={humidity} />
  </View>
);
