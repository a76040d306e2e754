/*
 * Lists charger messages under a row of group chips, with a line of counts and a header button
 * that marks messages as read in bulk. Route parameters and the site store decide which site and
 * charger are meant, and that scope together with the chosen group feeds both the list and the
 * unread count. A press on a card changes how much text it shows and hands over to the page, which
 * decides whether there is anything to mark as read.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import type { RouteParams } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { CHARGING_PILE_MESSAGE_GROUPS, CHARGER_MESSAGE_LOOKS, type ChargingPileMessage, type ChargingPileMessageGroup } from '@/models/charger/messages';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { markAllRead, markRead, useChargerMessages, useChargerUnread } from '@/queries/messages';
import { useSelectedSiteId, useSiteStore } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { Icon } from '../ui/Icon';
import { IconButton } from '../ui/IconButton';
import { PagedSections } from '../ui/PagedSections';
import { Screen } from '../ui/Screen';
import { TabRow } from '../ui/TabRow';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { UnreadDot } from '../ui/UnreadDot';

/**
 * Also part of the failureText values below, which are handed over as keys and not as translated
 * text.
 */
const TEXTS = 'device-v2.chargingPileMessages';
const SHORT_LINES = 3;

/** What chargers have to tell, of one charger or of all that the account sees. */
export function MessageNotificationsPage({ titleOverride }: { titleOverride?: string }) {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const zone = useSiteStore((state) => state.siteTimezone);
  const selected = useSelectedSiteId();
  const deviceId = toText(params.deviceId);
  // The home named by the route is offered ahead of the site selected in the store, so the order
  // of the arguments matters.
  const siteId = firstText(toText(params.homeId), selected);
  const [group, setGroup] = useState<ChargingPileMessageGroup>('all');
  // Both queries get this same scope, so the count in the summary belongs to the messages listed
  // below it. Only the list also needs the time zone.
  const asked = { siteId, deviceId, group };
  const list = useChargerMessages({ ...asked, zone });
  // Stays undefined until there is a count, which is different from 0: the summary waits for a
  // number and does show a 0, while the header button is disabled in both cases.
  const { data: unread } = useChargerUnread(asked);

  const readAll = useAction(() => markAllRead(MESSAGE_TYPE.service, group), {
    of: `${deviceId}:${group}`,
    onDone: () => showToast(t(`${TEXTS}.markAllSuccess`), { type: 'success', duration: 1600 }),
    failureText: `${TEXTS}.markFailed`,
  });
  // One action serves all the cards; the id of the message comes with each run.
  const read = useAction(markRead, { sideBySide: true, failureText: `${TEXTS}.markFailed` });

  // Where the list gives no total, the summary falls back to the number of items it holds. The key
  // on PagedSections mounts a new list for each group, so no state inside it carries over from one
  // chip to the next. A message that is already read, or whose id is empty, never reaches the read
  // action.
  return (
    <Screen
      scroll={false}
      title={titleOverride ?? t('device-v2.chargingPileFeatures.messageNotifications.title')}
      rightSlot={<IconButton icon="broom" label={t(`${TEXTS}.markAllRead`)} disabled={!unread || readAll.isBusy} onPress={() => void readAll.run()} />}
    >
      <View style={{ gap: 8, paddingHorizontal: 16, paddingTop: 8 }}>
        <TabRow
          kind="chips"
          tabs={CHARGING_PILE_MESSAGE_GROUPS.map((key) => ({ key, label: t(`${TEXTS}.groups.${key}`) }))}
          activeTab={group}
          onTabChange={setGroup}
        />
        {list.state === 'ready' && unread !== undefined && (
          <Text kind="caption" tone="secondary">
            {t(`${TEXTS}.summary`, { total: list.total ?? list.items.length, unread })}
          </Text>
        )}
      </View>
      <PagedSections
        key={group}
        list={list}
        idOf={({ key }) => key}
        emptyText={t(`${TEXTS}.noData`)}
        renderItem={(message) => (
          <MessageCard message={message} onPress={() => message.unread && message.msgServiceBusinessId !== '' && void read.run(message.msgServiceBusinessId)} />
        )}
      />
    </Screen>
  );
}

/** Long bodies open with the press that reads them. */
function MessageCard({ message, onPress }: { message: ChargingPileMessage; onPress: () => void }) {
  const { t } = useTranslation();
  // Belongs to the card alone, so several cards can be open at once, and a card that is mounted
  // anew starts closed.
  const [isOpen, setOpen] = useState(false);
  const { title, body, timeText, unread, visualType } = message;
  const look = CHARGER_MESSAGE_LOOKS[visualType];
  const kind = t(`${TEXTS}.types.${visualType}`);
  return (
    <Touchable
      onPress={() => {
        // Every press calls onPress, the closing one too; the page's handler filters out what
        // needs no request. Opening doesn't wait for that request, so the text unfolds even when
        // marking fails.
        setOpen(!isOpen);
        onPress();
      }}
      style={{ flexDirection: 'row', justifyContent: 'flex-start', gap: 12, padding: 16, borderRadius: 16, backgroundColor: colors.card }}
    >
      <View style={{ width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center', backgroundColor: look.backgroundColor }}>
        <Icon name={look.icon} size={20} color={look.color} />
      </View>
      <View style={{ flex: 1, gap: 6 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <Text strong numberOfLines={2} flex={1}>
            {title}
          </Text>
          {unread && <UnreadDot />}
        </View>
        <Text fontSize={13} lineHeight={20} tone="secondary" numberOfLines={isOpen ? undefined : SHORT_LINES}>
          {body}
        </Text>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8, rowGap: 4 }}>
          <Text kind="caption" color={look.color}>
            {kind}
          </Text>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
            <Icon name="clock-outline" size={14} color={colors.quiet} />
            <Text kind="caption" tone="secondary" figures>
              {timeText}
            </Text>
          </View>
        </View>
      </View>
    </Touchable>
  );
}
