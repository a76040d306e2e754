/*
 * Fills the shared channel page with the message channel, its title and its own wording for
 * alarms.
 */
import { useTranslation } from 'react-i18next';
import { PushChannelPage } from './PushChannelPage';
import { PUSH_CHANNEL } from '@/models/account/pushPreferences';

export function MessagePushPage() {
  const { t } = useTranslation();
  return <PushChannelPage channel={PUSH_CHANNEL.MESSAGE} title={t('pushConf.message')} alarmLabel={t('messagePush.alarm')} />;
}
