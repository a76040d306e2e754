import { memo, useMemo } from 'react';
import { View, type ViewStyle } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import type { FlowLine, Segment } from './geometry';
import { LightStrip, Mover, type FlowClock } from './motion';

type FlowLightsProps = {
  line: FlowLine;
  clock: FlowClock;
  color: string;
  width: number;
  /** From the tail of a light to its head. */
  length: number;
  /** From one light to the next; without it one runs at a time. */
  spacing?: number;
  /** Milliseconds in which a light moves on by one spacing. */
  period: number;
  /** How far the first light is ahead, as a share of the spacing. */
  phase?: number;
};

/**
 * Lights that run along a line in the order of its points. Each straight piece of the line is a window, and behind it the lights pass
 * on a strip. All strips move by one spacing, over and over, so that a light leaves one window as it enters the next.
 */
export const FlowLights = memo(function FlowLights({ line, clock, color, width, length, spacing, period, phase = 0 }: FlowLightsProps) {
  const step = Math.max(1, spacing ?? line.total + length);
  // Without motion a light rests half-way, where it still shows that energy flows.
  const ahead = phase + (useReducedMotion() ? 0.5 : 0);
  const frames = useMemo(() => [0, 1].map((at) => ({ at, x: at * step, y: 0, opacity: 1 })), [step]);
  return line.segments.map((segment) => {
    const first = -(segment.start % step);
    const count = Math.ceil((segment.len + length - first) / step - 0.001);
    return (
      // A new speed begins a new pass, so that no light jumps.
      <View key={`${segment.start} ${period}`} style={getWindow(segment, width)}>
        <Mover frames={frames} clock={clock} period={period} phase={ahead} style={{ position: 'absolute', left: LAP + first - length }}>
          <LightStrip count={count} step={step} length={length} width={width} color={color} />
        </Mover>
      </View>
    );
  });
});

/** Neighbouring windows overlap a little, or their soft edges would leave a seam. */
const LAP = 0.25;

/** Its place is a part of the transform, since platforms round layouts to whole pixels. */
const getWindow = ({ sx, sy, ex, ey, len }: Segment, width: number): ViewStyle => ({
  position: 'absolute',
  left: 0,
  top: 0,
  width: len + 2 * LAP,
  height: width,
  overflow: 'hidden',
  transform: [{ translateX: (sx + ex - len) / 2 - LAP }, { translateY: (sy + ey - width) / 2 }, { rotate: `${Math.atan2(ey - sy, ex - sx)}rad` }],
});
