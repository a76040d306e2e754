import { G, Path } from 'react-native-svg';
import { FlowClock, FlowLight } from '@/components/flow/FlowLight';
import type { FlowPath } from '@/components/flow/flowPath';
import { getFlowSpeed, type FlowDirection } from '@/models/home/flow';
import { getFlowPaths } from './layout';

const LIGHT = '#16E1A0';
/** A dark edge sets the lines off from the wall by day. */
const TRACK = [
  { stroke: '#4A5C73', strokeOpacity: 0.55, strokeWidth: 4 },
  { stroke: '#DCE5F0', strokeOpacity: 0.8, strokeWidth: 1.6 },
];

export type FlowPowers = {
  pv: number;
  grid: number;
  storage: number;
  load: number;
  charger: number;
  /** Below 0 the inverter takes power. */
  inverter: number;
  gridDirection: FlowDirection;
  storageDirection: FlowDirection;
};

type Line = { key: string; path: FlowPath | null; power: number; period: number; direction?: FlowDirection };

type Props = { powers: FlowPowers; hasBox: boolean; hasBattery: boolean; hasCharger: boolean; hasGenerator: boolean; running: boolean };

/** The lines between the devices, with lights where energy flows: the more power, the faster. */
export function FlowLines({ powers, hasBox, hasBattery, hasCharger, hasGenerator, running }: Props) {
  const paths = getFlowPaths(hasBox);
  const { pv, grid, storage, load, charger, inverter, gridDirection, storageDirection } = powers;
  const lines: Line[] = [
    { key: 'grid', path: paths.grid, power: grid, period: getFlowSpeed(grid, 3000, 4000, 20), direction: gridDirection },
    { key: 'pv', path: paths.pv, power: pv, period: getFlowSpeed(pv, 1200, 4000, 10) },
    { key: 'battery', path: hasBattery ? paths.battery : null, power: storage, period: getFlowSpeed(storage, 1500, 3000, 10), direction: storageDirection },
    { key: 'boxInverter', path: paths.boxInverter, power: Math.abs(inverter), period: 2000, direction: inverter < 0 ? 'forward' : 'reverse' },
    { key: 'load', path: paths.load, power: load, period: getFlowSpeed(load, 4500, 6000, 10) },
    { key: 'charger', path: hasCharger ? paths.charger : null, power: charger, period: 2000 },
    // The service tells no power of a generator; its line stands still.
    { key: 'generator', path: hasGenerator ? paths.generator : null, power: 0, period: 2000 },
  ];
  const shown = lines.filter((line): line is Line & { path: FlowPath } => line.path !== null);
  const flowing = shown.filter(({ power }) => power > 0);
  return (
    <FlowClock running={running && flowing.length > 0}>
      <G>
        {TRACK.map((stroke) => shown.map(({ key, path }) => <Path key={key} d={path.d} fill="none" strokeLinejoin="round" {...stroke} />))}
        {flowing.map(({ key, path, period, direction = 'forward' }) => (
          <FlowLight key={key} path={path} color={LIGHT} width={4} light={Math.max(12, path.length * 0.4)} period={period} direction={direction} />
        ))}
      </G>
    </FlowClock>
  );
}
