/*
 * Draws the boxes of the flow diagram: one for each node around the edge and one for the centre.
 * Both fill the place that the diagram gives them and decide nothing about position. The one thing
 * that flows back is the height of the pv node's detail, reported on layout, from which the
 * diagram works out its boxes anew.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { HousePicture, SupplyPicture } from '@/components/devicePictures/SupplyPicture';
import { CardSvg } from '@/components/ui/CardSvg';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { FlowNode } from './flowReadings';

/** The smart panel's name, the same in every language. */
const PANEL_NAME = 'R-NODE';

/** A part of the site: how much flows there, and what it does. */
export function FlowNodeBox({ id, label, value, detail, status, color, onDetailHeight }: FlowNode & { onDetailHeight: (height: number) => void }) {
  // label, status and the detail's label are translation keys, while value and the detail's value
  // are shown as they come.
  const { t } = useTranslation();
  // Shared by both forms of the detail. For pv, label and value are separate texts in a wrapping
  // row, so the value can drop to a second line, and the row's height is reported. For other nodes
  // they form a single text held to one line, so nothing needs measuring.
  const small = { fontSize: 10, lineHeight: 12, color: '#AEB7C4', textAlign: 'center' } as const;
  return (
    <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 3, padding: 4, borderRadius: 12, backgroundColor: colors.card }}>
      <CardSvg rx={12} fillOpacity={0.02} />
      <SupplyPicture id={id} size={48} />
      <Text strong fontSize={11} lineHeight={14} textAlign="center" numberOfLines={2} color="#AEB7C4">
        {t(label)}
      </Text>
      <Text strong figures fontSize={12} lineHeight={15} textAlign="center" numberOfLines={2} color="#F4F7FA">
        {value}
      </Text>
      {detail && id === 'pv' && (
        <View
          onLayout={({ nativeEvent }) => onDetailHeight(nativeEvent.layout.height)}
          style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 3 }}
        >
          <Text {...small}>{t(detail.label)}</Text>
          <Text {...small} figures numberOfLines={1}>
            {detail.value}
          </Text>
        </View>
      )}
      {detail && id !== 'pv' && (
        <Text {...small} figures numberOfLines={1}>
          {`${t(detail.label)} ${detail.value}`}
        </Text>
      )}
      <StatusPill compact color={color} text={status ? t(status) : DEVICE_EMPTY_TEXT} />
    </View>
  );
}

/**
 * The centre is the smart panel if the site has one, otherwise a house. The panel's name is a
 * constant and bypasses translation; the home's name is translated.
 */
export function FlowCenterNode({ hasPanel }: { hasPanel: boolean }) {
  const { t } = useTranslation();
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 6,
        borderRadius: 16,
        borderWidth: 1,
        borderColor: colors.line,
        backgroundColor: 'rgba(255,255,255,0.075)',
      }}
    >
      {hasPanel ? <DevicePicture name="smartPanel" size={76} /> : <HousePicture size={88} />}
      <Text strong fontSize={13} lineHeight={17} textAlign="center" numberOfLines={2}>
        {hasPanel ? PANEL_NAME : t('device-v2.energyOverview.home')}
      </Text>
    </View>
  );
}
