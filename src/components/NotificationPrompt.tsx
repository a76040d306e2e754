import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CloseButton } from '@/components/ui/CloseButton';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';

/** Says that the phone shows no notifications of this app, and leads to where that is changed. */
export function NotificationPrompt({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, borderRadius: 16, backgroundColor: '#2b2b2ff0' }}>
      <Text kind="label" flex={1}>
        {t('notifications.enablePrompt')}
      </Text>
      <TextLink label={t('privacy.permissions')} onPress={() => router.push('/page/user/privacy/permissions')} />
      <CloseButton onPress={onClose} />
    </View>
  );
}
