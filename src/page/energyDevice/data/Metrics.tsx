import type { ComponentType } from 'react';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { DeviceDetail, DeviceDetailMetric } from '@/models/energyDevices/deviceDetail';
import { hasPrimaryMetric, layOutMetrics } from './cardRules';
import { Figure, HEADLINE_HEIGHT } from './HeadlineCard';

const GAP = 12;
const PADDING = 14;

/** One above the other, cards are as high as their words need. */
function SmallCard({ metric: { label, value, unit }, isStacked = false }: { metric: DeviceDetailMetric; isStacked?: boolean }) {
  return (
    <Card style={{ flexGrow: 1, flexBasis: isStacked ? 'auto' : 0, minHeight: 90, justifyContent: 'center', gap: 4, padding: PADDING }}>
      <Text kind="caption" tone="secondary" numberOfLines={2}>
        {label}
      </Text>
      <Figure value={value} unit={unit} color={colors.text} unitColor={colors.textQuiet} size={20} />
    </Card>
  );
}

/** Stays empty beside a single card. As a card's room begins with its padding, only another one leaves it half of the row. */
const Half = () => <View style={{ flex: 1, padding: PADDING }} />;

/** The headline with its companions, and all other values in rows of two. */
export function Metrics({ detail, Headline }: { detail: DeviceDetail; Headline: ComponentType<{ detail: DeviceDetail }> }) {
  const { beside, rows } = layOutMetrics(detail);
  return (
    <View style={{ gap: GAP }}>
      {hasPrimaryMetric(detail) && (
        <View style={{ flexDirection: 'row', gap: GAP }}>
          <View style={{ flex: 1 }}>
            <Headline detail={detail} />
          </View>
          <View style={{ flex: 1, minHeight: HEADLINE_HEIGHT, gap: GAP }}>
            {beside.map((metric, index) => (
              <SmallCard key={index} metric={metric} isStacked={beside.length > 1} />
            ))}
            {beside.length === 1 && <Half />}
          </View>
        </View>
      )}
      {rows.map((row, line) => (
        <View key={line} style={{ flexDirection: 'row', gap: GAP }}>
          {row.map((metric, index) => (
            <SmallCard key={index} metric={metric} />
          ))}
          {row.length === 1 && <Half />}
        </View>
      ))}
    </View>
  );
}
