/*
 * Draws an animated liquid over its parent, which a caller starts and stops through the ref
 * handle. Two shared values drive it: `fill` goes from 0 to 1 and back, and `phase` loops to move
 * the waves. Each change rebuilds the path in a worklet, so no React render is needed per frame.
 * Nothing is drawn until layout has given a width and height.
 */
import { memo, useEffect, useId, useImperativeHandle, useMemo, useState, type Ref } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedProps, useSharedValue, withDelay, withRepeat, withSequence, withTiming } from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { colors } from '@/lib/colors';
import { buildWavePath, getWaveTimes, resolveGradientStops, type WaveOptions } from './liquidWave';

/**
 * The wrapper lets `animatedProps` change the `d` of the path directly.
 */
const AnimatedPath = Animated.createAnimatedComponent(Path);

export type SceneLiquidWaveHandle = {
  /** Fills the tile from empty, and drains it again. */
  play: () => true;
  reset: () => void;
};

type Props = Partial<WaveOptions> & {
  ref?: Ref<SceneLiquidWaveHandle>;
  style?: StyleProp<ViewStyle>;
  borderRadius?: number;
  /** Milliseconds from empty to empty. */
  duration?: number;
  holdDuration?: number;
  waveColor?: string;
  gradient?: readonly string[];
  /** How strongly the liquid glows. */
  blur?: number;
};

/** A liquid that covers whatever lies below it for a moment. */
export const SceneLiquidWaveOverlay = memo(function SceneLiquidWaveOverlay({
  ref,
  style,
  borderRadius = 20,
  duration = 8000,
  holdDuration = 5000,
  waveColor = colors.accent,
  gradient,
  waveHeight = 42,
  amplitude = 12,
  frequency = 2.4,
  speed = 1,
  blur = 0,
}: Props) {
  const id = useId();
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const fill = useSharedValue(0);
  const phase = useSharedValue(0);
  // With the defaults the rise takes (8000 - 5000) / 2 = 1500 ms, so rise, hold and drain add up
  // to 8000.
  const { rise, flow } = getWaveTimes(duration, holdDuration, speed);
  const stops = useMemo(() => resolveGradientStops(waveColor, gradient), [waveColor, gradient]);

  // An empty tile needs an empty path: at fill 0 the surface would still stand about 0.14 * 42 =
  // 5.9 points above the bottom edge.
  const shape = useAnimatedProps(() => ({
    d: fill.value > 0.001 ? buildWavePath(width, height, fill.value, phase.value, { waveHeight, amplitude, frequency, speed }) : '',
  }));

  useImperativeHandle(ref, () => {
    function reset() {
      for (const value of [fill, phase]) {
        cancelAnimation(value);
        value.value = 0;
      }
    }
    return {
      reset,
      play() {
        // A second call during a run starts over from empty instead of going on from the current
        // level.
        reset();
        // The count of -1 repeats without end, so the phase runs until the drain completes,
        // `reset` is called or the component unmounts.
        phase.value = withRepeat(withTiming(1, { duration: flow, easing: Easing.linear }), -1);
        fill.value = withSequence(
          withTiming(1, { duration: rise, easing: Easing.out(Easing.cubic) }),
          withDelay(
            Math.max(0, holdDuration),
            withTiming(0, { duration: rise, easing: Easing.inOut(Easing.cubic) }, (isDone) => {
              // Nothing flows in an empty tile.
              if (isDone) cancelAnimation(phase);
            }),
          ),
        );
        return true;
      },
    };
  }, [fill, phase, rise, flow, holdDuration]);
  // Without this the endless phase would outlive the component.
  useEffect(
    () => () => {
      cancelAnimation(fill);
      cancelAnimation(phase);
    },
    [fill, phase],
  );

  const strength = blur > 0 ? 0.9 : 0.96;
  const glow = Math.min(0.42, 0.08 + blur * 0.02);
  // The layers share one path and differ in opacity. A blur of 10 gives a glow of 0.28 and layers
  // of about 0.055, 0.03 and 0.9; without blur a single layer of 0.96 remains.
  const layers = [...(blur > 0 ? [0.22 * glow, 0.12 * glow] : []), 1].map((share) => strength * share);
  return (
    <View
      pointerEvents="none"
      onLayout={({ nativeEvent: { layout } }) => {
        // Changes under half a point are ignored, which spares a render for mere rounding.
        if (Math.abs(layout.width - width) >= 0.5 || Math.abs(layout.height - height) >= 0.5) setSize(layout);
      }}
      style={[{ position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, borderRadius, overflow: 'hidden' }, style]}
    >
      {width > 0 && height > 0 && (
        <Svg width={width} height={height}>
          <Defs>
            <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
              {stops.map(({ offset, color, opacity }) => (
                <Stop key={offset} offset={offset} stopColor={color} stopOpacity={opacity} />
              ))}
            </LinearGradient>
          </Defs>
          {layers.map((opacity) => (
            <AnimatedPath key={opacity} animatedProps={shape} fill={`url(#${id})`} fillOpacity={opacity} />
          ))}
          <AnimatedPath animatedProps={shape} fill="none" stroke="rgba(255,255,255,0.24)" strokeWidth={1.1} strokeLinejoin="round" strokeLinecap="round" />
        </Svg>
      )}
    </View>
  );
});
