/*
 * Presents a device's identity and condition: status badges and an alarm sign on top, then its
 * picture, name, serial number and a few short metrics. It only displays what it is given; the one
 * action is a press on the serial number, which copies it. The alarm sign depends on
 * isDeviceAlarmActive, and the picture is chosen by the device type id rather than by anything in
 * the overview.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { copySerial } from '@/components/devicePage/copySerial';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { RoundedAlertTriangle } from '@/components/devicePictures/RoundedAlertTriangle';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import type { DeviceDetail } from '@/models/energyDevices/deviceDetail';
import { isDeviceAlarmActive, resolveDeviceImageSource } from '@/models/energyDevices/deviceOverview';

/**
 * The overview's type is taken from DeviceDetail, so the two cannot drift apart. The type id comes
 * separately and may be missing; it is then passed on as undefined when the picture is chosen.
 */
type Props = { overview: DeviceDetail['overview']; deviceTypeId?: string };

/** Which device this is, and how it is. */
export function DeviceOverviewCard({ overview: { badges, alarmStatus, deviceName, sn, group3Metrics }, deviceTypeId }: Props) {
  // The top row is at least 28 high, the size of the alarm sign, so the sign's coming or going
  // does not shift the card below a single line of badges. Badges and metrics use their position
  // as React key, so equal labels do not clash. A metric shows just its value; its label is given
  // to screen readers alone.
  const { t } = useTranslation();
  return (
    <Card style={{ gap: 10 }}>
      <View style={{ minHeight: 28, flexDirection: 'row', gap: 8 }}>
        <View style={{ flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          {badges.map(({ label, textColor }, index) => (
            <StatusPill key={index} text={label} color={textColor} />
          ))}
        </View>
        {isDeviceAlarmActive(alarmStatus) && (
          <View role="img" aria-label={t('device-v2.index.alarm')}>
            <RoundedAlertTriangle size={28} />
          </View>
        )}
      </View>
      <View style={{ alignItems: 'center', gap: 4 }}>
        <DevicePicture name={resolveDeviceImageSource(deviceTypeId)} size={90} />
        <Text kind="title" textAlign="center">
          {deviceName}
        </Text>
        <Touchable
          label={`SN: ${sn}`}
          onPress={() => void copySerial(sn)}
          style={{ maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 8 }}
        >
          <Text kind="label" tone="secondary" numberOfLines={1} flexShrink={1}>
            {`SN: ${sn}`}
          </Text>
          <Icon name="content-copy" size={14} color={colors.quiet} />
        </Touchable>
        {group3Metrics.length > 0 && (
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 }}>
            {group3Metrics.map(({ label, value }, index) => (
              <View
                key={index}
                aria-label={`${label}: ${value}`}
                style={{ paddingHorizontal: 10, paddingVertical: 4, borderRadius: 8, backgroundColor: colors.card }}
              >
                <Text kind="caption" tone="secondary">
                  {value}
                </Text>
              </View>
            ))}
          </View>
        )}
      </View>
    </Card>
  );
}
