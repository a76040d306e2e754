import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withDelay, withRepeat, withSequence, withTiming } from 'react-native-reanimated';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';

const MINUTE = 60_000;

const minutesUntil = (time: number | null) => (time === null ? 0 : Math.ceil(Math.max(0, time - Date.now()) / MINUTE));

/** Turns once and rests, over and over, while its screen is in view. */
function SpinningLoadingIcon({ spinning, size = 14 }: { spinning: boolean; size?: number }) {
  const turn = useSharedValue(0);
  useEffect(() => {
    if (!spinning) return undefined;
    turn.value = withRepeat(withSequence(withTiming(360, { duration: 800, easing: Easing.linear }), withDelay(4200, withTiming(0, { duration: 0 }))), -1);
    return () => {
      cancelAnimation(turn);
      turn.value = 0;
    };
  }, [spinning, turn]);
  const style = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.value}deg` }] }));
  return (
    <Animated.View style={style}>
      <Icon name="refresh" size={size} color="#8E96A3" />
    </Animated.View>
  );
}

/** How long until the figures are read again. */
export function RefreshCountdown({ nextRefreshAt, spinning }: { nextRefreshAt: number | null; spinning: boolean }) {
  const { t } = useTranslation();
  const [, redraw] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => redraw((count) => count + 1), MINUTE);
    return () => clearInterval(timer);
  }, [nextRefreshAt]);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
      <SpinningLoadingIcon spinning={spinning} />
      <Text kind="caption" tone="secondary" figures>
        {`${t('common.refreshing')}${minutesUntil(nextRefreshAt)}min`}
      </Text>
    </View>
  );
}
