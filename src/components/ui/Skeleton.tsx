import { useEffect } from 'react';
import type { DimensionValue } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';

type Props = { width?: DimensionValue; height: number; radius?: number };

/** Holds the place of content that is still loading. */
export function Skeleton({ width = '100%', height, radius = 8 }: Props) {
  const opacity = useSharedValue(0.45);
  useEffect(() => {
    opacity.value = withRepeat(withTiming(1, { duration: 700 }), -1, true);
  }, [opacity]);
  const pulse = useAnimatedStyle(() => ({ opacity: opacity.value }));
  return <Animated.View aria-hidden style={[{ width, height, borderRadius: radius, backgroundColor: 'rgba(255,255,255,0.09)' }, pulse]} />;
}
