/*
 * Shows the alarms one device reported on a single day, with a sheet for choosing another day. The
 * day shown is either the chosen one or today, and it drives the query, the filter and the wheels
 * together. Changing the day therefore asks again, and the answer is filtered before its rows are
 * drawn.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { OwnScroll } from '@/components/ui/OwnScroll';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { formatNowKey } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { readAlarmText } from '@/models/alarms/alarms';
import { useDayAlarms } from '@/queries/dayAlarms';
import type { AlarmRecord } from '@/services/api/alarms';
import { DeviceCardChrome } from '../deviceCard/CardWrapper';
import { DayWheels } from './DayWheels';
import { isAlarmOfDay } from './deviceState';

type Props = {
  homeId?: string;
  deviceId?: string;
  enabled?: boolean;
  /** Tiles with measurements stand above the card. */
  withMetrics?: boolean;
  /** The room above the card. */
  mt?: number;
};

/** What a device reported on one day, by the phone's clock. */
export function HistoryCard({ homeId = '', deviceId = '', enabled = true, withMetrics = false, mt = 22 }: Props) {
  const { t } = useTranslation('smartHome');
  // null means today. Resetting returns to null instead of storing today's date, so a card left
  // open past midnight moves to the new day at its next render.
  const [chosenDay, setChosenDay] = useState<string | null>(null);
  const day = chosenDay ?? formatNowKey('day');
  const [isPicking, setPicking] = useState(false);
  // With either id missing nothing is asked. The load state is then passed over too, and the card
  // shows the empty text instead of waiting for an answer.
  const isAsked = enabled && homeId !== '' && deviceId !== '';
  const query = useDayAlarms(homeId, deviceId, day, isAsked);
  const { data } = query;
  // Keeps the records that began on the shown day; one without any start time is left out. Before
  // data arrives, the list counts as empty.
  const alarms = useMemo(() => (data ?? []).filter((alarm) => isAlarmOfDay(alarm, day)), [data, day]);
  // The spinner and the empty text share this box, so the card keeps its height when loading ends
  // without alarms. as const keeps 'center' a literal, as the style type demands.
  const room = { height: withMetrics ? 120 : 100, alignItems: 'center', justifyContent: 'center' } as const;

  return (
    <DeviceCardChrome style={{ marginTop: mt, minHeight: 200 }} innerStyle={{ gap: 8 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
        <Touchable label={day} onPress={() => setPicking(true)} style={{ minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <Icon name="calendar" size={20} />
          <Text figures>{day}</Text>
        </Touchable>
        <TextLink label={t('重置')} onPress={() => setChosenDay(null)} />
      </View>
      {isAsked && query.state !== 'ready' ? (
        <LoadState
          of={query}
          skeleton={
            <View style={room}>
              <CupertinoActivityIndicator size="large" />
            </View>
          }
        />
      ) : alarms.length > 0 ? (
        <OwnScroll>
          <ScrollView nestedScrollEnabled style={{ maxHeight: 240 }}>
            {alarms.map((alarm) => (
              <DayAlarmRow key={toText(alarm.alarmId) || `${alarm.startTimeStr}-${alarm.alarmDesc}`} alarm={alarm} />
            ))}
          </ScrollView>
        </OwnScroll>
      ) : (
        <View style={room}>
          <Text tone="secondary">{t('暂无告警信息')}</Text>
        </View>
      )}
      <DayWheels open={isPicking} day={day} onClose={() => setPicking(false)} onChoose={setChosenDay} />
    </DeviceCardChrome>
  );
}

/**
 * The title is the first filled one of the alarm's text, the point's name and the alarm type, with
 * a general word as the last resort.
 */
function DayAlarmRow({ alarm }: { alarm: AlarmRecord & { alarmValueShow?: unknown } }) {
  const { t } = useTranslation('smartHome');
  const { alarmDesc, pointName, alarmType, alarmLevelName, startTimeStr, alarmValueShow } = alarm;
  // Time and value share one line, two spaces apart. If one is missing, the other stands alone
  // without the gap; if both are, the line is not drawn.
  const details = [startTimeStr, alarmValueShow].map(toText).filter(Boolean).join('  ');
  return (
    <View style={{ gap: 2, paddingVertical: 8, borderTopWidth: 1, borderTopColor: colors.line }}>
      <View style={{ flexDirection: 'row', gap: 12 }}>
        <Text flex={1}>{firstText(readAlarmText(alarmDesc), pointName, alarmType) || t('告警')}</Text>
        <Text kind="label" color={colors.warning}>
          {toText(alarmLevelName)}
        </Text>
      </View>
      {details ? (
        <Text kind="caption" tone="secondary" figures>
          {details}
        </Text>
      ) : null}
    </View>
  );
}
