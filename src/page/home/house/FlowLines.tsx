/*
 * Draws the lines of the house in two layers: FlowTracks gives the still tracks inside an SVG, and
 * FlowCapsules gives the moving lights. Both take the same HouseLine list, so a light runs on the
 * track drawn for it. Tracks ignore the power; lights appear only where it is above zero.
 */
import { memo } from 'react';
import { G, Path } from 'react-native-svg';
import { toPathData } from '@/components/flow/geometry';
import { PathFlowCapsule } from '@/components/flow/PathFlowCapsule';
import { useFlowAnimationClock } from '@/components/flow/motion';
import { getTrack, type HouseLine } from './houseLines';
import { toStyle } from './layout';

export const FLOW_COLOR = '#16E1A0';

/** A dark edge sets the lines off from the wall by day. */
const TRACK = [
  { stroke: '#4A5C73', strokeOpacity: 0.5, strokeWidth: 3.6 },
  { stroke: '#E6EEF7', strokeOpacity: 0.85, strokeWidth: 1.6 },
];

/** The lines themselves, as a part of the picture. */
export const FlowTracks = memo(function FlowTracks({ lines }: { lines: readonly HouseLine[] }) {
  // Paths are worked out once and drawn in two passes, all dark edges before all light cores, so
  // no edge covers another line's core where they cross.
  const tracks = lines.map((line) => ({ key: line.key, d: toPathData(getTrack(line)) }));
  return (
    <G>
      {TRACK.map((stroke) =>
        tracks.map(({ key, d }) => <Path key={`${key} ${stroke.strokeWidth}`} d={d} fill="none" strokeLinejoin="round" strokeLinecap="round" {...stroke} />),
      )}
    </G>
  );
});

type Props = { lines: readonly HouseLine[]; canvasWidth: number; animationEnabled: boolean };

/** A light on each line that carries power. */
export function FlowCapsules({ lines, canvasWidth, animationEnabled }: Props) {
  const flowing = lines.filter(({ power }) => power > 0);
  // One clock serves all the lights, and it is enabled only while some line carries power.
  const clock = useFlowAnimationClock(animationEnabled && flowing.length > 0);
  return flowing.map(({ key, path, box, samples, direction, speedMs, widthRatio, strokeWidth }) => (
    <PathFlowCapsule
      key={key}
      {...path}
      viewBoxWidth={path.width}
      viewBoxHeight={path.height}
      transformTranslate={path.offset}
      preserveAspectRatio="none"
      containerStyle={toStyle(box, canvasWidth)}
      samples={samples}
      direction={direction}
      speedMs={speedMs}
      widthRatio={widthRatio}
      strokeWidth={strokeWidth}
      color={FLOW_COLOR}
      animationClock={clock}
    />
  ));
}
