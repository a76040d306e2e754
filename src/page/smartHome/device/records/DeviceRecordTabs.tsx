/*
 * Shows a device's records under tabs, for one day at a time, either as a paged list or, for
 * history, as content that the caller draws. The tab, the chosen day and the device's point ids
 * together form the query of useDeviceRecords, which is switched off while the caller draws. New
 * records are looked for when refreshSignal changes, and the refresh button goes to whichever of
 * the two is on screen.
 */
import { useCallback, useEffect, useRef, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { DeviceDualSlantedTabs } from '@/components/devicePage/DeviceDualSlantedTabs';
import { CrossPlatformDatePicker, type StatsTimeRange } from '@/components/period/CrossPlatformDatePicker';
import { toStatsTimeRange } from '@/components/period/periodSelection';
import { CARD_RADIUS } from '@/components/ui/CardSvg';
import { Empty } from '@/components/ui/Empty';
import { IconButton } from '@/components/ui/IconButton';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { PagedSections } from '@/components/ui/PagedSections';
import type { Loose } from '@/lib/read';
import { formatNowKey } from '@/lib/siteTime';
import { collectDevicePointConfigIds } from '@/models/smartHome/histories';
import { getWeekday, type RecordRowItem, type RecordTab } from '@/models/smartHome/recordRows';
import { recordId, useDeviceRecords } from '@/queries/deviceRecords';
import { useUser } from '@/stores/useUser';
import { RecordRow } from './RecordRow';

/** Of a device that takes commands. */
export const commandedTabs: RecordTab[] = ['history', 'operation', 'alarm'];
/**
 * The default, for a device that takes no commands and so has no operation records.
 */
const toldTabs: RecordTab[] = ['history', 'alarm'];

const tabTexts = { history: '历史记录', operation: '操作记录', alarm: '告警记录' } as const;

const LEAST_HEIGHT = 400;
const MOST_HEIGHT = 500;
const FILTER_HEIGHT = 60;

export type HistoryDay = { startTime: number; endTime: number; /** Rises when the user asks for it anew. */ refreshKey: number };
export type HistoryContent = (day: HistoryDay) => ReactNode;

type Props = {
  siteId: string;
  deviceId: string;
  deviceInfo: Loose;
  deviceAttrInfo: Loose;
  tabs?: RecordTab[];
  /** In place of the list of what the device showed: a picture of one day. */
  historyContent?: HistoryContent;
  /** Looks for new records whenever it rises. */
  refreshSignal?: number;
};

/** What a device has shown, what it was told and what was wrong, by day. */
export function DeviceRecordTabs({ siteId, deviceId, deviceInfo, deviceAttrInfo, tabs = toldTabs, historyContent, refreshSignal = 0 }: Props) {
  const { t } = useTranslation('smartHome');
  const { siteTimezone } = useUser();
  // Only the first render reads this, so tabs must not be empty, and a later change of tabs
  // doesn't move the selection.
  const [tab, setTab] = useState<RecordTab>(tabs[0]!);
  // Until a day is chosen it is today, also once the site's clock is known and after midnight.
  const [chosen, setChosen] = useState<StatsTimeRange | null>(null);
  const range = chosen ?? toStatsTimeRange('day', formatNowKey('day', siteTimezone), null, siteTimezone);
  const [refreshKey, setRefreshKey] = useState(0);
  // The greatest list height seen so far. It never shrinks, so the panel doesn't jump when a
  // shorter tab or day follows: 380 gives a panel of 440, 200 gives 400 and 600 gives 500.
  const [tallest, setTallest] = useState(0);

  // A refresh that failed forgets the device, but its records are as good as before.
  const found = collectDevicePointConfigIds(deviceInfo, deviceAttrInfo).join('|');
  const [points, setPoints] = useState(found);
  // Setting state while rendering makes React render again at once with the new ids. The
  // comparison ends the loop, and an empty result leaves the last known ids in place.
  if (found && found !== points) setPoints(found);

  const isDrawn = tab === 'history' && historyContent !== undefined;
  // History is asked for by point id, so it needs at least one; the other tabs need only the site
  // and the device. Without this check an empty string would split into a list holding one empty
  // id.
  const canAsk = siteId !== '' && deviceId !== '' && (tab !== 'history' || points !== '');
  const records = useDeviceRecords({
    tab,
    siteId,
    deviceId,
    startTime: range.startTime,
    endTime: range.endTime,
    configIds: points.split('|'),
    zone: siteTimezone,
    enabled: canAsk && !isDrawn,
  });

  const { lookForNew } = records;
  // Starts at the signal present on mounting, so the first run of the effect looks for nothing.
  // The effect also runs when lookForNew changes, and the comparison keeps that from counting as a
  // signal.
  const lastSignal = useRef(refreshSignal);
  useEffect(() => {
    if (lastSignal.current !== refreshSignal) lookForNew();
    lastSignal.current = refreshSignal;
  }, [refreshSignal, lookForNew]);

  // Drawn content gets a higher refreshKey and has to react to it itself; the list is refreshed
  // through its query.
  const refresh = () => (isDrawn ? setRefreshKey(refreshKey + 1) : void records.refresh());
  // Drawn content works with the 'hour' period, so its range is built anew from the start of the
  // current one. The picker shows the same range that the content receives.
  const day: StatsTimeRange = isDrawn ? toStatsTimeRange('hour', range.start, null, siteTimezone) : range;
  const headingOf = useCallback(
    ({ date }: RecordRowItem) => {
      // A date without a weekday stands alone, with no trailing space.
      const weekday = getWeekday(date);
      return date ? [date, weekday && t(weekday)].filter(Boolean).join(' ') : t('未知日期');
    },
    [t],
  );

  // The list is keyed by tab and start time, so changing either mounts a fresh one instead of
  // reusing the old list's state. The refresh button is locked only while a list is loading, never
  // for drawn content.
  return (
    <View style={{ borderRadius: CARD_RADIUS, overflow: 'hidden', backgroundColor: DEVICE_V2_SURFACE_BG }}>
      <DeviceDualSlantedTabs tabs={tabs.map((key) => ({ key, label: t(tabTexts[key]) }))} activeTab={tab} onTabChange={(key) => setTab(key as RecordTab)} />
      <View role="tabpanel" style={{ height: Math.min(MOST_HEIGHT, Math.max(LEAST_HEIGHT, tallest + FILTER_HEIGHT)) }}>
        <View style={{ height: FILTER_HEIGHT, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12, paddingHorizontal: 16 }}>
          <CrossPlatformDatePicker period={isDrawn ? 'hour' : 'day'} value={day} maxRangeDays={null} onChangeMs={setChosen} />
          <IconButton icon="refresh" label={t('刷新状态')} disabled={!isDrawn && canAsk && records.state === 'loading'} onPress={refresh} />
        </View>
        {isDrawn ? (
          historyContent({ startTime: day.startTime, endTime: day.endTime, refreshKey })
        ) : canAsk ? (
          <PagedSections
            key={`${tab} ${range.startTime}`}
            nested
            list={records}
            idOf={recordId}
            headingOf={headingOf}
            renderItem={renderRow}
            emptyText={t('暂无数据')}
            newText={t('有新记录')}
            onContentHeight={(height) => setTallest((known) => Math.max(known, Math.ceil(height)))}
            contentStyle={{ paddingTop: 0, paddingBottom: 16 }}
            gap={0}
          />
        ) : Object.keys(deviceInfo).length === 0 ? (
          // The device itself couldn't be read, so nobody knows what it has shown.
          <LoadFailure />
        ) : (
          <Empty text={t('暂无数据')} />
        )}
      </View>
    </View>
  );
}

/**
 * Kept outside the component so that the list gets the same function on each render.
 */
const renderRow = (record: RecordRowItem) => <RecordRow record={record} />;
