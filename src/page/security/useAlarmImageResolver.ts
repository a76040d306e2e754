import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { createAlarmImageResolver } from '@/queries/alarmImages';

/** Turns the address of an encrypted alarm picture, with the id of its camera, into one that can be shown. */
export function useAlarmImageResolver(siteId: string) {
  const { t } = useTranslation();
  const failureText = t('security.media.unavailable');
  return useMemo(() => createAlarmImageResolver(siteId, failureText), [siteId, failureText]);
}
