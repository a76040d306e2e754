/*
 * Paints a two-colour gradient behind or over the content of its parent, without taking touches.
 */
import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

type Props = { from: string; to: string; direction: 'down' | 'right' };

/** Fills the box that holds it. */
export function GradientFill({ from, to, direction }: Props) {
  // The rectangle finds its gradient by id, so several gradients shown together need different
  // ids.
  const id = useId();
  return (
    <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2={direction === 'right' ? 1 : 0} y2={direction === 'down' ? 1 : 0}>
            <Stop offset="0" stopColor={from} />
            <Stop offset="1" stopColor={to} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}
