/*
 * Shows two halves side by side, the grid connection and the system status, the second of which
 * opens the alarms page. Both are derived from the readings through the helpers in flowReadings,
 * and each has a state for "not known" that shows the placeholder in grey. While loading, the
 * halves turn transparent instead of being removed, so the footer keeps its height, and the press
 * is disabled because the hidden half is still there.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useNavigateOnce } from '@/hooks/navigation';
import { CardSvg } from '@/components/ui/CardSvg';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { isGridKnown, isOnGrid, readSystemStatus, type FlowSource } from './flowReadings';

/**
 * Chosen by the state from readSystemStatus, so a new state needs an entry here and in
 * statusTexts. The const assertion keeps the icon names as literals, which the Icon's name type
 * needs.
 */
const looks = {
  unknown: { icon: 'shield-outline', color: '#8A949F', textColor: '#8A949F', ground: 'rgba(138,148,159,0.18)' },
  normal: { icon: 'shield-check-outline', color: '#2CE091', textColor: '#2CE091', ground: 'rgba(44,224,145,0.18)' },
  alarm: { icon: 'shield-alert-outline', color: '#FF5A52', textColor: '#FF7B74', ground: 'rgba(255,90,82,0.18)' },
} as const;

/**
 * An alarmCount that is null or absent goes on as it is to readSystemStatus and is not turned into
 * 0 here.
 */
type Props = { data: FlowSource['data']; alarmCount?: number | null; isLoading: boolean };

/** Whether the site hangs on the grid, and whether all is well; the latter leads to the alarms. */
export function FlowFooter({ data, alarmCount, isLoading }: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  // Shortens the keys: own('normal') reads device-v2.energyOverview.normal.
  const own = (name: string, options: { count?: number } = {}) => t(`device-v2.energyOverview.${name}`, options);

  // Blue stands for a known connection, on or off the grid alike; only the text tells the two
  // apart.
  const gridColor = isGridKnown(data) ? '#42A5F5' : '#8A949F';
  const status = readSystemStatus(data, alarmCount);
  const look = looks[status.state];
  // Functions, so that only the text in use is translated. An alarm without a positive count gets
  // the wording without a number.
  const statusTexts = {
    unknown: () => DEVICE_EMPTY_TEXT,
    normal: () => own('normal'),
    alarm: (count: number) => (count > 0 ? own('alarmWithCount', { count }) : own('alarm')),
  };
  // The count exists only in the alarm state, hence the check before it is read; the other states
  // ignore the 0. An alarm with count 3 gives alarmWithCount, one with count 0 gives plain alarm.
  // The result also goes into the button's label for screen readers.
  const statusText = statusTexts[status.state](status.state === 'alarm' ? status.count : 0);

  return (
    <View style={{ minHeight: 64, flexDirection: 'row', alignItems: 'center', borderRadius: 16, backgroundColor: 'rgba(255,255,255,0.02)' }}>
      <CardSvg fillOpacity={0.04} />
      <View style={{ flex: 1, opacity: isLoading ? 0 : 1 }}>
        <Half
          icon={<Icon name="transmission-tower" size={19} color={gridColor} />}
          ground="rgba(52,145,255,0.18)"
          caption={own('gridConnectionStatus')}
          text={!isGridKnown(data) ? DEVICE_EMPTY_TEXT : own(isOnGrid(data) ? 'onGrid' : 'offGrid')}
          color={gridColor}
        />
      </View>
      <View style={{ width: 1, height: 40, backgroundColor: 'rgba(255,255,255,0.08)', opacity: isLoading ? 0 : 1 }} />
      <View style={{ flex: 1, opacity: isLoading ? 0 : 1 }}>
        <Touchable label={`${t('messages.alarms')}, ${statusText}`} disabled={isLoading} onPress={() => navigate('/page/alarms')}>
          <Half
            icon={<Icon name={look.icon} size={21} color={look.color} />}
            ground={look.ground}
            caption={own('systemStatus')}
            text={statusText}
            color={look.textColor}
          />
        </Touchable>
      </View>
    </View>
  );
}

/**
 * One half of the footer. Its minimum height equals that of the row, so the pressable half fills
 * the full height. The text column may shrink, which lets long translations wrap beside the fixed
 * icon disc.
 */
function Half({ icon, ground, caption, text, color }: { icon: ReactNode; ground: string; caption: string; text: string; color: string }) {
  return (
    <View style={{ minHeight: 64, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, paddingHorizontal: 8, paddingVertical: 10 }}>
      <View style={{ width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center', backgroundColor: ground }}>{icon}</View>
      <View style={{ flexShrink: 1, gap: 1 }}>
        <Text fontSize={11} lineHeight={14} color="#AEB7C4">
          {caption}
        </Text>
        <Text strong fontSize={13} lineHeight={17} color={color}>
          {text}
        </Text>
      </View>
    </View>
  );
}
