/*
 * Joins three queries for the selected site into one page: the electrical overview, the device
 * list and the paged electrical alarms. The overview drives the hero banner, the two protection
 * cards and the backup power card, while the devices load and fail on their own inside the page.
 * Each query also says whether its answer is present. When it isn't, the last answer still decides
 * which blocks are drawn, but the states inside them turn unknown.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Empty } from '@/components/ui/Empty';
import { Icon, type IconName } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, readNumber, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { SECURITY_ALARM_COLOR, protectionColors } from '@/models/security/alarmColors';
import { hasMeaningfulData } from '@/models/security/answers';
import { isAlarmStatus } from '@/models/security/states';
import { useElectricalDevices, useElectricalSafety, useSecurityAlarms } from '@/queries/security';
import { useSelectedSiteId } from '@/stores/site';
import { getEnergyDeviceRoute } from './topics';
import { BackupPowerCard } from './BackupPowerCard';
import { SecurityDeviceCard, unknownStatus } from './SecurityDeviceCard';
import { SecurityHeroBanner } from './SecurityHeroBanner';
import { SecurityTopicPage } from './SecurityTopicPage';

/** The home's wiring and energy devices, and how long the battery would last. */
export function SecurityElectricalPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const siteId = useSelectedSiteId();
  const safety = useElectricalSafety(siteId);
  // The empty default lets the reads below work before the first answer has come.
  const { data: overview = {} } = safety;
  const devices = useElectricalDevices(siteId);
  const alarms = useSecurityAlarms(siteId, 'electrical');
  // Prefixes a key with this page's namespace, so own('title') reads
  // security.pages.electrical.title.
  const own = (key: string, values = {}) => t(`security.pages.electrical.${key}`, values);

  // Old states never pass for present ones.
  const now: Loose = safety.isPresent ? overview : {};
  // Today's total wins over alarmCount whenever it is there: 2 today with an alarmCount of 5 gives
  // 2, and only a missing total gives 5. What can't be read as a number counts as 0.
  const count = readNumber(isMissing(now.todayAlarmTotal) ? now.alarmCount : now.todayAlarmTotal) ?? 0;
  // Either signal is enough, so an alarming shieldStatus raises the alarm even with a count of 0.
  const hasAlarm = count > 0 || isAlarmStatus(now.shieldStatus);
  // Nothing is called safe of which the service tells nothing.
  const isTold = hasMeaningfulData(overview);
  // Empty text here means that no temperature was told, and the general sentence is used instead.
  const temperature = toText(now.temperature);
  // Reaches the banner only when there is no alarm and the service sent no shieldConclusion of its
  // own. A temperature of 25 without a unit is written with °C.
  const allWell = temperature ? own('temperatureNormal', { value: temperature, unit: toText(now.temperatureUnit) || '°C' }) : own('normalConclusion');

  // The order of the checks is the order of trust: a list that isn't present makes every device
  // unknown, then the grid is judged by its own fields, then a lost connection hides the alarm
  // state, and only a device that passes all of these is shown as alarming or normal.
  function getStatus(device: Loose) {
    if (!devices.isPresent) return unknownStatus;
    if (device.cardType === 'GRID')
      return { text: toText(device.gridStatusName) || DEVICE_EMPTY_TEXT, color: device.gridStatus === 0 ? protectionColors.warning : protectionColors.safe };
    // The test for a missing value has to come first, because Number(null) is 0 and a device that
    // reports no communication status would pass for offline.
    if (!isMissing(device.communicationStatus) && Number(device.communicationStatus) === 0) {
      return { text: toText(device.communicationStatusName) || t('security.pages.common.offline'), color: protectionColors.unknown };
    }
    // Number() lets both 1 and "1" count as an alarm.
    const isInAlarm = !isMissing(device.alarmStatus) && Number(device.alarmStatus) === 1;
    // This wording is only a fallback for the service's own alarmStatusName.
    const text = isMissing(device.alarmStatus) ? DEVICE_EMPTY_TEXT : t(isInAlarm ? 'security.status.alarm' : 'security.status.normal');
    // The service's name may replace the text, but the colour still follows the numeric
    // alarmStatus.
    return { text: toText(device.alarmStatusName) || text, color: isInAlarm ? SECURITY_ALARM_COLOR : protectionColors.safe };
  }

  // isTold and hasStorage read the last overview, so the blocks stay in place while it is out of
  // date; their contents read the emptied "now" and fall back to unknown or placeholder text.
  // Using "now" for both would make the blocks vanish and the page jump.
  return (
    <SecurityTopicPage
      title={own('title')}
      siteId={siteId}
      of={safety}
      events={{ title: own('events'), list: alarms }}
      hero={
        isTold && (
          <SecurityHeroBanner
            topic="electrical"
            alarm={hasAlarm}
            isKnown={hasMeaningfulData([now.todayAlarmTotal, now.alarmCount, now.shieldStatus])}
            title={hasAlarm ? t('security.status.alarmCount', { count }) : t('security.status.normal')}
            description={toText(now.shieldConclusion) || (hasAlarm ? '' : allWell)}
          />
        )
      }
    >
      {isTold && (
        <View style={{ flexDirection: 'row', gap: 12 }}>
          <ProtectionCard icon="shield-check" accent="#2FA6FF" title={own('energySafety')} status={now.protectionCardEnergySafetyStatus} />
          <ProtectionCard icon="lightning-bolt" accent={protectionColors.warning} title={own('electricalSafety')} status={now.protectionCardEleSafetyStatus} />
        </View>
      )}
      <View style={{ gap: 12 }}>
        <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24}>
          {own('deviceStatus')}
        </Text>
        {overview.hasStorage === true && <BackupPowerCard overview={now} />}
        <LoadState of={devices}>
          {devices.data?.length === 0 && <Empty text={t('common.noData')} compact />}
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
            {devices.data?.map((device, index) => {
              // The grid has no page of its own. Without a route the card gets no onPress and
              // can't be pressed.
              const route = device.cardType === 'GRID' ? undefined : getEnergyDeviceRoute(device, siteId);
              // The index serves as key only for a device without an id, such as a record that
              // names only its type.
              return (
                <SecurityDeviceCard
                  key={toText(device.deviceId) || index}
                  device={device}
                  name={firstText(device.deviceName, device.deviceTypeName) || DEVICE_EMPTY_TEXT}
                  status={getStatus(device)}
                  onPress={route && (() => navigate(route))}
                />
              );
            })}
          </View>
        </LoadState>
      </View>
    </SecurityTopicPage>
  );
}

/**
 * The accent tints the icon and, with 2E appended as alpha (about 18%), the disc behind it, so it
 * must be a six-digit hex colour.
 */
function ProtectionCard({ icon, accent, title, status }: { icon: IconName; accent: string; title: string; status: unknown }) {
  const { t } = useTranslation();
  // Any status that isn't alarming yields "protected" here, an empty one too. That is why the text
  // is drawn only when the status has some, and a placeholder stands there otherwise.
  const look = isAlarmStatus(status) ? 'alarming' : 'protected';
  return (
    <Card style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, padding: 12 }}>
      <View style={{ width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center', backgroundColor: `${accent}2E` }}>
        <Icon name={icon} size={22} color={accent} />
      </View>
      <View style={{ flex: 1, gap: 2 }}>
        <Text kind="label" numberOfLines={2}>
          {title}
        </Text>
        {toText(status) ? (
          <Text kind="caption" color={look === 'alarming' ? SECURITY_ALARM_COLOR : protectionColors.safe}>
            {t(`security.pages.electrical.${look}`)}
          </Text>
        ) : (
          <Text kind="caption" tone="secondary">
            {DEVICE_EMPTY_TEXT}
          </Text>
        )}
      </View>
    </Card>
  );
}
