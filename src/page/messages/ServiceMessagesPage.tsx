import { useTranslation } from 'react-i18next';
import { MessageNotificationsPage } from '@/components/messages/MessageNotificationsPage';

/** What the service says about the account's chargers. */
export function ServiceMessagesPage() {
  const { t } = useTranslation();
  return <MessageNotificationsPage titleOverride={t('messages.service')} />;
}
