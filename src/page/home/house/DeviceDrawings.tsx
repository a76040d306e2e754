/*
 * Draws each device of the house as SVG shapes in the units of the layout. DeviceDrawing moves a
 * group to the device's corner in DEVICES, picks the day or night colours and calls the matching
 * function from a table. Those functions hold no state and count from 0,0, so the layout entry
 * alone decides where a device stands.
 */
import type { ReactNode } from 'react';
import { Circle, G, Path, Rect } from 'react-native-svg';
import { parseFlowNumber, type HomeNode } from '../flow';
import { FLOW_COLOR } from './FlowLines';
import { DEVICES } from './layout';

/**
 * Both sets need the same keys: Look is taken from day, and night has to fit it where
 * DeviceDrawing picks one of the two.
 */
const looks = {
  day: {
    body: '#F7FAFD',
    shade: '#D5DEE8',
    edge: '#8698AD',
    dark: '#22303F',
    quiet: '#8494A7',
    generator: '#F0B84C',
    car: '#5B9BDB',
    carShade: '#3F78B3',
    glass: '#CFE6F7',
  },
  night: {
    body: '#B4C0CE',
    shade: '#8E9BAB',
    edge: '#66768A',
    dark: '#18222D',
    quiet: '#5D6B7C',
    generator: '#9C7A3A',
    car: '#3E6C9C',
    carShade: '#2C4F75',
    glass: '#8FA9C4',
  },
};
type Look = typeof looks.day;

type DeviceProps = { look: Look; storageSocPercent: unknown; isPlugged: boolean; isCharging: boolean };

/**
 * The inset of 0.4 is half the stroke width and keeps the edge inside the box: at width 20 the
 * rect runs from 0.4 to 19.6 and its stroke from 0 to 20.
 */
const Case = ({ width, height, rx = 2, fill, edge }: { width: number; height: number; rx?: number; fill: string; edge: string }) => (
  <Rect x={0.4} y={0.4} width={width - 0.8} height={height - 0.8} rx={rx} fill={fill} stroke={edge} strokeWidth={0.8} />
);

/** Each device in its own place, from its upper left corner. */
const drawings: Record<HomeNode, (props: DeviceProps) => ReactNode> = {
  pcs: ({ look }) => (
    <>
      <Case {...DEVICES.pcs} fill={look.body} edge={look.edge} />
      <Rect x={3.5} y={4} width={11.75} height={6.5} rx={1} fill={look.dark} />
      <Path d="M5.5 7.8q2 -3.6 4 0t4 0" stroke={FLOW_COLOR} strokeWidth={0.9} fill="none" />
      <Circle cx={9.4} cy={15.5} r={1.5} fill={FLOW_COLOR} />
    </>
  ),
  // The green top row is fixed and reflects no live state.
  distributionBox: ({ look }) => (
    <>
      <Case {...DEVICES.distributionBox} rx={1.5} fill={look.shade} edge={look.edge} />
      {[4, 8.6, 13.2].map((y, index) => (
        <Rect key={y} x={3} y={y} width={9} height={2.6} rx={0.8} fill={index === 0 ? FLOW_COLOR : look.quiet} />
      ))}
    </>
  ),
  battery: ({ look, storageSocPercent }) => {
    // The fill grows upward from y = 38, the lower edge of the dark window: 40 percent gives a
    // height of 12.8 and a top at 25.2. The clamp keeps a charge above 100 from rising out of the
    // window.
    const filled = 32 * (Math.min(100, parseFlowNumber(storageSocPercent)) / 100);
    return (
      <>
        <Case {...DEVICES.battery} rx={3} fill={look.body} edge={look.edge} />
        <Rect x={4} y={6} width={18} height={32} rx={2} fill={look.dark} />
        <Rect x={4} y={38 - filled} width={18} height={filled} rx={2} fill="#3B82F6" />
        <Path d="M14.5 14l-5 9h3.5l-1.5 7l5.5 -9.5h-3.5l1 -6.5Z" fill="#FFFFFF" opacity={0.9} />
      </>
    );
  },
  dieselGenerator: ({ look }) => (
    <>
      <Case {...DEVICES.dieselGenerator} fill={look.generator} edge={look.edge} />
      <Path d="M4 6h9M4 10h9M4 14h9" stroke="#6B4F18" strokeWidth={1.5} />
      <Circle cx={19} cy={10} r={3} fill="#6B4F18" />
    </>
  ),
  // The bolt turns green only while charging; a car that is plugged in but idle leaves it in the
  // quiet colour. The car comes last so that it lies over the charger.
  chargePile: ({ look, isPlugged, isCharging }) => (
    <>
      <Rect x={4.5} y={18} width={3} height={22} fill={look.quiet} />
      <Case {...DEVICES.chargePile} rx={3} fill={look.body} edge={look.edge} />
      <Path d="M7 4l-3.5 6.5h2.8l-.8 5l4 -7h-2.8l.8 -4.5Z" fill={isCharging ? FLOW_COLOR : look.quiet} />
      {isPlugged && <Car look={look} />}
    </>
  ),
  heatPump: ({ look }) => (
    <>
      <Case {...DEVICES.heatPump} fill={look.body} edge={look.edge} />
      <Circle cx={11.25} cy={13} r={8} fill={look.dark} />
      <Path d="M11.25 6v14M4.25 13h14" stroke={look.quiet} strokeWidth={1.2} />
      <Circle cx={11.25} cy={13} r={2} fill={look.quiet} />
    </>
  ),
  camera: ({ look }) => (
    <>
      <Path d="M8 0v4" stroke={look.edge} strokeWidth={1.5} />
      <Rect x={1} y={3.5} width={10} height={6.5} rx={2.5} fill={look.body} stroke={look.edge} strokeWidth={0.8} />
      <Circle cx={3} cy={6.8} r={2.3} fill={look.dark} />
    </>
  ),
};

/**
 * Sits inside the charger's group, so its coordinates count from the charger's corner, and it
 * moves and fades with the charger.
 */
const Car = ({ look }: { look: Look }) => (
  <G transform="translate(7 2)">
    <Path
      d="M2 34c-2 0 -2.5 -1.5 -2.5 -4v-8c0 -4 2 -6 6 -7l8 -2.5c5 -7.5 10 -11.5 19 -11.5h7c8 0 13 3.5 18 10.5c5 1 7.5 4 7.5 9v9.5c0 2.5 -1 4 -3 4Z"
      fill={look.car}
    />
    <Path d="M17 13c4 -5.5 8 -8.5 14 -8.5h1.5v8.5ZM35.5 4.5h4c5.5 0 9.5 3 13 8.5h-17Z" fill={look.glass} />
    <Path d="M0 25h65v5c0 2.5 -1 4 -3 4h-60c-2 0 -2 -2 -2 -4Z" fill={look.carShade} />
    {[14, 50].map((x) => (
      <G key={x}>
        <Circle cx={x} cy={34} r={6.5} fill="#141A21" />
        <Circle cx={x} cy={34} r={3} fill="#9FB0C2" />
      </G>
    ))}
  </G>
);

type Props = Omit<DeviceProps, 'look'> & { name: HomeNode; isDaytime: boolean; isFaint: boolean };

/**
 * The table entry is called as a plain function, not mounted as a component: a hook inside one
 * would belong to DeviceDrawing and upset its hook order when the name changes.
 */
export function DeviceDrawing({ name, isDaytime, isFaint, ...props }: Props) {
  const { x, y } = DEVICES[name];
  return (
    <G transform={`translate(${x} ${y})`} opacity={isFaint ? 0.5 : 1}>
      {drawings[name]({ ...props, look: isDaytime ? looks.day : looks.night })}
    </G>
  );
}
