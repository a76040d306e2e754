/*
 * Draws a faint slanting gradient over its parent, behind no touch target of its own: presses pass
 * through.
 */
import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

/**
 * Pairs of offset and opacity, rising to 0.09 at 0.6. The offset is also the React key, so no two
 * may be equal.
 */
const stops = [
  [0, 0],
  [0.24, 0.016],
  [0.42, 0.045],
  [0.6, 0.09],
  [0.75, 0.045],
  [0.89, 0.016],
  [1, 0],
] as const;

/** A band of light across a card. It reaches beyond the card, whose edges cut it. */
export function CardHighlight() {
  // Gives each card's gradient its own id, as the fill finds it by that name.
  const id = useId();
  return (
    <View pointerEvents="none" aria-hidden style={[StyleSheet.absoluteFill, { borderRadius: 16, overflow: 'hidden' }]}>
      <View style={{ position: 'absolute', top: 0, bottom: 0, left: '-35%', width: '180%' }}>
        <Svg width="100%" height="100%">
          <Defs>
            <LinearGradient id={id} x1="0" y1="0.86" x2="1" y2="0.14">
              {stops.map(([offset, opacity]) => (
                <Stop key={offset} offset={offset} stopColor="#FFFFFF" stopOpacity={opacity} />
              ))}
            </LinearGradient>
          </Defs>
          <Rect width="100%" height="100%" fill={`url(#${id})`} />
        </Svg>
      </View>
    </View>
  );
}
