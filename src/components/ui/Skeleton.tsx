import type { DimensionValue, StyleProp, ViewStyle } from 'react-native';
import Animated, { useReducedMotion } from 'react-native-reanimated';

type Props = {
  width?: DimensionValue;
  height?: DimensionValue;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
  colorMode?: 'dark' | 'light';
};

const FAINT = 0.3;

/** The platform runs it, not the script. Blocks that appear together pulse in step. */
const pulse = {
  animationName: { '0%': { opacity: FAINT }, '50%': { opacity: 0.7 }, '100%': { opacity: FAINT } },
  animationDuration: 1000,
  animationDelay: 500,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'ease-in-out',
} as const;

/** Holds the place of content that is still loading. */
export function Skeleton({ width = '100%', height, borderRadius = 4, style, colorMode = 'dark' }: Props) {
  const isStill = useReducedMotion();
  const block = { width, height, borderRadius, opacity: isStill ? 0.5 : FAINT, backgroundColor: colorMode === 'dark' ? '#333333' : '#E0E0E0' };
  return <Animated.View aria-hidden style={[block, !isStill && pulse, style]} />;
}
