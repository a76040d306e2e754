import { router, useFocusEffect, type Href } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { NotificationPrompt } from '@/components/NotificationPrompt';
import { CountBadge } from '@/components/ui/CountBadge';
import { Icon, type IconName } from '@/components/ui/Icon';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { colors } from '@/lib/colors';
import { toCount } from '@/lib/read';
import { areSystemNotificationsEnabled } from '@/platform/push';
import { usePull } from '@/queries/useLiveQuery';
import { ServiceRefusal } from '@/services/answers';
import { AUTH_TYPE } from '@/services/serverArea';
import { useMessageStore } from '@/stores/messages';
import { refreshUnread } from '@/stores/session';
import { useAuthKind } from '@/stores/useAuthKind';

const refreshCounts = () => refreshUnread({ force: true });

/** The categories of messages, and how many wait in each. */
export function MessageCenterPage() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const isOwner = useAuthKind() === AUTH_TYPE.USER;
  const counts = useMessageStore((state) => state.counts);
  // Without counts every category shows none: who has pulled for them must not take that for an answer.
  const pull = usePull(async () => (await refreshCounts()) ?? new ServiceRefusal());
  const [isEnabled, setEnabled] = useState(true);
  const [isPromptClosed, setPromptClosed] = useState(false);

  useFocusEffect(
    useCallback(() => {
      areSystemNotificationsEnabled().then(setEnabled, () => {});
      void refreshCounts();
    }, []),
  );

  const row = (icon: IconName, title: string, unread: unknown, route: Href) => (
    <ListRow
      title={t(title)}
      icon={icon}
      right={
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <CountBadge count={toCount(unread)} size="large" />
          <Icon name="chevron-right" size={20} color={colors.textFaint} />
        </View>
      }
      onPress={() => router.push(route)}
    />
  );
  return (
    <View style={{ flex: 1 }}>
      <Screen title={t('messages.center')} {...pull}>
        {isOwner && <Section>{row('alert', 'messages.alarms', counts.unReadAlarmCount, '/page/alarms')}</Section>}
        <Section>{row('calendar', 'messages.events', counts.unReadFamilyCount, '/page/messages/family')}</Section>
        <Section>
          {row('cog', 'messages.system', counts.unReadSystemCount, '/page/messages/system')}
          {row('headphones', 'messages.service', counts.unReadServiceCount, '/page/messages/service')}
        </Section>
        <View style={{ height: 80 }} />
      </Screen>
      {!isEnabled && !isPromptClosed && (
        <View style={{ position: 'absolute', left: 16, right: 16, bottom: Math.max(30, bottom + 8) }}>
          <NotificationPrompt onClose={() => setPromptClosed(true)} />
        </View>
      )}
    </View>
  );
}
