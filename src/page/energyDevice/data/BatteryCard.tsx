/*
 * Shows a battery's charge as a picture, a figure and, while it is charging or discharging, an
 * arrow. All of it comes from one call of readBattery, whose state picks the colour that the
 * card's tint, the figure and the arrow share.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { toDeviceDisplayText } from '@/lib/displayText';
import type { DeviceDetail } from '@/models/energyDevices/deviceDetail';
import { BatteryLevelPicture } from './BatteryLevelPicture';
import { readBattery } from './cardRules';
import { HeadlineCard } from './HeadlineCard';

/**
 * One look for each state that readBattery can give. Arrow and text belong together: the text is
 * used only as the spoken name of the arrow, so where one is null the other is too.
 */
const looks = {
  discharging: { color: '#60a5fa', opacity: 0.24, arrow: 'arrow-up-bold', text: 'device-v2.discharging' },
  charging: { color: '#fbbf24', opacity: 0.24, arrow: 'arrow-down-bold', text: 'device-v2.charging' },
  idle: { color: '#94a3b8', opacity: 0.22, arrow: null, text: null },
} as const;

const QUIET = '#8c94a6';

/** How full a battery is, and whether it gives or takes. */
export default function BatteryCard({ detail }: { detail: DeviceDetail }) {
  const { t } = useTranslation();
  // The figure comes from text, while metric gives just its label and unit; level counts the
  // filled cells of the picture, not percent.
  const { metric, state, text, level } = readBattery(detail);
  const { color, opacity, arrow, text: direction } = looks[state];
  return (
    <HeadlineCard tint={color} opacity={opacity}>
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
        <BatteryLevelPicture level={level} size={112} />
      </View>
      <View style={{ flexDirection: 'row', alignItems: 'baseline', justifyContent: 'center', gap: 3 }}>
        <Text kind="label" color={QUIET} numberOfLines={1} flexShrink={1}>
          {toDeviceDisplayText(metric.label)}
        </Text>
        <Text strong figures fontSize={26} lineHeight={34} color={color}>
          {text}
        </Text>
        {metric.unit !== '' && (
          <Text kind="label" color={QUIET}>
            {metric.unit}
          </Text>
        )}
        {arrow && (
          <View role="img" aria-label={t(direction)} style={{ alignSelf: 'center' }}>
            <Icon name={arrow} size={20} color={color} />
          </View>
        )}
      </View>
    </HeadlineCard>
  );
}
