import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

const ends = { down: { x2: 0, y2: 1 }, right: { x2: 1, y2: 0 }, corner: { x2: 1, y2: 1 } };

type Props = {
  from: string;
  to: string;
  /** How much of what lies below it each end covers. */
  fromOpacity?: number;
  toOpacity?: number;
  direction?: keyof typeof ends;
};

/** Fills the box that holds it, from one colour to another. */
export function GradientFill({ from, to, fromOpacity = 1, toOpacity = 1, direction = 'down' }: Props) {
  const id = useId();
  return (
    <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1={0} y1={0} {...ends[direction]}>
            <Stop offset="0" stopColor={from} stopOpacity={fromOpacity} />
            <Stop offset="1" stopColor={to} stopOpacity={toOpacity} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}
