import { G, Path, Rect, Circle } from 'react-native-svg';
import { boxes } from './layout';

const BODY = '#F4F7FB';
const EDGE = '#8FA3BA';
const GREEN = '#16E1A0';

const Case = ({ box, rx = 3, fill = BODY }: { box: { x: number; y: number; width: number; height: number }; rx?: number; fill?: string }) => (
  <Rect x={box.x} y={box.y} width={box.width} height={box.height} rx={rx} fill={fill} stroke={EDGE} strokeWidth={1} />
);

export function Inverter() {
  const { x, y } = boxes.pcs;
  return (
    <G>
      <Case box={boxes.pcs} />
      <Rect x={x + 5} y={y + 6} width={16} height={9} rx={1.5} fill="#1E2C3D" />
      <Path d={`M${x + 7} ${y + 11} q3 -5 6 0 t6 0`} stroke={GREEN} strokeWidth={1.2} fill="none" />
      <Circle cx={x + 13} cy={y + 23} r={2} fill={GREEN} />
    </G>
  );
}

export function Battery({ soc }: { soc: number }) {
  const { x, y, width, height } = boxes.battery;
  const room = height - 20;
  const filled = (room * Math.min(100, Math.max(0, soc))) / 100;
  return (
    <G>
      <Case box={boxes.battery} rx={5} />
      <Rect x={x + 8} y={y + 10} width={width - 16} height={room} rx={3} fill="#1E2C3D" />
      <Rect x={x + 8} y={y + 10 + room - filled} width={width - 16} height={filled} rx={3} fill="#3B82F6" />
    </G>
  );
}

export function DistributionBox() {
  const { x, y } = boxes.distributionBox;
  return (
    <G>
      <Case box={boxes.distributionBox} fill="#E3EAF2" />
      {[0, 1, 2].map((row) => (
        <Rect key={row} x={x + 4} y={y + 5 + row * 7} width={12} height={4} rx={1} fill={row === 0 ? GREEN : '#5D718A'} />
      ))}
    </G>
  );
}

/** The charger on its post; a plugged car shows at the edge with its cable. */
export function Charger({ isPlugged, isCharging }: { isPlugged: boolean; isCharging: boolean }) {
  const { x, y } = boxes.chargePile;
  return (
    <G>
      <Rect x={x + 7} y={y + 24} width={4} height={40} fill="#7D8EA3" />
      <Rect x={x} y={y} width={18} height={30} rx={5} fill={BODY} stroke={EDGE} strokeWidth={1} />
      <Path d={`M${x + 10} ${y + 6} l-5 9 h4 l-1 8 l6 -10 h-4 l2 -7 Z`} fill={isCharging ? GREEN : '#5D718A'} />
      {isPlugged && (
        <G>
          <Path d={`M${x + 18} ${y + 20} q14 4 12 18`} stroke={isCharging ? GREEN : '#5D718A'} strokeWidth={2.5} fill="none" strokeLinecap="round" />
          <Path d="M352 338 v-14 q0 -8 8 -10 l6 -2 q4 -12 14 -12 v38 Z" fill="#8FB8E8" />
          <Circle cx={368} cy={338} r={7} fill="#1B222C" stroke="#C5D2E2" strokeWidth={2} />
        </G>
      )}
    </G>
  );
}

export function Generator() {
  const { x, y } = boxes.dieselGenerator;
  return (
    <G>
      <Case box={boxes.dieselGenerator} fill="#F0B84C" />
      <Path d={`M${x + 5} ${y + 8} h12 M${x + 5} ${y + 13} h12 M${x + 5} ${y + 18} h12`} stroke="#7A5A1C" strokeWidth={2} />
      <Circle cx={x + 23} cy={y + 13} r={3.5} fill="#7A5A1C" />
    </G>
  );
}

export function CameraDrawing() {
  const { x, y } = boxes.camera;
  return (
    <G>
      <Path d={`M${x + 3} ${y} v5`} stroke={EDGE} strokeWidth={2} />
      <Rect x={x} y={y + 4} width={15} height={8} rx={3} fill={BODY} stroke={EDGE} strokeWidth={1} />
      <Circle cx={x + 15} cy={y + 8} r={3} fill="#1E2C3D" />
    </G>
  );
}

export function HeatPump() {
  const { x, y } = boxes.heatPump;
  return (
    <G>
      <Case box={boxes.heatPump} />
      <Circle cx={x + 13} cy={y + 17} r={9} fill="#1E2C3D" />
      <Path d={`M${x + 13} ${y + 9} v16 M${x + 5} ${y + 17} h16`} stroke="#8FA3BA" strokeWidth={1.5} />
    </G>
  );
}
