/*
 * Draws the fixed picture of the panel's inside in the units of the structure's coordinates,
 * without any live data. Later shapes cover earlier ones, so the order runs from the case and
 * rails over the wires to the devices and terminals. The markers place the contactors and
 * terminals, so lamps and port names drawn elsewhere from the same markers land on them.
 */
import { G, Path, Rect } from 'react-native-svg';
import type { PanelPhase } from '@/models/panel/panel';
import { DI_MARKERS, MARKER_SIZE, PORT_MARKERS } from './structure';

const COPPER = '#C98A4B';
/**
 * Upper edges of the three rails, 12 high each. The breakers, from 156 to 272, sit across the
 * first one.
 */
const rails = [210, 396, 590];

/** A device on a rail, with a screw for each pole above and below. */
function Module({ x, y, width, height, poles, color = '#E9EDF2' }: { x: number; y: number; width: number; height: number; poles: number; color?: string }) {
  // Each pole gets an equal share of the width with its screws in the middle of it: 57 wide with 3
  // poles gives steps of 19 and screws at 9.5, 28.5 and 47.5.
  const step = width / poles;
  return (
    <G>
      <Rect x={x} y={y} width={width} height={height} rx={5} fill={color} stroke="#AEB7C2" />
      <Rect x={x + 4} y={y + height * 0.3} width={width - 8} height={height * 0.4} rx={3} fill="#F8FAFC" stroke="#C6CED8" />
      {Array.from({ length: poles }, (_, pole) =>
        [y + 12, y + height - 12].map((screw) => (
          <Rect key={`${pole} ${screw}`} x={x + step * (pole + 0.5) - 4} y={screw - 4} width={8} height={8} rx={4} fill="#8B95A1" />
        )),
      )}
    </G>
  );
}

/** The inside of the panel: breakers, contactors, and the terminals of its ports. */
export function StructurePicture({ phase }: { phase: PanelPhase }) {
  const poles = phase === 'three' ? 3 : 1;
  // The contactors are wired by position: the first goes to the third port marker, as the first
  // two belong to the grid's path. `PORT_MARKERS` therefore needs two more entries than there are
  // contactors, in matching order. Wires end at 660, behind the terminals that cover 630 to 718.
  // The sockets stick out 2 units around each lamp.
  return (
    <G>
      <Rect x={30} y={16} width={584} height={788} rx={22} fill="#C3CBD5" />
      <Rect x={46} y={32} width={552} height={756} rx={14} fill="#DDE3EA" />
      {rails.map((y) => (
        <Rect key={y} x={64} y={y} width={516} height={12} fill="#9AA4B0" />
      ))}
      {/* The controller with its lamps, and the breakers beside it. */}
      <Rect x={74} y={150} width={132} height={128} rx={8} fill="#2C3644" />
      <Rect x={88} y={166} width={104} height={44} rx={4} fill="#5DC7F0" opacity={0.75} />
      {['#32ED70', '#FFC24B', '#5DC7F0'].map((color, index) => (
        <Rect key={color} x={92 + index * 24} y={232} width={12} height={12} rx={6} fill={color} />
      ))}
      {Array.from({ length: 6 }, (_, index) => (
        <G key={index}>
          <Module x={220 + index * 58} y={156} width={50} height={116} poles={poles} />
          <Rect x={239 + index * 58} y={198} width={12} height={32} rx={3} fill="#2D6FC2" />
        </G>
      ))}
      <Module x={74} y={338} width={116} height={128} poles={3} color="#CBD3DC" />
      {DI_MARKERS[phase].map(({ diCode, x, y }, index) => (
        <G key={diCode}>
          <Path d={`M${x + 6} 456 V560 H${PORT_MARKERS[index + 2]!.x} V660`} stroke={COPPER} strokeWidth={5} fill="none" />
          <Module x={x - 22} y={y - 22} width={57} height={132} poles={poles} />
          <Rect x={x - 2} y={y - 2} width={MARKER_SIZE + 4} height={MARKER_SIZE + 4} rx={3} fill="#3A4350" />
        </G>
      ))}
      {/* The grid's own way, and that of the loads in front of it. */}
      <Path d={`M132 466 V540 H${PORT_MARKERS[0].x} V660 M132 540 H${PORT_MARKERS[1].x} V660`} stroke={COPPER} strokeWidth={5} fill="none" />
      {PORT_MARKERS.map(({ portId, x }) => (
        <Module key={portId} x={x - 22} y={630} width={44} height={88} poles={poles} color="#F1F4F7" />
      ))}
      <Rect x={64} y={722} width={516} height={56} rx={4} fill="#F8FAFC" />
    </G>
  );
}
