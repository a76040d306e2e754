/*
 * Draws the headline card of a solar device from its primary metric alone. Its colours are fixed,
 * because it reads no state from the detail, unlike the meter's card. The large faint icon is
 * positioned absolutely and takes no room, so the small icon stays at the top and the figure at
 * the bottom.
 */
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import type { DeviceDetail } from '@/models/energyDevices/deviceDetail';
import { Figure, HeadlineCard } from './HeadlineCard';

/**
 * Shared by the small icon and the figure, which are meant to match.
 */
const AMBER = '#fbbf24';

/** What an inverter or a collector is about. */
export default function PowerCard({ detail: { primaryMetric } }: { detail: DeviceDetail }) {
  return (
    <HeadlineCard tint="#f59e0b" opacity={0.26}>
      <View style={{ position: 'absolute', top: -14, right: -18, opacity: 0.12 }}>
        <Icon name="solar-panel-large" size={116} />
      </View>
      <View style={{ width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(245,158,11,0.2)' }}>
        <Icon name="solar-panel" size={22} color={AMBER} />
      </View>
      <View style={{ flex: 1, justifyContent: 'flex-end', gap: 4 }}>
        <Text strong fontSize={15} lineHeight={20} color="#e5e7eb">
          {primaryMetric.label}
        </Text>
        <Figure value={primaryMetric.value} unit={primaryMetric.unit} color={AMBER} unitColor="#9ca3af" />
      </View>
    </HeadlineCard>
  );
}
