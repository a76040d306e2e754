import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';

export function PrivacyPage() {
  const { t } = useTranslation();
  return (
    <Screen title={t('privacy.title')}>
      <Section>
        <ListRow icon="shield-outline" title={t('privacy.permissions')} onPress={() => router.push('/page/user/privacy/permissions')} />
        <ListRow icon="file-document-outline" title={t('privacy.serviceTerms')} onPress={() => router.push('/page/user/privacy/service-terms')} />
      </Section>
    </Screen>
  );
}
