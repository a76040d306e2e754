/*
 * Paints a backdrop from gradients alone, without loading an image. A vertical gradient fills the
 * area first, and soft round lights are drawn over it, each fading to nothing at its edge.
 */
import { useId } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Defs, LinearGradient, RadialGradient, Rect, Stop } from 'react-native-svg';

/**
 * Centres are fractions of the area, so cx 0.22 in a view 300 wide lies at 66. The colour is also
 * the React key, so no two lights may share one.
 */
const lights = [
  { cx: 0.22, cy: 0.3, color: '#6E8FA8' },
  { cx: 0.76, cy: 0.24, color: '#8FA9B8' },
  { cx: 0.6, cy: 0.82, color: '#4F6B58' },
];

/** A view so blurred that it could be of any place. */
export function BlurredPicture() {
  // Each instance needs its own gradient ids, or two pictures could refer to each other's. The
  // lights append their index to it.
  const id = useId();
  return (
    <Svg width="100%" height="100%" preserveAspectRatio="none" style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#55697A" />
          <Stop offset="1" stopColor="#26313A" />
        </LinearGradient>
        {lights.map(({ cx, cy, color }, index) => (
          <RadialGradient key={color} id={`${id}${index}`} cx={cx} cy={cy} r="0.45">
            <Stop offset="0" stopColor={color} stopOpacity={0.75} />
            <Stop offset="1" stopColor={color} stopOpacity={0} />
          </RadialGradient>
        ))}
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
      {lights.map(({ color }, index) => (
        <Rect key={color} width="100%" height="100%" fill={`url(#${id}${index})`} />
      ))}
    </Svg>
  );
}
