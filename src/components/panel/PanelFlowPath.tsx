import { memo, useMemo } from 'react';
import { clamp } from '@/lib/clamp';
import { useStable } from '../charts/useStable';
import { FlowLights } from '../flow/FlowLights';
import { buildSegments, roundPolyline, type Point } from '../flow/geometry';
import type { FlowClock } from '../flow/motion';
import { STRUCTURE_FLOW_COLOR } from './panelColors';

export const FLOW_LINE_WIDTH = 2.5;
const FLOW_TAIL_LENGTH = 24;
const CORNER = 7;
/** How far a light moves in `FLOW_BASE_DURATION` at the speed of 1. */
const PARTICLE_SPACING = 2800 / 11;
const FLOW_BASE_DURATION = 4000;
/** The power, in kW, whose lights run at the speed of 1. */
const BASE_POWER = 5;

/** More power runs faster, within what the eye follows. */
const getFlowSpeedMultiplier = (power: number | null | undefined) => clamp(Math.sqrt(Math.abs(power ?? 0) / BASE_POWER), 0.5, 2);

type Props = {
  points: readonly Point[];
  clock: FlowClock;
  /** Where the first light starts, as a share of the way between two. */
  phase: number;
  /** Below 0 the lights run against the order of the points. */
  power: number;
  /** Milliseconds from one light to the next. */
  emissionInterval?: number;
};

/** The lights of one connection; its line is drawn by the diagram. */
export const PanelFlowPath = memo(function PanelFlowPath({ clock, phase, power, emissionInterval = FLOW_BASE_DURATION, ...props }: Props) {
  const points = useStable(props.points);
  const isReverse = power < 0;
  const line = useMemo(() => {
    const way = roundPolyline(points, CORNER, 2);
    return buildSegments(isReverse ? way.reverse() : way);
  }, [points, isReverse]);
  return (
    <FlowLights
      line={line}
      clock={clock}
      color={STRUCTURE_FLOW_COLOR}
      width={FLOW_LINE_WIDTH}
      length={FLOW_TAIL_LENGTH}
      spacing={PARTICLE_SPACING * (emissionInterval / FLOW_BASE_DURATION) * getFlowSpeedMultiplier(power)}
      period={emissionInterval}
      phase={phase}
    />
  );
});
