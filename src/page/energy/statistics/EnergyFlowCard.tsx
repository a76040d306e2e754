/*
 * Lays out the live energy flow card: a heading with the work mode, the diagram, and the footer
 * with grid and system status. The card fetches nothing and keeps no state; its props go down to
 * the diagram and the footer, and both get the same loading flag so that they change together.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import { FlowDiagram } from './FlowDiagram';
import { FlowFooter } from './FlowFooter';
import type { FlowSource } from './flowReadings';

/**
 * The readings are mixed in with the card's own props, so callers pass them side by side and not
 * as one object.
 */
type Props = FlowSource & {
  loading?: boolean;
  /** Dots run only while someone can see them. */
  animationEnabled?: boolean;
  /** Alarms of the site; unknown while absent. */
  queriedAlarmCount?: number | null;
};

/** What flows through the site right now. */
export default function EnergyFlowCard({ loading = false, animationEnabled = true, queriedAlarmCount, ...source }: Props) {
  // By now source holds every prop except the three named ones. A new field of FlowSource thus
  // reaches the diagram without a change here, while the footer sees only its data.
  const { t } = useTranslation();
  return (
    <OverviewCard gap={16}>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 13 }}>
        <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24} flexShrink={1}>
          {t('device-v2.energyOverview.realTimeEnergyFlow')}
        </Text>
        <StatusPill
          color={colors.chosenLine}
          startAdornment={<Icon name="leaf" size={14} color={colors.chosenLine} />}
          text={toDeviceDisplayText(source.data?.workModeName)}
        />
      </View>
      <FlowDiagram source={source} isLoading={loading} animationEnabled={animationEnabled} />
      <FlowFooter data={source.data} alarmCount={queriedAlarmCount} isLoading={loading} />
    </OverviewCard>
  );
}
