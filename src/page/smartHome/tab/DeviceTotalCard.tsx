/*
 * Draws one tile of the whole-home view from a statistic record: picture, type name, and the
 * online and offline counts. The type id picks the picture and also goes into the route of the
 * device list that a press opens. An alarm adds a triangle in the corner, which lets presses
 * through to the card.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { RoundedAlertTriangle } from '@/components/devicePictures/RoundedAlertTriangle';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toFiniteNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { getSmartHomeDeviceImage } from '@/models/smartHome/deviceRegistry';
import type { DeviceStatusStatistic } from '@/services/api/smartHome';
import { CardWrapper } from '../deviceCard/CardWrapper';
import { SMART_HOME_DEVICE_CARD_LAYOUT as layout } from '../deviceCard/deviceCardLayout';
import { DeviceCardImage } from '../deviceCard/DeviceCardImage';

/**
 * The two colours tell online from offline in the summary line.
 */
const ONLINE = '#16E1A0';
const OFFLINE = '#D8D8D8';

/** All devices of one type: how many there are, and whether one of them needs a look. */
export function DeviceTotalCard({ device }: { device: DeviceStatusStatistic }) {
  const { t } = useTranslation('smartHome');
  const navigate = useNavigateOnce();
  // The fallback is for null and undefined only: an empty devTypeId is kept and deviceTypeId is
  // not read.
  const devType = toText(device.devTypeId ?? device.deviceTypeId);
  // The list page gets device.name as its title when this text is empty.
  const title = toText(device.deviceTypeName);
  // Gives the count in brackets, such as (3). While the state is unknown the placeholder stands
  // there instead, so that nobody takes an unread count for a real one.
  const show = (count: unknown) => `(${device.isStateUnknown ? DEVICE_EMPTY_TEXT : toFiniteNumber(count)})`;
  const online = t('在线') + show(device.onlineCount);
  const offline = t('离线') + show(device.offlineCount);
  // Does not look at isStateUnknown, so the triangle can show beside counts that are only
  // placeholders.
  const hasAlarm = toFiniteNumber(device.alarmCount) !== 0;
  // Spread into both counts and the bar between them, which keeps the three on one line height.
  const figures = { figures: true, fontSize: layout.summaryFontSize, lineHeight: layout.summaryLineHeight } as const;
  return (
    <CardWrapper
      onPress={() => navigate({ pathname: '/page/smartHome/deviceList', params: { name: title || toText(device.name), devType } })}
      corner={
        hasAlarm && (
          <View
            role="img"
            aria-label={`${title}: ${t('告警')}`}
            pointerEvents="none"
            style={{ position: 'absolute', top: layout.contentPaddingTop, right: layout.contentPaddingX }}
          >
            <RoundedAlertTriangle size={28} />
          </View>
        )
      }
      innerStyle={{ paddingHorizontal: layout.contentPaddingX, paddingTop: layout.contentPaddingTop, paddingBottom: layout.contentPaddingBottom }}
    >
      <DeviceCardImage source={getSmartHomeDeviceImage(devType)} />
      <Text
        strong
        numberOfLines={2}
        fontSize={layout.titleFontSize}
        lineHeight={layout.titleLineHeight}
        minHeight={2 * layout.titleLineHeight}
        marginTop={layout.titleMarginTop}
      >
        {title}
      </Text>
      <View style={{ flexDirection: 'row', gap: layout.summaryGap, marginTop: layout.summaryMarginTop }}>
        <Text {...figures} color={ONLINE}>
          {online}
        </Text>
        <Text {...figures} color="rgba(255,255,255,0.36)" aria-hidden>
          |
        </Text>
        <Text {...figures} color={OFFLINE}>
          {offline}
        </Text>
      </View>
    </CardWrapper>
  );
}
