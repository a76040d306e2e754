import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CloseButton } from '@/components/ui/CloseButton';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { useNotificationPermission } from '../privacy/useNotificationPermission';
import { PushChannelPage } from './PushChannelPage';
import { PUSH_CHANNEL } from './pushPreferences';

export function AppPushPage() {
  const { t } = useTranslation();
  const { notificationsEnabled } = useNotificationPermission();
  /** For which state of the permission the prompt was closed: it returns when that changes. */
  const [closedFor, setClosedFor] = useState<boolean | null>(null);
  if (closedFor !== null && closedFor !== notificationsEnabled) setClosedFor(null);
  const isPromptShown = !notificationsEnabled && closedFor === null;
  return (
    <PushChannelPage
      channel={PUSH_CHANNEL.APP}
      title={t('pushConf.app')}
      alarmLabel={t('appPush.alarm')}
      disabled={!notificationsEnabled}
      footer={
        isPromptShown && (
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, borderRadius: 16, backgroundColor: 'rgba(20,24,32,0.92)' }}>
            <Text kind="label" flex={1} numberOfLines={2}>
              {t('notifications.enablePrompt')}
            </Text>
            <TextLink label={t('privacy.permissions')} onPress={() => router.push('/page/user/privacy/permissions')} />
            <CloseButton onPress={() => setClosedFor(notificationsEnabled)} />
          </View>
        )
      }
    />
  );
}
