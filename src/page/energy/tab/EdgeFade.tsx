/*
 * Covers the right end of its parent with a gradient from transparent to the given colour, letting
 * touches through to the row beneath.
 */
import { useId } from 'react';
import { View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

/** Tells that a row goes on beyond its right edge. */
export function EdgeFade({ width, color }: { width: number; color: string }) {
  // The rectangle finds its gradient by id, so several fades on one screen need different ones.
  const id = useId();
  return (
    <View pointerEvents="none" aria-hidden style={{ position: 'absolute', top: 0, bottom: 0, right: 0, width }}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
            <Stop offset="0" stopColor={color} stopOpacity={0} />
            <Stop offset="1" stopColor={color} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}
