/*
 * Draws a day as a coloured bar with a legend above and hours below. The slots are turned into
 * consecutive segments, and legend and bar take their colours from the same list of modes. Nothing
 * here can be edited.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { ModeOption, ScheduleSlotDraft } from '@/models/strategies/slots';
import { buildPreviewSegments, getModeColor } from './preview';

/**
 * Must stay evenly spaced from 0 to 24: the labels are spread by equal gaps and not placed by
 * value. 12 is the fourth of seven and so lands in the middle.
 */
const hours = [0, 4, 8, 12, 16, 20, 24];

/** The day at a glance: which mode runs when. */
export function DayPreview({ slots, modes }: { slots: ScheduleSlotDraft[]; modes: ModeOption[] }) {
  const { t } = useTranslation();
  // A segment's `span` is its flex share, so only the ratios count: spans of 360 and 1080 fill a
  // quarter and three quarters of the bar. Bar and hours are hidden from screen readers, which
  // still get the legend.
  return (
    <Card style={{ gap: 12 }}>
      <Text role="heading" aria-level={2} strong>
        {t('vendors.strategyPreview')}
      </Text>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 6 }}>
        {modes.map(({ code, name }) => (
          <View key={code} style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
            <View style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: getModeColor(modes, code) }} />
            <Text kind="caption" tone="secondary">
              {name}
            </Text>
          </View>
        ))}
      </View>
      <View aria-hidden style={{ height: 20, flexDirection: 'row', borderRadius: 6, overflow: 'hidden' }}>
        {buildPreviewSegments(slots, modes).map(({ span, color }, index) => (
          <View key={index} style={{ flex: span, backgroundColor: color }} />
        ))}
      </View>
      <View aria-hidden style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
        {hours.map((hour) => (
          <Text key={hour} kind="caption" tone="secondary" figures>
            {hour}
          </Text>
        ))}
      </View>
    </Card>
  );
}
