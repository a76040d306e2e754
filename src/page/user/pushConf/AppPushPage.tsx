/*
 * Shows the push switches of the app channel, blocked while notifications are not enabled, with a
 * prompt below that asks for them until it is closed.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { NotificationPrompt } from '@/components/NotificationPrompt';
import { PUSH_CHANNEL } from '@/models/account/pushPreferences';
import { useNotificationPermission } from '../privacy/useNotificationPermission';
import { PushChannelPage } from './PushChannelPage';

export function AppPushPage() {
  const { t } = useTranslation();
  const { notificationsEnabled } = useNotificationPermission();
  /** For which state of the permission the prompt was closed: it returns when that changes. */
  const [closedFor, setClosedFor] = useState<boolean | null>(null);
  // Setting state while rendering makes React render again at once, and the null check ends the
  // loop. Closed at false, then enabled: the mark is cleared, so a later false prompts again.
  if (closedFor !== null && closedFor !== notificationsEnabled) setClosedFor(null);
  const isPromptShown = !notificationsEnabled && closedFor === null;
  return (
    <PushChannelPage
      channel={PUSH_CHANNEL.APP}
      title={t('pushConf.app')}
      alarmLabel={t('appPush.alarm')}
      disabled={!notificationsEnabled}
      footer={isPromptShown && <NotificationPrompt onClose={() => setClosedFor(notificationsEnabled)} />}
    />
  );
}
