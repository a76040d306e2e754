/*
 * Lays metrics out as columns in one row that scrolls sideways when they don't fit. Three
 * measurements drive it: the card's width, the content's width and the scroll offset. Together
 * they decide the column width, whether scrolling is enabled and whether the right edge fades out.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { DEVICE_V2_INNER_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { Card } from '@/components/ui/Card';
import { EdgeFade } from '@/components/ui/EdgeFade';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { DeviceMetric } from '../deviceDetail';
import { metricValueColor } from './tones';

const SIDE = 10;
const FADE_WIDTH = 42;

/** Up to three columns share the width as their texts need it; of more, the third is half in view to show that they go on. */
const getColumnWidth = (width: number, count: number) => (count > 3 ? Math.max(112, (width - 2 * SIDE) / 2.5) : 0);

type Props = { metrics: DeviceMetric[]; hideWhenEmpty?: boolean };

/** Values side by side, each below its name; they scroll sideways rather than be cut. */
export function DeviceMetricCard({ metrics, hideWhenEmpty = false }: Props) {
  const { t } = useTranslation('smartHome');
  // Zero until the first layout; the fade waits for a real width, as otherwise it could flash up
  // on a card that needs none.
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [offset, setOffset] = useState(0);
  // Has to stay below the hooks: React needs the same hooks on each render, also when the list of
  // metrics becomes empty or fills again.
  if (hideWhenEmpty && metrics.length === 0) return null;
  // With four metrics on a card 340 wide, a column is at least (340 - 20) / 2.5 = 128 wide; with
  // three the minimum is 0 and the texts decide.
  const columnWidth = getColumnWidth(width, metrics.length);

  // The fade shows while more than 1 unit is still hidden on the right, which leaves room for
  // rounding. With content 532 wide in a card of 340, it goes once the offset reaches 191.
  // Scrolling uses the same margin of 1.
  return (
    <Card onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={{ minHeight: 92, padding: 0 }}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEnabled={contentWidth > width + 1}
        onContentSizeChange={setContentWidth}
        onScroll={({ nativeEvent }) => setOffset(nativeEvent.contentOffset.x)}
        scrollEventThrottle={16}
        contentContainerStyle={{ minWidth: width, paddingHorizontal: SIDE, paddingVertical: 18 }}
      >
        {metrics.map(({ key, label, value, tone, tonePriority, translateLabel = true, translateValue }, index) => (
          <View
            key={key}
            style={{
              minWidth: columnWidth,
              flexGrow: 1,
              alignItems: 'center',
              gap: 12,
              paddingHorizontal: 12,
              borderLeftWidth: index === 0 ? 0 : 1,
              borderLeftColor: colors.line,
            }}
          >
            <Text kind="label" color={colors.quiet} numberOfLines={1}>
              {translateLabel ? t(label) : label}
            </Text>
            <Text figures strong fontSize={20} lineHeight={24} numberOfLines={1} color={metricValueColor(value, tone, tonePriority)}>
              {translateValue && value !== DEVICE_EMPTY_TEXT ? t(value) : value}
            </Text>
          </View>
        ))}
      </ScrollView>
      {contentWidth - width - offset > 1 && width > 0 && <EdgeFade width={FADE_WIDTH} color={DEVICE_V2_INNER_SURFACE_BG} />}
    </Card>
  );
}
