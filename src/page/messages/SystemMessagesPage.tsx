import { useTranslation } from 'react-i18next';
import { useNavigateOnce } from '@/hooks/navigation';
import { toText } from '@/lib/text';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { messageId, useSystemMessages } from '@/queries/messages';
import type { MessageRecord } from '@/services/api/messages';
import { getMessageRoute, isUnread } from './messageRecord';
import { MessageListPage } from './MessageListPage';

/** What the service has to tell. */
export function SystemMessagesPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const list = useSystemMessages();

  return (
    <MessageListPage
      category="system"
      title={t('messages.system')}
      list={list}
      idOf={messageId}
      getLook={(message) => ({
        icon: isUnread(message) ? 'email-outline' : 'email-open-outline',
        title: toText(message.msgTitle),
        time: toText(message.msgTime),
        isUnread: isUnread(message),
      })}
      onOpen={(message: MessageRecord) => navigate(getMessageRoute(message, MESSAGE_TYPE.system))}
    />
  );
}
