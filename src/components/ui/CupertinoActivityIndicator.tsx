import { useEffect } from 'react';
import { View, type StyleProp, type ViewProps, type ViewStyle } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withRepeat, withTiming, type SharedValue } from 'react-native-reanimated';
import { useTheme } from '@tamagui/core';

const SPOKE_COUNT = 8;
const TAIL_OPACITY = [1, 0.82, 0.66, 0.52, 0.4, 0.3, 0.22, 0.16];
const SMALL = 22;

type Props = ViewProps & {
  animating?: boolean;
  color?: string;
  hidesWhenStopped?: boolean;
  size?: 'small' | 'large' | number;
  style?: StyleProp<ViewStyle>;
};

function getMetrics(box: number) {
  const [length, width, distance] = box <= SMALL ? [0.37, 0.118, 0.33] : [0.32, 0.13, 0.32];
  return { length: length! * box, width: width! * box, distance: distance! * box };
}

function Spoke({ index, box, color, progress }: { index: number; box: number; color: string; progress: SharedValue<number> }) {
  const { length, width, distance } = getMetrics(box);
  const fading = useAnimatedStyle(() => {
    const behind = (((progress.value - index) % SPOKE_COUNT) + SPOKE_COUNT) % SPOKE_COUNT;
    const step = Math.floor(behind);
    const from = TAIL_OPACITY[step]!;
    return { opacity: from + (TAIL_OPACITY[(step + 1) % SPOKE_COUNT]! - from) * (behind - step) };
  });
  return (
    <Animated.View
      style={[
        {
          position: 'absolute',
          left: (box - width) / 2,
          top: (box - length) / 2,
          width,
          height: length,
          borderRadius: width / 2,
          backgroundColor: color,
          transform: [{ rotate: `${index * 45}deg` }, { translateY: -distance }],
        },
        fading,
      ]}
    />
  );
}

export function CupertinoActivityIndicator({ animating = true, color, hidesWhenStopped = true, size = 'small', style, ...view }: Props) {
  const theme = useTheme();
  const box = size === 'small' ? 20 : size === 'large' ? 36 : Math.max(size, 12);
  const isSmall = box <= SMALL;
  const progress = useSharedValue(0);

  useEffect(() => {
    progress.value = 0;
    if (animating) {
      const turn = SPOKE_COUNT * (isSmall ? 65 : 100);
      progress.value = withRepeat(withTiming(SPOKE_COUNT, { duration: turn, easing: Easing.linear }), -1);
    }
    return () => cancelAnimation(progress);
  }, [animating, isSmall, progress]);

  const spokeColor = color ?? theme.systemBlue?.get() ?? '#0085FF';
  return (
    <View {...view} style={[{ width: box, height: box }, style]}>
      {(animating || !hidesWhenStopped) && TAIL_OPACITY.map((_, index) => <Spoke key={index} index={index} box={box} color={spokeColor} progress={progress} />)}
    </View>
  );
}
