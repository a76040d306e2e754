/*
 * Shows the fire detectors of the selected site with their states, under a banner that sums them
 * up and above the fire alarms. A single query brings both the overview and the devices, so the
 * two are present or out of date together; the alarms come from a paged query of their own. With
 * no devices the page hands over an empty state instead of the banner.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, readNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { hasMeaningfulData } from '@/models/security/answers';
import { isAlarmStatus, resolveDeviceState } from '@/models/security/states';
import { getSmartHomeDeviceDetailPath } from '@/models/smartHome/deviceRoute';
import { useFireSafety, useSecurityAlarms } from '@/queries/security';
import { useSelectedSiteId } from '@/stores/site';
import { SecurityDeviceCard, unknownStatus } from './SecurityDeviceCard';
import { SecurityDeviceEmptyState } from './SecurityDeviceEmptyState';
import { SecurityHeroBanner } from './SecurityHeroBanner';
import { SecurityTopicPage } from './SecurityTopicPage';

/** The home's smoke and gas detectors, and what they have raised. */
export function SecurityFirePage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const siteId = useSelectedSiteId();
  const safety = useFireSafety(siteId);
  const alarms = useSecurityAlarms(siteId, 'fire');
  // The defaults cover the time before the first answer. The devices are taken from the last
  // answer even when it is out of date, so the cards stay while their states turn unknown.
  const { overview = {}, devices = [] } = safety.data ?? {};
  // Old states never pass for present ones.
  const now: Loose = safety.isPresent ? overview : {};
  // A missing or unreadable count is taken as 0; whether anything was told at all is passed to the
  // banner separately, as isKnown.
  const count = readNumber(now.alarmCount) ?? 0;
  // An alarming shieldStatus is enough by itself, even when the count is 0.
  const hasAlarm = count > 0 || isAlarmStatus(now.shieldStatus);
  // Stands in only when the service gives no shieldConclusion.
  const conclusion = hasAlarm ? t('security.pages.fire.alarmConclusion', { count }) : t('security.pages.fire.normalConclusion');
  // Translated once for each render and spread into every resolveDeviceState call, which therefore
  // needs no translator itself.
  const texts = {
    normalText: t('security.status.normal'),
    alarmText: t('security.status.alarm'),
    offlineText: t('security.pages.common.offline'),
    faultText: t('security.pages.common.fault'),
  };
  // Banner and empty state exclude each other through devices.length. The total may come from the
  // last answer and falls back to the number of cards, while the online count becomes a
  // placeholder as soon as that answer isn't present: what is installed outlasts an outage, what
  // is online doesn't. In the route, homeId follows the spread so that the selected site replaces
  // any homeId in the device record. A device without an id can't be opened, and its key is its
  // index.
  return (
    <SecurityTopicPage
      title={t('security.pages.fire.title')}
      siteId={siteId}
      of={safety}
      events={{ title: t('security.pages.fire.events'), list: alarms }}
      empty={devices.length === 0 && <SecurityDeviceEmptyState kind="fire" />}
      hero={
        devices.length > 0 && (
          <SecurityHeroBanner
            topic="fire"
            alarm={hasAlarm}
            isKnown={hasMeaningfulData([now.alarmCount, now.shieldStatus])}
            title={t(hasAlarm ? 'security.status.alarm' : 'security.status.normal')}
            description={toText(now.shieldConclusion) || conclusion}
          />
        )
      }
    >
      <View style={{ gap: 12 }}>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', justifyContent: 'space-between', gap: 8 }}>
          <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24}>
            {t('security.pages.fire.devices')}
          </Text>
          <Text kind="caption" tone="secondary">
            {t('security.pages.fire.deviceCount', {
              total: readNumber(overview.totalDevices) ?? devices.length,
              online: safety.isPresent ? (readNumber(overview.onlineCount) ?? 0) : DEVICE_EMPTY_TEXT,
            })}
          </Text>
        </View>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
          {devices.map((device, index) => (
            <SecurityDeviceCard
              key={toText(device.deviceId) || index}
              device={device}
              name={firstText(device.deviceName, device.deviceTypeName) || DEVICE_EMPTY_TEXT}
              status={
                !safety.isPresent
                  ? unknownStatus
                  : resolveDeviceState({
                      communicationStatus: device.communicationStatus,
                      faultStatus: device.faultStatus,
                      alarmStatus: device.alarmStatus,
                      ...texts,
                    })
              }
              onPress={toText(device.deviceId) ? () => navigate(getSmartHomeDeviceDetailPath({ ...device, homeId: siteId })) : undefined}
            />
          ))}
        </View>
      </View>
    </SecurityTopicPage>
  );
}
