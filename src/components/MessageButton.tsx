import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AUTH_TYPE } from '@/services/serverArea';
import { useAuthKind } from '@/stores/useAuthKind';
import { useMessageStore } from '@/stores/messages';
import { getMessageBadgeCount } from '@/stores/unread';
import { useDebounced } from '@/hooks/navigation';
import { CountBadge } from './ui/CountBadge';
import { Icon } from './ui/Icon';
import { Touchable } from './ui/Touchable';

/** Opens the messages and tells how many wait; installers see their alarms elsewhere. */
export function MessageButton() {
  const { t } = useTranslation();
  const authKind = useAuthKind();
  const navigate = useDebounced();
  const unread = useMessageStore((state) => state.unread);
  const alarms = useMessageStore((state) => state.unreadAlarm);
  const count = getMessageBadgeCount(authKind === AUTH_TYPE.ENGINEER ? unread - alarms : unread);
  return (
    <Touchable label={[t('messages.title'), count || null].filter(Boolean).join(', ')} size={26} onPress={() => navigate('/page/messages')}>
      <Icon name="message-outline" size={26} />
      <View style={{ position: 'absolute', top: -5, right: -8 }}>
        <CountBadge count={count} />
      </View>
    </Touchable>
  );
}
