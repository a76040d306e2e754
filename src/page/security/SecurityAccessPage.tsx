/*
 * Builds two sibling pages, one for doors, windows and locks and one for cameras, on the same page
 * frame. Each asks for its devices first and passes the answer to useAlarmsOf, which decides what
 * the frame has to wait for and whether the page is empty as a whole. Inside the frame the active
 * alarm comes first as a banner, then the devices; the alarm list goes to the frame as its events.
 * Device states are shown as fact only while the device answer is present.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import {
  SECURITY_ALARM_BACKGROUND_COLOR,
  SECURITY_ALARM_BORDER_COLOR,
  SECURITY_ALARM_COLOR,
  SECURITY_ALARM_TEXT_COLOR,
  protectionColors,
} from '@/models/security/alarmColors';
import { openAlarmItem, type SecurityAlarmEvent } from '@/models/security/alarms';
import { getSmartHomeDeviceDetailPath } from '@/models/smartHome/deviceRoute';
import type { Asked } from '@/queries/asked';
import { alarmKeyOf, useActiveAlarm, useEntrances, useSecurityAlarms } from '@/queries/security';
import { useSiteCameras } from '@/queries/siteCameras';
import { useSelectedSiteId } from '@/stores/site';
import { useAlarmImageResolver } from './useAlarmImageResolver';
import { SecurityAlarmMedia } from './SecurityAlarmMedia';
import { parseAlarmMedia } from './alarmMedia';
import { getEntranceState } from './topics';
import { CameraTile } from './CameraTile';
import { SecurityDeviceCard, unknownStatus } from './SecurityDeviceCard';
import { SecurityDeviceEmptyState } from './SecurityDeviceEmptyState';
import { SecurityTopicPage } from './SecurityTopicPage';

/**
 * Keyed by the states getEntranceState can give, so the colour follows the state, while the words
 * on the card come from the device itself.
 */
const stateColors = { open: protectionColors.warning, closed: protectionColors.safe, unknown: protectionColors.unknown } as const;

/** A page without devices: empty as a whole when there have been no alarms either, which may still have to be awaited. */
function useAlarmsOf(siteId: string, category: 'entrance' | 'video', devices: Asked, hasDevices: boolean) {
  // Both alarm questions are asked whether or not there are devices, since hooks can't be called
  // conditionally; what differs is whether the page waits for them.
  const list = useSecurityAlarms(siteId, category);
  const latest = useActiveAlarm(siteId, category);
  // With devices there is something to show, so the alarms neither delay the page nor make it
  // empty. Without them, emptiness needs a list that is ready with no items and a latest alarm of
  // exactly null; undefined is no answer yet and doesn't count.
  const [questions, isEmpty] = hasDevices ? [[], false] : [[list, latest], list.state === 'ready' && list.items.length === 0 && latest.data === null];
  // The devices are passed on in whatever state they are, an alarm question only while it is
  // loading. One that has failed drops out, leaving the page to the devices' own state.
  return { list, of: [devices, ...questions.filter(({ state }) => state === 'loading')], isEmpty };
}

/** The home's doors, windows and locks. */
export function SecurityAccessPage() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const entrances = useEntrances(siteId);
  const { data = [] } = entrances;
  const alarms = useAlarmsOf(siteId, 'entrance', entrances, data.length > 0);
  return (
    <SecurityTopicPage
      title={t('security.system.entrance')}
      siteId={siteId}
      of={alarms.of}
      events={{ title: t('security.pages.access.events'), list: alarms.list }}
      empty={alarms.isEmpty && <SecurityDeviceEmptyState kind="entrance" />}
    >
      <LatestAlarm siteId={siteId} category="entrance" />
      <View style={{ gap: 12 }}>
        <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24}>
          {t('security.pages.access.doorMonitoring')}
        </Text>
        {data.length === 0 && <SecurityDeviceEmptyState compact kind="entrance" />}
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
          {data.map((device, index) => (
            <Entrance key={toText(device.deviceId) || index} device={device} siteId={siteId} isKnown={entrances.isPresent} />
          ))}
        </View>
      </View>
    </SecurityTopicPage>
  );
}

function Entrance({ device, siteId, isKnown }: { device: Loose; siteId: string; isKnown: boolean }) {
  const navigate = useNavigateOnce();
  // With an answer that isn't present, both the picture and the status fall back to unknown, so an
  // old "closed" isn't passed off as the door's state now.
  const state = isKnown ? getEntranceState(device) : 'unknown';
  // The device's own wording, statusName before status. If both are blank the card gets null in
  // place of a status, even when the state itself is known.
  const text = firstText(device.statusName, device.status);
  // A model's picture shows its door as it stands.
  const pictured = state === 'unknown' ? device : { ...device, onOffStatus: state === 'open' ? 1 : 0 };
  // The same name goes to the card and into the address, so the detail page is opened under the
  // name that was pressed. A device without an id gets no press handler, as there would be no page
  // to open.
  const name = firstText(device.deviceName, device.deviceTypeName) || DEVICE_EMPTY_TEXT;
  return (
    <SecurityDeviceCard
      device={pictured}
      name={name}
      status={!isKnown ? unknownStatus : text ? { text, color: stateColors[state] } : null}
      onPress={
        toText(device.deviceId) ? () => navigate(getSmartHomeDeviceDetailPath({ ...device, deviceName: name, homeId: siteId, online: true })) : undefined
      }
    />
  );
}

/** The home's cameras, and what they have seen. */
export function SecurityVideoPage() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const cameras = useSiteCameras(siteId);
  // Cameras that haven't arrived count as none here, so the alarms are awaited too. Further down
  // the difference matters: a list known to be empty shows the empty state, while undefined goes
  // to CameraTile, which renders nothing until it has a camera.
  const alarms = useAlarmsOf(siteId, 'video', cameras, Boolean(cameras.data?.length));
  return (
    <SecurityTopicPage
      title={t('security.system.video')}
      siteId={siteId}
      of={alarms.of}
      events={{ title: t('security.pages.video.events'), list: alarms.list }}
      empty={alarms.isEmpty && <SecurityDeviceEmptyState kind="video" />}
    >
      <LatestAlarm siteId={siteId} category="video" />
      {cameras.data?.length === 0 ? (
        <View style={{ gap: 12 }}>
          <Text role="heading" aria-level={2} strong fontSize={18} lineHeight={24}>
            {t('security.pages.access.cameraMonitoring')}
          </Text>
          <SecurityDeviceEmptyState compact kind="video" />
        </View>
      ) : (
        <CameraTile siteId={siteId} title={t('security.pages.access.cameraMonitoring')} />
      )}
    </SecurityTopicPage>
  );
}

/**
 * The key gives each alarm a banner of its own. SecurityAlarmMedia takes its picture from the
 * media once, on mounting, so without the key a new alarm would go on showing the previous one's
 * picture.
 */
function LatestAlarm({ siteId, category }: { siteId: string; category: 'entrance' | 'video' }) {
  const { data: alarm } = useActiveAlarm(siteId, category);
  return alarm ? <AlarmBanner key={alarmKeyOf(alarm)} alarm={alarm} siteId={siteId} /> : null;
}

function AlarmBanner({ alarm, siteId }: { alarm: SecurityAlarmEvent & { alarmValueShow?: unknown }; siteId: string }) {
  const navigate = useNavigateOnce();
  const resolveImage = useAlarmImageResolver(siteId);
  // The description carries text and media together. Just the first media item is shown here; the
  // press on the banner opens the alarm itself.
  const { text, media } = parseAlarmMedia(alarm.alarmDesc);
  const title = [toText(alarm.deviceName) || DEVICE_EMPTY_TEXT, firstText(alarm.strAlarmTypeName, alarm.alarmType) || DEVICE_EMPTY_TEXT].join(' · ');
  // Falls from the text in the description to the alarm's value and then to the placeholder, so an
  // alarm that consists of a picture alone still has a second line.
  const description = text || toText(alarm.alarmValueShow) || DEVICE_EMPTY_TEXT;
  // The media sits beside the pressable part, not within it, so pressing the picture enlarges it
  // instead of opening the alarm.
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 12,
        padding: 12,
        borderRadius: 16,
        borderWidth: 1,
        borderColor: SECURITY_ALARM_BORDER_COLOR,
        backgroundColor: SECURITY_ALARM_BACKGROUND_COLOR,
      }}
    >
      <Touchable
        onPress={() => navigate(openAlarmItem(alarm))}
        style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 12 }}
      >
        <Icon name="alert" size={26} color={SECURITY_ALARM_COLOR} />
        <View style={{ flex: 1, gap: 2 }}>
          <Text strong kind="label">
            {title}
          </Text>
          <Text kind="caption" color={SECURITY_ALARM_TEXT_COLOR}>
            {description}
          </Text>
        </View>
      </Touchable>
      {media[0] && <SecurityAlarmMedia media={media[0]} resolveImage={resolveImage} />}
    </View>
  );
}
