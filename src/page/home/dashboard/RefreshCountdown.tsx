/*
 * Shows the whole minutes left until a given time, beside a refresh icon that turns while
 * `spinning` holds. The remaining time isn't stored: each render works it out from the clock, and
 * a timer does no more than force a render once a minute.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';

const MINUTE = 60_000;

/**
 * Rounded up, so 61 s left reads 2 and the last second still reads 1. A null time or one already
 * past gives 0 and not a negative number.
 */
const minutesUntil = (time: number | null) => (time === null ? 0 : Math.ceil(Math.max(0, time - Date.now()) / MINUTE));

/** Turns once in 800 ms and rests. */
const turning = {
  animationName: { '0%': { transform: [{ rotate: '0deg' }] }, '16%': { transform: [{ rotate: '360deg' }] }, '100%': { transform: [{ rotate: '360deg' }] } },
  animationDuration: 5000,
  animationTimingFunction: 'linear',
  animationIterationCount: 'infinite',
} as const;

/** How long until the figures are read again. */
export function RefreshCountdown({ nextRefreshAt, spinning }: { nextRefreshAt: number | null; spinning: boolean }) {
  const { t } = useTranslation();
  const [, redraw] = useState(0);
  // A new target starts the minute afresh, and the cleanup stops the old timer so that two never
  // tick at once.
  useEffect(() => {
    const timer = setInterval(() => redraw((count) => count + 1), MINUTE);
    return () => clearInterval(timer);
  }, [nextRefreshAt]);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
      <Animated.View style={spinning && turning}>
        <Icon name="refresh" size={14} color={colors.quiet} />
      </Animated.View>
      <Text kind="caption" tone="secondary" figures>
        {`${t('common.refreshing')}${minutesUntil(nextRefreshAt)}min`}
      </Text>
    </View>
  );
}
