/*
 * Draws household appliances as functions of the shared paint. Devices that can be switched are
 * made by a function that takes isOn and returns the drawing; the others are drawings themselves.
 * Shapes are painted in the order written, so bodies come first and marks and lamps last, and a
 * steel shape reaching lower than the shell gives many bodies their thickness.
 */
import { Circle, G, Path, Rect } from 'react-native-svg';
import { Ground, Lamp, lights, type Drawing } from './DeviceSvg';

/**
 * Grey for marks that give no light: the bulb of a switch that is off and the slots of the heat
 * pump.
 */
const SLOT = '#8796A9';

/**
 * The glow has the same radius as the ring and must come before it. Its stroke reaches from 28 to
 * 40; the ring and its dark fill cover it up to 36.5, so a 3.5 wide halo remains outside.
 */
export const socket =
  (isOn: boolean): Drawing =>
  ({ shell, steel, dark }) => (
    <>
      <Rect x={14} y={16} width={92} height={94} rx={30} fill={steel} />
      <Rect x={14} y={12} width={92} height={92} rx={30} fill={shell} />
      {isOn && <Circle cx={60} cy={58} r={34} fill="none" stroke={lights.green} strokeWidth={12} opacity={0.28} />}
      <Circle cx={60} cy={58} r={34} fill={dark} stroke={isOn ? lights.green : lights.off} strokeWidth={5} />
      <Circle cx={47} cy={58} r={5.5} fill="#0B1016" />
      <Circle cx={73} cy={58} r={5.5} fill="#0B1016" />
      <Path d="M60 27 V34 M60 82 V89" stroke="#C5D0DC" strokeWidth={6} strokeLinecap="round" />
    </>
  );

/**
 * The handle is 18 high in a slot from 32 to 74. At 35 for on and 53 for off it keeps 3 units from
 * the nearer end, and the two positions meet at 53 without overlapping.
 */
export const breaker =
  (isOn: boolean): Drawing =>
  ({ shell, steel, dark }) => (
    <>
      <Rect x={34} y={6} width={52} height={108} rx={6} fill={steel} />
      <Rect x={28} y={24} width={64} height={72} rx={8} fill={shell} />
      <Circle cx={60} cy={15} r={5} fill={dark} />
      <Circle cx={60} cy={105} r={5} fill={dark} />
      <Rect x={44} y={32} width={32} height={42} rx={6} fill={dark} />
      <Rect x={48} y={isOn ? 35 : 53} width={24} height={18} rx={4} fill={isOn ? lights.green : '#A9B6C6'} />
      <Lamp x={44} y={82} width={32} height={5} color={isOn ? lights.green : lights.off} />
    </>
  );

/**
 * The amber glow lies under the bulb, so it tints the plate around it. When off, bulb and base
 * share one grey and the glow is left out.
 */
export const lightSwitch =
  (isOn: boolean): Drawing =>
  ({ shell, steel }) => (
    <>
      <Rect x={14} y={16} width={92} height={94} rx={16} fill={steel} />
      <Rect x={14} y={12} width={92} height={92} rx={16} fill={shell} />
      <Rect x={27} y={25} width={66} height={66} rx={10} fill={isOn ? '#FFFFFF' : '#D3DCE6'} stroke="#B2BFCD" strokeWidth={2.5} />
      {isOn && <Circle cx={60} cy={54} r={25} fill={lights.amber} opacity={0.3} />}
      <Path d="M52 68 V65 A16 16 0 1 1 68 65 V68 Z" fill={isOn ? '#FFB428' : SLOT} />
      <Path d="M54 75 H66" stroke={isOn ? '#C98A12' : SLOT} strokeWidth={5} strokeLinecap="round" />
    </>
  );

/**
 * The steel disc sits 2 lower and is 1 larger than the shell, which shows as a 3 unit edge below.
 * The green dot is a plain circle without a glow, placed on the dark ring between the lens and the
 * shell.
 */
export const camera: Drawing = ({ shell, steel, dark, glass }) => (
  <>
    <Ground width={64} />
    <Rect x={50} y={80} width={20} height={20} fill={steel} />
    <Rect x={32} y={97} width={56} height={12} rx={6} fill={shell} />
    <Circle cx={60} cy={50} r={42} fill={steel} />
    <Circle cx={60} cy={48} r={41} fill={shell} />
    <Circle cx={60} cy={48} r={29} fill={dark} />
    <Circle cx={60} cy={48} r={17} fill={glass} stroke="#6E8FB2" strokeWidth={3} />
    <Circle cx={54} cy={42} r={4.5} fill="#CFE8FF" />
    <Circle cx={60} cy={70} r={2.5} fill={lights.green} />
  </>
);

/**
 * The antennas come first so that the body hides their feet. The lamps are 5 high in a strip from
 * 72 to 86, so y 76.5 puts them in its middle.
 */
export const gateway: Drawing = ({ shell, steel, dark }) => (
  <>
    <Ground width={100} y={106} />
    <Path d="M30 66 L22 18 M90 66 L98 18" stroke="#6C7A8D" strokeWidth={8} strokeLinecap="round" />
    <Path d="M46 38 A20 20 0 0 1 74 38 M53 48 A10 10 0 0 1 67 48" fill="none" stroke={lights.blue} strokeWidth={5} strokeLinecap="round" />
    <Rect x={10} y={62} width={100} height={42} rx={13} fill={steel} />
    <Rect x={10} y={60} width={100} height={38} rx={13} fill={shell} />
    <Rect x={22} y={72} width={76} height={14} rx={7} fill={dark} />
    <Lamp x={31} y={76.5} width={5} color={lights.green} />
    <Lamp x={46} y={76.5} width={5} color={lights.green} />
    <Lamp x={61} y={76.5} width={5} color={lights.blue} />
  </>
);

/**
 * The key columns at 38, 47 and 56 are centred on the body's middle, 47. The handle comes after
 * its round base and reaches from there to 104, well past the body's edge at 70.
 */
export const lock: Drawing = ({ shell, steel, dark, glass }) => (
  <>
    <Rect x={24} y={6} width={46} height={108} rx={13} fill={steel} />
    <Rect x={24} y={4} width={46} height={106} rx={13} fill={dark} />
    <Rect x={30} y={10} width={34} height={46} rx={8} fill={glass} />
    {[20, 31, 42].map((y) => (
      <G key={y}>
        {[38, 47, 56].map((x) => (
          <Circle key={x} cx={x} cy={y + 2} r={2.6} fill="#BFE6FF" />
        ))}
      </G>
    ))}
    <Circle cx={47} cy={77} r={13} fill={steel} />
    <Rect x={38} y={69} width={66} height={16} rx={8} fill={shell} />
    <Lamp x={43.5} y={96} width={7} color={lights.green} />
  </>
);

/**
 * All four fan blades start and end at 47, 57, so the hub has to be drawn after them to cover the
 * point where they meet.
 */
export const heatPump: Drawing = ({ shell, steel, dark }) => (
  <>
    <Ground width={104} y={105} />
    <Path d="M26 98 V105 M94 98 V105" stroke={dark} strokeWidth={9} strokeLinecap="round" />
    <Rect x={8} y={20} width={104} height={82} rx={10} fill={steel} />
    <Rect x={8} y={18} width={104} height={79} rx={10} fill={shell} />
    <Circle cx={47} cy={57} r={31} fill={dark} />
    <Path
      d="M47 57 C40 46 42 36 50 32 C56 40 54 50 47 57 C57 49 68 51 72 59 C64 66 54 64 47 57 C50 68 46 79 36 80 C32 71 38 62 47 57 C36 59 26 54 25 45 C34 41 43 48 47 57 Z"
      fill="#B9C6D5"
    />
    <Circle cx={47} cy={57} r={5} fill="#F0F4F8" />
    <Path d="M89 36 H101 M89 48 H101 M89 60 H101" stroke={SLOT} strokeWidth={4.5} strokeLinecap="round" />
    <Lamp x={91} y={78} width={7} color={lights.green} />
  </>
);
