import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { FlowDot } from './FlowDot';
import type { Point } from './flowGeometry';

const ACTIVE = '#2CE091';
const STILL = '#59616B';

type Props = {
  /** Where on the route the dot starts, from 0 to 1. */
  phase: number;
  speed: number;
  points: readonly Point[];
  active: boolean;
  animate: boolean;
};

/** One connection of the site, with a dot that runs where energy flows. */
export const FlowPath = memo(function FlowPath({ phase, speed, points, active, animate }: Props) {
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%">
        <Path d={`M${points.map(({ x, y }) => `${x} ${y}`).join('L')}`} fill="none" stroke={active ? ACTIVE : STILL} strokeWidth={2} />
      </Svg>
      {active && animate && <FlowDot phase={phase} speed={speed} points={points} />}
    </View>
  );
});
