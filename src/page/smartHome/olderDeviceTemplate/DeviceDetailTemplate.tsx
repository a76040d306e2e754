/*
 * Lays out a general device page from two loose records: a top card with states and picture, a
 * grid of measurement tiles, and the alarm history of one day. The readers of deviceState turn the
 * records into labels, tones and tiles, and the components here only draw them. Whether the device
 * type has an alarm list decides two things at once: which second state the top card shows and
 * whether the history card appears. The action stands outside the scroll view, so it stays in
 * place while the rest scrolls.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { DeviceVisualImage } from '@/components/devicePictures/DeviceVisualImage';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import type { Loose } from '@/lib/read';
import { smartHomeDeviceShowsAlarmList } from '@/models/smartHome/deviceRegistry';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import { DeviceCardChrome } from '../deviceCard/CardWrapper';
import { metricToneColor } from '../device/cards/tones';
import { readAlarmState, readMetricTiles, readOnlineState, readSwitchState, type DeviceMetricTile, type DeviceState } from './deviceState';
import { HistoryCard } from './HistoryCard';

export { resolveSwitchStatusLabel } from '../commands/switching';
export { DeviceActionButton } from './DeviceActionButton';

type Device = { deviceInfo?: Loose; deviceAttrInfo?: Loose };

type Props = Device & {
  /**
   * The history card needs both ids. If either is missing, it asks for no alarms and shows its
   * empty text.
   */
  homeId?: string;
  deviceId?: string;
  /** Stands at the bottom of the page. */
  action?: ReactNode;
  /**
   * Without a handler, the settings area is not rendered at all.
   */
  onSettingsPress?: () => void;
};

/**
 * deviceInfo is spread last, so its deviceTypeId wins when both records have one. Spreading a
 * missing record adds nothing, so either may be left out.
 */
const showsAlarms = ({ deviceInfo, deviceAttrInfo }: Device) => smartHomeDeviceShowsAlarmList({ ...deviceAttrInfo, ...deviceInfo }.deviceTypeId);

/** The page of any device as it was before the kinds had pages of their own. */
export function DeviceDetailTemplate({ deviceInfo = {}, deviceAttrInfo = {}, homeId, deviceId, action, onSettingsPress }: Props) {
  const { t } = useTranslation('smartHome');
  const tiles = readMetricTiles(deviceInfo, deviceAttrInfo);
  // Also sets the spacing of the history card: the tile grid brings a margin of 16 below it, so
  // the card adds none, while without tiles it has to bring the 16 itself.
  const hasTiles = tiles.length > 0;
  return (
    <View style={{ flex: 1 }}>
      <ScrollView contentContainerStyle={{ padding: 16 }}>
        <DeviceTopCard deviceInfo={deviceInfo} deviceAttrInfo={deviceAttrInfo} onSettingsPress={onSettingsPress} />
        {hasTiles && (
          <View style={styles.tiles}>
            {tiles.map((tile, index) => (
              <DetailMetricTile key={index} {...tile} label={tile.label || t('项{{value}}', { value: index + 1 })} />
            ))}
          </View>
        )}
        {showsAlarms({ deviceInfo, deviceAttrInfo }) && <HistoryCard homeId={homeId} deviceId={deviceId} withMetrics={hasTiles} mt={hasTiles ? 0 : 16} />}
      </ScrollView>
      {action}
    </View>
  );
}

/**
 * The second row shows the alarm state for types with an alarm list and the switch state for the
 * others, by the same test that shows the history card, so the two cannot disagree.
 */
function DeviceTopCard({ deviceInfo = {}, deviceAttrInfo = {}, onSettingsPress }: Device & Pick<Props, 'onSettingsPress'>) {
  const { t } = useTranslation('smartHome');
  const hasAlarms = showsAlarms({ deviceInfo, deviceAttrInfo });
  return (
    <DeviceCardChrome innerStyle={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
      <View style={{ flex: 1, gap: 16 }}>
        <StateRow icon="wifi" title={t('在线状态')} state={readOnlineState(deviceInfo, deviceAttrInfo)} />
        {hasAlarms ? (
          <StateRow icon="bell-outline" title={t('告警状态')} state={readAlarmState(deviceInfo, deviceAttrInfo)} />
        ) : (
          <StateRow icon="power" title={t('开关状态')} state={readSwitchState(deviceInfo, deviceAttrInfo)} />
        )}
      </View>
      <DeviceVisualImage visual={resolveSmartHomeDeviceVisual(deviceInfo, deviceAttrInfo, { context: 'detail' })} size={76} />
      {onSettingsPress && <Touchable label={t('settings.title', { ns: 'common' })} onPress={onSettingsPress} style={styles.settings} />}
    </DeviceCardChrome>
  );
}

/**
 * A label with isKey is a smart-home text and is translated; one without it is the device's own
 * wording, such as 'Smoke', and is shown as it came.
 */
function StateRow({ icon, title, state: { label, isKey, tone } }: { icon: IconName; title: string; state: DeviceState }) {
  const { t } = useTranslation('smartHome');
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
      <StatusGlyphCircle icon={icon} />
      <View style={{ flex: 1 }}>
        <Text kind="label" tone="secondary">
          {title}
        </Text>
        <Text strong color={metricToneColor(tone)}>
          {isKey ? t(label) : label}
        </Text>
      </View>
    </View>
  );
}

const StatusGlyphCircle = ({ icon, size = 15 }: { icon: IconName; size?: number }) => (
  <View style={styles.glyph}>
    <Icon name={icon} size={size} />
  </View>
);

/**
 * Two tiles of 47.5% fit in a row, and the remaining 5% becomes the gap between them through
 * space-between; an odd last tile stands on the left. An empty unit is filtered out so that no
 * space trails the value, while a zero survives because it arrives as the text '0'.
 */
const DetailMetricTile = ({ label, value, unit }: DeviceMetricTile) => (
  <DeviceCardChrome style={{ width: '47.5%' }} innerStyle={{ gap: 6 }}>
    <Text kind="label" tone="secondary" numberOfLines={2}>
      {label}
    </Text>
    <Text strong figures>
      {[value, unit].filter(Boolean).join(' ')}
    </Text>
  </DeviceCardChrome>
);

/**
 * The settings area is positioned absolutely, so it takes no width from the states and the picture
 * in the row.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 14, marginVertical: 16 },
  glyph: { width: 30, height: 30, borderRadius: 15, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.accent },
  settings: { position: 'absolute', right: 0, top: 0, width: 44, height: 44 },
});
