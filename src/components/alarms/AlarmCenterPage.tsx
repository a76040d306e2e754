/*
 * Shows a site's alarms under two tabs, current and history, either as a screen or embedded in
 * another page. The tab, the site and the optional device make up the query, whose result feeds
 * the list below the tabs. Pressing a row marks that alarm as read and opens its route. The header
 * button asks for confirmation first, then confirms and reads them all.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { getAlarmRoute } from '@/models/alarms/alarmRoute';
import { isUnreadAlarm } from '@/models/alarms/alarms';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { alarmId, confirmAllAlarms, useAlarms } from '@/queries/alarms';
import { markAllRead, markRead } from '@/queries/messages';
import { useIsSiteAwaited } from '@/queries/useAsking';
import type { AlarmRecord } from '@/services/api/alarms';
import { showConfirm } from '@/stores/events';
import { useReadableSiteId, useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';
import { DeviceDualSlantedTabs } from '../devicePage/DeviceDualSlantedTabs';
import { IconButton } from '../ui/IconButton';
import { PagedSections } from '../ui/PagedSections';
import { Screen } from '../ui/Screen';
import { AlarmRow } from './AlarmRow';

/**
 * The calls run in order: if confirming fails, the messages are not marked read and the rejection
 * reaches the caller.
 */
async function readAllAlarms(siteId: string) {
  await confirmAllAlarms(siteId);
  await markAllRead(MESSAGE_TYPE.alarm, 'all');
}

const TOAST_MS = 2000;

type Props = {
  /** Only the alarms of this device. */
  deviceId?: string;
  /** Inside another page: without a header of its own. */
  embedded?: boolean;
};

/** The alarms of the selected site: what goes on, and what has been. */
export function AlarmCenterPage({ deviceId, embedded = false }: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { user } = useUser();
  const memberId = user.userId;
  const siteId = useReadableSiteId();
  const [tab, setTab] = useState('current');
  // Asked without a site, the service tells of all.
  const isReadable = siteId === useSelectedSiteId();
  const isSiteAwaited = useIsSiteAwaited();
  // Both conditions hold the query back, so no request goes out while the site is awaited or
  // differs from the selected one.
  const alarms = useAlarms({ siteId, deviceId, isActive: tab === 'current', enabled: isReadable && !isSiteAwaited });

  function open(alarm: AlarmRecord) {
    const id = alarmId(alarm);
    // Marking is not awaited: navigation follows at once and a failure is only logged. Without an
    // id, without a member, or for an alarm already read, the call is skipped but the alarm still
    // opens.
    if (id && isUnreadAlarm(alarm) && memberId) markRead(id).catch((error: unknown) => console.warn('readAppPushMsg error', error));
    navigate(getAlarmRoute(alarm.alarmId));
  }

  const readAll = useAction(readAllAlarms, {
    of: siteId,
    onDone: () => showToast(t('messages.allReadSuccess'), { duration: TOAST_MS, type: 'success' }),
    failureText: `${t('alarms.markAllRead')}: ${t('common.operationFailed')}`,
  });
  const askToReadAll = () =>
    showConfirm(t('common.tips'), t('messages.confirmMarkAllRead'), () => void readAll.run(siteId), undefined, t('common.confirm'), t('common.cancel'));

  // The list is keyed by the tab, so switching from current to history mounts a fresh list instead
  // of carrying over the state of the other.
  const content = (
    <View style={{ flex: 1, paddingTop: embedded ? 13 : 18 }}>
      <DeviceDualSlantedTabs
        tabs={[
          { key: 'current', label: t('当前') },
          { key: 'history', label: t('历史') },
        ]}
        activeTab={tab}
        onTabChange={setTab}
      />
      <PagedSections
        key={tab}
        list={alarms}
        idOf={alarmId}
        renderItem={(alarm) => <AlarmRow alarm={alarm} onPress={() => open(alarm)} />}
        emptyText={t('alarms.empty')}
        endText={t('alarms.noMore')}
      />
    </View>
  );
  // Marking everything as read is offered on the standalone screen alone, since the button sits in
  // its header.
  if (embedded) return content;
  return (
    <Screen
      scroll={false}
      title={t('事件')}
      rightSlot={<IconButton icon="broom" label={t('alarms.markAllRead')} disabled={!siteId || !memberId || readAll.isBusy} onPress={askToReadAll} />}
    >
      {content}
    </Screen>
  );
}
