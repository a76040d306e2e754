import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useStable } from '@/components/charts/useStable';
import { FlowDot } from '@/components/flow/FlowDot';
import { buildSegments, toPathData, type Point } from '@/components/flow/geometry';
import type { FlowClock } from '@/components/flow/motion';
import { FlowDisc } from './FlowDisc';

const ACTIVE = '#2CE091';
const STILL = '#59616B';

/** One lap at the speed of 1. */
const LAP_MS = 2200;

type Props = {
  clock: FlowClock;
  /** Where on the route the dot starts, from 0 to 1. */
  phase: number;
  speed: number;
  points: readonly Point[];
  active: boolean;
  animate: boolean;
};

/** One connection of the site, with a dot that runs where energy flows. */
export const FlowPath = memo(function FlowPath({ clock, phase, speed, active, animate, ...props }: Props) {
  // A refresh gives the same line anew; the dot goes on.
  const points = useStable(props.points);
  const line = useMemo(() => buildSegments(points), [points]);
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%">
        <Path d={toPathData(points)} fill="none" stroke={active ? ACTIVE : STILL} strokeWidth={2} />
      </Svg>
      {active && animate && (
        <FlowDot line={line} clock={clock} period={LAP_MS / speed} phase={phase}>
          <FlowDisc />
        </FlowDot>
      )}
    </View>
  );
});
