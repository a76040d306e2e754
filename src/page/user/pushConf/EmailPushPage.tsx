/*
 * Fills the shared channel page with the email channel, its title and its own alarm label.
 */
import { useTranslation } from 'react-i18next';
import { PushChannelPage } from './PushChannelPage';
import { PUSH_CHANNEL } from '@/models/account/pushPreferences';

export function EmailPushPage() {
  const { t } = useTranslation();
  return <PushChannelPage channel={PUSH_CHANNEL.EMAIL} title={t('pushConf.email')} alarmLabel={t('emailPush.alarm')} />;
}
