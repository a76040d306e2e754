/*
 * Lists the two kinds of help, the manual and the operation guide, and opens the page of the
 * chosen one. The resources themselves are fetched there, not in this menu.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';

export function UserServicePage() {
  const { t } = useTranslation();
  return (
    <Screen title={t('用户服务')}>
      <Section>
        <ListRow icon="book-open-page-variant-outline" title={t('用户手册')} onPress={() => router.push('/page/user/service/manual')} />
        <ListRow icon="file-document-outline" title={t('操作指南')} onPress={() => router.push('/page/user/service/guide')} />
      </Section>
    </Screen>
  );
}
