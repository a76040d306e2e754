/*
 * Shows a device across the full width, with its states on the right and its live values in a
 * strip below. The strip is left out when there are no metrics. Metrics builds the cells once and
 * then puts them either into a plain row or, when there are too many, into a sideways scroll view
 * with a fade at its edge.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { EdgeFade } from '@/components/ui/EdgeFade';
import { FittingText } from '@/components/ui/FittingText';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { DeviceOverviewItem, DeviceOverviewMetric } from '@/models/energyDevices/deviceOverview';
import { getOnlineStatusText, getStatusColor, getWorkStatusColor, getWorkStatusText } from './deviceCards';
import { AlarmMark, DevicePhoto } from './DevicePhoto';
import { PressableCard } from './PressableCard';

/**
 * Used for the line above the strip and for those between its cells.
 */
const DIVIDER = 'rgba(255,255,255,0.1)';
/** More of them scroll sideways. */
const METRICS_IN_VIEW = 3;

type Props = { item: DeviceOverviewItem; onPress: (item: DeviceOverviewItem) => void };

/** A device with its live values, across the page. */
export function SingleDeviceCard({ item, onPress }: Props) {
  const { t } = useTranslation();
  return (
    <PressableCard label={item.deviceName} onPress={() => onPress(item)} style={{ width: '100%' }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 }}>
        <View>
          <DevicePhoto device={item} size={52} />
          <AlarmMark device={item} style={{ top: -8, right: -8 }} />
        </View>
        <View style={{ flex: 1, gap: 4 }}>
          <Text strong fontSize={18} lineHeight={24} numberOfLines={1}>
            {item.deviceName}
          </Text>
          <Text kind="caption" tone="secondary" numberOfLines={1}>{`SN: ${item.sn}`}</Text>
        </View>
        <View style={{ minWidth: 56, gap: 7, alignItems: 'stretch' }}>
          <StatusPill text={getOnlineStatusText(item.onlineStatus, t)} color={getStatusColor(item.onlineStatus)} />
          {item.workStatus !== undefined && <StatusPill text={getWorkStatusText(item.workStatus, t)} color={getWorkStatusColor(item.workStatus)} />}
        </View>
      </View>
      {item.metrics.length > 0 && <Metrics metrics={item.metrics} />}
    </PressableCard>
  );
}

/**
 * A metric without a unit shows its value alone, and a long value may shrink from 18 to 11 to fit
 * its cell.
 */
function Metrics({ metrics }: { metrics: DeviceOverviewMetric[] }) {
  // Three metrics share the width equally. A fourth switches to scrolling, where each cell is at
  // least 112 wide, so four need 448 or more.
  const isScrolling = metrics.length > METRICS_IN_VIEW;
  // The index is part of the key, so two metrics with the same key don't clash. It also spares the
  // first cell a divider on its left.
  const cells = metrics.map((metric, index) => (
    <View
      key={metric.key + index}
      style={{
        ...(isScrolling ? { minWidth: 112 } : { flex: 1 }),
        paddingHorizontal: 6,
        gap: 4,
        alignItems: 'center',
        justifyContent: 'space-between',
        borderLeftWidth: index > 0 ? 1 : 0,
        borderColor: DIVIDER,
      }}
    >
      <Text kind="caption" tone="secondary" textAlign="center" numberOfLines={2}>
        {metric.label}
      </Text>
      <FittingText strong figures fontSize={18} minimumFontSize={11} lineHeight={24} color={colors.highlight}>
        {metric.value}
        {metric.unit ? <Text kind="caption" tone="secondary">{` ${metric.unit}`}</Text> : null}
      </FittingText>
    </View>
  ));
  // The fade is a sibling of the scroll view and not one of its cells, so it stays at the edge
  // while they move beneath it.
  return (
    <View style={{ paddingVertical: 12, borderTopWidth: 1, borderColor: DIVIDER }}>
      {isScrolling ? (
        <>
          <ScrollView horizontal showsHorizontalScrollIndicator={false}>
            {cells}
          </ScrollView>
          <EdgeFade width={44} color="#252B36" />
        </>
      ) : (
        <View style={{ flexDirection: 'row' }}>{cells}</View>
      )}
    </View>
  );
}
