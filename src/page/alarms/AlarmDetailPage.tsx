/*
 * Shows a single alarm, picked by the id in the route, as a card of labelled rows, and reports it
 * as seen. The record from useAlarm feeds both the card and useTakeNote, so nothing is sent before
 * a record is there. While the screen has focus, the alarm's message is marked read first and the
 * alarm confirmed after it.
 */
import { useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { RouteParams } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { formatAlarmDuration, getAlarmLevel, getAlarmStateText, readAlarmText } from '@/models/alarms/alarms';
import { confirmAlarm, useAlarm } from '@/queries/alarms';
import { markRead } from '@/queries/messages';
import { ServiceRefusal } from '@/services/answers';
import type { AlarmRecord } from '@/services/api/alarms';
import { useUser } from '@/stores/useUser';

/** One alarm. Whoever looks at it has read it and taken note of it. */
export function AlarmDetailPage() {
  const { t } = useTranslation();
  const { id }: RouteParams = useLocalSearchParams();
  // A missing or repeated route parameter isn't a string and becomes the empty id.
  const alarm = useAlarm(typeof id === 'string' ? id.trim() : '');
  useTakeNote(alarm.data ?? null);
  // A lost connection says nothing about the alarm.
  const failureText = alarm.error instanceof ServiceRefusal ? t('alarms.notFound') : undefined;
  return (
    <Screen title={t('alarms.detail')}>
      <LoadState of={alarm} isEmpty={alarm.data === null} emptyText={t('alarms.notFound')} failureText={failureText}>
        {alarm.data && <AlarmCard alarm={alarm.data} />}
      </LoadState>
    </Screen>
  );
}

/**
 * Called with null until the record has loaded; the id is then empty and the effect does nothing.
 * When the record arrives, the changed id makes a new callback, which runs at once if the screen
 * has focus.
 */
function useTakeNote(alarm: AlarmRecord | null) {
  const { user } = useUser();
  const memberId = user.userId;
  const id = toText(alarm?.alarmId);
  const siteId = alarm?.homeId ?? '';
  useFocusEffect(
    useCallback(() => {
      if (!id || !memberId) return;
      const warn = (error: unknown) => console.warn('confirmAlarm error', error);
      // Refused or not, it was seen; without a connection the next look counts.
      const wasHeard = (error: unknown) => {
        // Rethrowing skips confirmAlarm and ends in the warning; a swallowed refusal lets the
        // chain go on to it.
        if (!(error instanceof ServiceRefusal)) throw error;
      };
      // Nothing waits for this chain, so the final catch is needed to keep a failed confirmation
      // from becoming an unhandled rejection.
      markRead(id)
        .catch(wasHeard)
        .then(() => confirmAlarm(siteId, id))
        .catch(warn);
    }, [id, siteId, memberId]),
  );
}

function AlarmCard({ alarm }: { alarm: AlarmRecord }) {
  const { t } = useTranslation();
  const level = getAlarmLevel(alarm);
  const state = getAlarmStateText(alarm);
  const units = { day: t('天'), hour: t('小时'), minute: t('分') };
  // The labels serve as translation keys and as React keys, so they must stay unique. The drawing
  // below finds the level row by its label: changing '报警等级' here alone would lose the coloured
  // badge. A level without a name of its own falls back to the translated level text, and an empty
  // value in another row is drawn as '--'.
  const rows: [label: string, value: string][] = [
    ['报警站点', toText(alarm.homeName)],
    ['设备类型', toText(alarm.deviceTypeName)],
    ['设备SN', toText(alarm.deviceSn)],
    ['报警内容', readAlarmText(alarm.alarmDesc)],
    ['报警等级', toText(alarm.alarmLevelName) || t(level.text)],
    ['报警状态', state ? t(state) : ''],
    ['报警时长', formatAlarmDuration(alarm.startTime, alarm.lastRegressTime, units)],
    ['起始时间', toText(alarm.startTimeStr)],
    ['恢复时间', toText(alarm.lastRegressTimeStr)],
  ];
  return (
    <Card style={{ paddingVertical: 4 }}>
      {rows.map(([label, value], index) => (
        <View
          key={label}
          style={{
            minHeight: 52,
            flexDirection: 'row',
            alignItems: 'center',
            gap: 16,
            paddingVertical: 10,
            borderTopWidth: index > 0 ? 1 : 0,
            borderColor: colors.line,
          }}
        >
          <Text kind="label" tone="secondary">
            {t(label)}
          </Text>
          {label === '报警等级' ? (
            <View style={{ flex: 1, alignItems: 'flex-end' }}>
              <View
                style={{
                  maxWidth: '70%',
                  paddingHorizontal: 10,
                  paddingVertical: 3,
                  borderRadius: 8,
                  borderWidth: 1,
                  borderColor: level.color,
                  backgroundColor: level.tint,
                }}
              >
                <Text kind="label" strong color={level.color}>
                  {value}
                </Text>
              </View>
            </View>
          ) : (
            <Text kind="label" figures flex={1} textAlign="right">
              {value || '--'}
            </Text>
          )}
        </View>
      ))}
    </Card>
  );
}
