/*
 * Shows the events of one lock on one day, narrowed by a filter. The outer page checks the route
 * and mounts `History`, which keeps the chosen day, the filter and the open video as its own
 * state. The events go through `selectLockEvents` in each render and on to the timeline.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceDetailScreen } from '@/components/devicePage/DeviceDetailScreen';
import { Empty } from '@/components/ui/Empty';
import { SteppedDayPicker } from '@/components/period/SteppedDayPicker';
import { Card } from '@/components/ui/Card';
import { TabRow } from '@/components/ui/TabRow';
import { ClipDialog } from '@/components/video/ClipDialog';
import { localeOf } from '@/i18n/languages';
import { formatNowKey } from '@/lib/siteTime';
import { eventFilters, selectLockEvents, type SmartLockEventFilter } from '@/models/lock/lockEvents';
import { useLockEvents } from '@/queries/lock';
import { useSiteStore } from '@/stores/site';
import { SMART_LOCK_VIDEO } from './lockLooks';
import { SmartLockEventTimeline } from './SmartLockEventTimeline';
import { useSmartLockRoute } from './useSmartLockRoute';

/** What happened at the door on one day. */
export function SmartLockHistoryPage() {
  const { t } = useTranslation('smartHome');
  const { lock, isEnabled } = useSmartLockRoute();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // A new key mounts `History` afresh. Another lock or another time zone thus starts again with
  // today and no filter, where a kept day could mean a different stretch of time.
  return (
    <DeviceDetailScreen title={t('smartLock.allEvents')}>
      {isEnabled ? <History key={`${lock.siteId} ${lock.deviceId} ${siteTimezone}`} lock={lock} /> : <Empty text={t('smartLock.stateUnavailable')} compact />}
    </DeviceDetailScreen>
  );
}

function History({ lock }: { lock: Parameters<typeof useLockEvents>[0] }) {
  const { t, i18n } = useTranslation('smartHome');
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  /** Null: today, whichever day that is. */
  const [chosenDay, setDay] = useState<string | null>(null);
  // Worked out in each render as long as no day is chosen, so after midnight at the site the next
  // render shows the new day.
  const day = chosenDay ?? formatNowKey('day', siteTimezone);
  const [filter, setFilter] = useState<SmartLockEventFilter>('all');
  const [isVideoOpen, setVideoOpen] = useState(false);
  // `day` was made in the site's time zone, so the selection has to get the same zone.
  const events = selectLockEvents(useLockEvents(lock), day, filter, siteTimezone);
  // Reads the key as midnight UTC and also writes it in UTC, so the date can't shift. In the
  // phone's own zone, '2024-03-05' would read as 4 March anywhere west of Greenwich.
  const say = (key: string) =>
    new Date(`${key}T00:00:00Z`).toLocaleDateString(localeOf(i18n.language), {
      year: 'numeric',
      month: 'short',
      day: 'numeric',
      weekday: 'short',
      timeZone: 'UTC',
    });
  return (
    <>
      <Card style={{ paddingVertical: 4 }}>
        <SteppedDayPicker value={day} onChange={setDay} format={say} />
      </Card>
      <TabRow kind="chips" tabs={eventFilters.map((key) => ({ key, label: t(`smartLock.filter.${key}`) }))} activeTab={filter} onTabChange={setFilter} />
      {events.length > 0 ? (
        <Card>
          <SmartLockEventTimeline events={events} onPlayVideo={() => setVideoOpen(true)} />
        </Card>
      ) : (
        <View style={{ flex: 1, justifyContent: 'center' }}>
          <Empty text={t('暂无数据')} compact />
        </View>
      )}
      <ClipDialog open={isVideoOpen} onClose={() => setVideoOpen(false)} source={SMART_LOCK_VIDEO} settles />
    </>
  );
}
