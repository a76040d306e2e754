/*
 * Lists the ways to be notified that have a page of their own, email and app, and opens the chosen
 * one. It holds no state and reads no preferences; the opened page does that.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';

export function PushConfPage() {
  const { t } = useTranslation();
  return (
    <Screen title={t('pushConf.title')}>
      <Section>
        <ListRow icon="email-outline" title={t('pushConf.email')} onPress={() => router.push('/page/user/pushConf/email')} />
        <ListRow icon="bullhorn-outline" title={t('pushConf.app')} onPress={() => router.push('/page/user/pushConf/app')} />
      </Section>
    </Screen>
  );
}
