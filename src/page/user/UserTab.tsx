import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { useProfileRefresh } from '@/queries/profile';
import { AUTH_TYPE } from '@/services/serverArea';
import { useAuthKind } from '@/stores/useAuthKind';
import { useUser } from '@/stores/useUser';
import { Avatar } from './Avatar';
import { EcologyCard } from './EcologyCard';

export function UserTab() {
  const { t } = useTranslation();
  const { user } = useUser();
  const isOwner = useAuthKind() === AUTH_TYPE.USER;
  const navigate = useDebounced();
  useProfileRefresh();

  return (
    <Screen title={t('tabs.user')} showBack={false}>
      <Touchable
        onPress={() => navigate('/page/user/account')}
        style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 16, paddingVertical: 8 }}
      >
        <View style={{ borderRadius: 40, borderWidth: 2, borderColor: colors.text }}>
          <Avatar uri={user.avatar} size={68} />
        </View>
        <View style={{ flex: 1 }}>
          <Text kind="title" numberOfLines={1}>
            {user.username || t('user.userName')}
          </Text>
          <Text kind="label" tone="secondary" numberOfLines={1}>
            {user.phone || user.email}
          </Text>
        </View>
        <Icon name="chevron-right" color={colors.textFaint} />
      </Touchable>
      <EcologyCard onPress={() => navigate('/page/webview/ecology')} />
      <Section>
        <ListRow icon="headphones" title={t('用户服务')} onPress={() => navigate('/page/user/service')} />
        {isOwner && <ListRow icon="shield-outline" title={t('privacy.title')} onPress={() => navigate('/page/user/privacy')} />}
        <ListRow icon="cog" title={t('settings.title')} onPress={() => navigate('/page/user/settings')} />
        <ListRow icon="bell-outline" title={t('pushConf.title')} onPress={() => navigate('/page/user/pushConf')} />
        {isOwner && <ListRow icon="message-text-outline" title={t('feedback.title')} onPress={() => navigate('/page/user/feedback')} />}
      </Section>
    </Screen>
  );
}
