/*
 * Draws one alarm as a pressable card: a level badge, the title with a dot while unread, up to
 * three lines of body, and the home, time and state below. The texts come from the alarm model's
 * helpers, and home, time and state show two dashes when there is nothing to say. The row keeps no
 * state, and the caller decides what a press does.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import { getAlarmBody, getAlarmLevel, getAlarmStateText, getAlarmTitle, isUnreadAlarm } from '@/models/alarms/alarms';
import type { AlarmRecord } from '@/services/api/alarms';
import { CardSvg } from '../ui/CardSvg';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { UnreadDot } from '../ui/UnreadDot';

/** An alarm of a list: how serious it is, what it says, where and when. */
export function AlarmRow({ alarm, onPress }: { alarm: AlarmRecord; onPress: () => void }) {
  const { t } = useTranslation();
  const { color, text } = getAlarmLevel(alarm);
  // The name sent with the alarm wins over the translated one. If it comes out empty, the badge
  // shows the translation for the level, in the same colour either way.
  const level = toText(alarm.alarmLevelName) || t(text);
  const stateKey = getAlarmStateText(alarm);
  // The key is checked first, so the translator is never asked for an empty one.
  const state = stateKey ? t(stateKey) : '--';
  // Only the time gets a fallback here; title and body are shown as the helpers return them.
  const [title, body, time] = [getAlarmTitle(alarm), getAlarmBody(alarm), toText(alarm.lastAlarmTimeStr) || '--'];
  return (
    <Touchable onPress={onPress} style={{ gap: 10, padding: 16, borderRadius: 16, overflow: 'hidden' }}>
      <CardSvg fillOpacity={0.03} />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        <View style={{ paddingHorizontal: 8, paddingVertical: 2, borderRadius: 6, borderWidth: 1, borderColor: color }}>
          <Text kind="caption" color={color}>
            {level}
          </Text>
        </View>
        <Text strong numberOfLines={1} flex={1}>
          {title}
        </Text>
        {isUnreadAlarm(alarm) && <UnreadDot />}
      </View>
      <Text kind="label" numberOfLines={3}>
        {body}
      </Text>
      <View style={{ gap: 4 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
          <Icon name="home" size={14} color={colors.quiet} />
          <Text kind="caption" tone="secondary" numberOfLines={1} flex={1}>
            {toText(alarm.homeName) || '--'}
          </Text>
        </View>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
          <Icon name="clock-outline" size={14} color={colors.quiet} />
          <Text kind="caption" tone="secondary" figures flex={1}>
            {time}
          </Text>
          <Text kind="caption" tone="secondary">
            {state}
          </Text>
        </View>
      </View>
    </Touchable>
  );
}
