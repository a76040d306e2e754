import { useId } from 'react';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

/** The short bar under a selected tab; it keeps its room under the others. */
export function GradientBar({ width, height, visible }: { width: number; height: number; visible: boolean }) {
  const id = useId();
  return (
    <Svg width={width} height={height} opacity={visible ? 1 : 0} aria-hidden>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
          <Stop offset="0" stopColor="#0070D8" />
          <Stop offset="1" stopColor="#01AEE8" />
        </LinearGradient>
      </Defs>
      <Rect width={width} height={height} rx={height / 2} fill={`url(#${id})`} />
    </Svg>
  );
}
