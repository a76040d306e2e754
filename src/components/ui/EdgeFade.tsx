import { View } from 'react-native';
import { GradientFill } from './GradientFill';

/** Tells that a row goes on beyond its right edge. `color` is the ground on which it stands. */
export const EdgeFade = ({ width, color }: { width: number; color: string }) => (
  <View pointerEvents="none" style={{ position: 'absolute', top: 0, bottom: 0, right: 0, width }}>
    <GradientFill from={color} fromOpacity={0} to={color} direction="right" />
  </View>
);
