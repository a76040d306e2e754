/*
 * Draws energy devices from the shared materials, lamps and ground shade. Most are single
 * drawings; the chargers are put together from a box, a cable with a plug, or an outlet, so that
 * one box serves both the free and the plugged state. Later shapes cover earlier ones, and the
 * order of the parts hides the ends of cables and connectors.
 */
import { Circle, G, Path, Rect } from 'react-native-svg';
import { Ground, Lamp, lights, type Drawing, type Paint } from './DeviceSvg';

/**
 * The connectors come first: they start at 92 but the body reaches 96, so they seem to come out
 * from under it.
 */
export const inverter: Drawing = ({ shell, glass, steel, dark }) => (
  <>
    {[36, 54, 72].map((x) => (
      <Rect key={x} x={x} y={92} width={12} height={14} rx={3} fill={dark} />
    ))}
    <Rect x={18} y={14} width={84} height={82} rx={12} fill={steel} />
    <Rect x={18} y={14} width={84} height={76} rx={12} fill={shell} />
    <Rect x={34} y={28} width={52} height={28} rx={6} fill={glass} />
    <Path d="M41 46 q6 -14 12 -4 t12 -2 t14 -5" fill="none" stroke={lights.green} strokeWidth={3} strokeLinecap="round" />
    <Lamp x={42} y={70} width={36} height={5} color={lights.green} />
  </>
);

/**
 * Three modules 30 high, placed 32 apart, leave 2 unit gaps where the steel behind shows as seams.
 * The top one takes the body's corner radius of 9; the lamp comes last to run across all three.
 */
export const storage: Drawing = ({ shell, steel, dark }) => (
  <>
    <Ground width={72} />
    <Rect x={30} y={102} width={60} height={7} rx={2} fill={dark} />
    <Rect x={26} y={10} width={68} height={95} rx={9} fill={steel} />
    {[10, 42, 74].map((y) => (
      <Rect key={y} x={26} y={y} width={68} height={30} rx={y === 10 ? 9 : 5} fill={shell} />
    ))}
    <Lamp x={57} y={22} width={6} height={70} color={lights.green} />
  </>
);

/**
 * The lamps stand 16 apart on the middle line; the third uses the off colour and so has no glow.
 */
export const communicationRod: Drawing = ({ shell, steel, dark }) => (
  <>
    <Path d="M30 30 a40 40 0 0 0 0 34 M90 30 a40 40 0 0 1 0 34" fill="none" stroke={lights.blue} strokeWidth={5} strokeLinecap="round" opacity={0.75} />
    <Rect x={48} y={90} width={24} height={20} rx={4} fill={dark} />
    <Rect x={40} y={78} width={40} height={17} rx={5} fill={steel} />
    <Rect x={42} y={8} width={36} height={76} rx={14} fill={shell} />
    <Lamp x={57} y={24} width={6} color={lights.green} />
    <Lamp x={57} y={40} width={6} color={lights.blue} />
    <Lamp x={57} y={56} width={6} color={lights.off} />
  </>
);

/**
 * x + 7 puts the screws at 41, 60 and 79, even about the middle. The front covers 27 to 93, which
 * leaves both rows of screws in view. The display's marks are strokes of a path, so they need no
 * font.
 */
export const meter: Drawing = ({ shell, glass, steel, dark }) => (
  <>
    <Rect x={24} y={8} width={72} height={104} rx={7} fill={steel} />
    {[34, 53, 72].map((x) => (
      <G key={x}>
        <Circle cx={x + 7} cy={18} r={5} fill={dark} />
        <Circle cx={x + 7} cy={102} r={5} fill={dark} />
      </G>
    ))}
    <Rect x={18} y={27} width={84} height={66} rx={8} fill={shell} />
    <Rect x={27} y={36} width={66} height={28} rx={5} fill={glass} />
    <Path
      d="M36 42 V58 M45 47 L37 53 L45 58 M53 44 L57 58 L61 48 L65 58 L69 44 M77 42 V58 M77 52 Q85 46 85 53 V58"
      fill="none"
      stroke="#BFE6FF"
      strokeWidth={3}
      strokeLinejoin="round"
      strokeLinecap="round"
    />
    <Lamp x={30} y={76} width={7} color={lights.red} />
    <Rect x={62} y={76} width={30} height={6} rx={3} fill="#8896A8" />
  </>
);

/**
 * The grid lines follow the perspective: the upright ones spread from 49.5 and 70.5 to 44 and 76,
 * and the level ones end on the slanted sides. Change the outline and these ends have to move too.
 */
export const solar: Drawing = ({ cell, steel, dark }) => (
  <>
    <Ground width={88} y={104} />
    <Path d="M44 80 L38 102 M76 80 L82 102" stroke={dark} strokeWidth={6} strokeLinecap="round" />
    <Path d="M27 22 H93 L110 86 H10 Z" fill={steel} stroke="#DDE5EE" strokeWidth={4} strokeLinejoin="round" />
    <Path d="M29 25 H91 L106 83 H14 Z" fill={cell} />
    <Path d="M49.5 25 L44 83 M70.5 25 L76 83 M24 44 H96 M19 63 H101" stroke="#A9CFF5" strokeWidth={2.2} opacity={0.85} />
    <Path d="M29 25 H58 L30 83 H14 Z" fill="#FFFFFF" opacity={0.12} />
  </>
);

/**
 * Two rows of four switches; x and y together make the key, as either alone would repeat. The blue
 * lever is 4 wide on a 9 wide switch, hence the offset of 2.5.
 */
export const smartPanel: Drawing = ({ shell, steel, dark }) => (
  <>
    <Rect x={20} y={8} width={80} height={104} rx={9} fill={steel} />
    <Rect x={20} y={8} width={80} height={100} rx={9} fill={shell} />
    <Rect x={30} y={32} width={60} height={62} rx={5} fill={dark} />
    {[38, 66].map((y) =>
      [35, 49, 63, 77].map((x) => (
        <G key={`${x}-${y}`}>
          <Rect x={x} y={y} width={9} height={22} rx={2} fill="#D5DEE8" />
          <Rect x={x + 2.5} y={y + 4} width={4} height={8} rx={1.5} fill="#3F7FC4" />
        </G>
      )),
    )}
    <Lamp x={44} y={18} width={32} height={5} />
  </>
);

/**
 * It starts at y 84 behind the box and ends at y 66 behind the plug, so it must be drawn before
 * both.
 */
const Cable = () => <Path d="M60 84 V96 Q60 110 76 110 H86 Q102 110 102 94 V66" fill="none" stroke="#5D6A7C" strokeWidth={6} strokeLinecap="round" />;

/**
 * Grip, head and pins are centred on x 102, where the cable comes up. The fill is passed in
 * because each charger gives the plug its own material.
 */
const Plug = ({ fill }: { fill: string }) => (
  <>
    <Rect x={97} y={52} width={10} height={20} rx={4} fill="#5D6A7C" />
    <Rect x={91} y={34} width={22} height={24} rx={9} fill={fill} stroke="#94A2B4" strokeWidth={2} />
    <Circle cx={98} cy={46} r={2.5} fill="#94A2B4" />
    <Circle cx={106} cy={46} r={2.5} fill="#94A2B4" />
  </>
);

/**
 * Spans 42 to 64 across and 30 to 70 down, so its centre is 53, 50. Both boxes shift it by -3, -2
 * to reach their centre at 50, 48.
 */
const BOLT = 'M56 30 L42 53 H52 L49 70 L64 46 H54 Z';

/** Where the cable leaves a charger whose plug is in the car. */
const Outlet = () => <Rect x={74} y={66} width={20} height={18} rx={6} fill="#5D6A7C" />;

/**
 * Takes the materials as props, so a drawing spreads its whole paint into it.
 */
const UprightBox = ({ shell, steel, dark }: Paint) => (
  <>
    <Rect x={16} y={8} width={68} height={84} rx={16} fill={steel} />
    <Rect x={16} y={8} width={68} height={80} rx={16} fill={shell} />
    <Rect x={27} y={19} width={46} height={58} rx={10} fill={dark} />
    <Path d={BOLT} transform="translate(-3 -2)" fill={lights.green} />
  </>
);

/**
 * Fills the body with the dark material and the round face with glass; its edge at 88 is 4 further
 * right than that of the upright box.
 */
const RoundBox = ({ steel, dark, glass }: Paint) => (
  <>
    <Rect x={12} y={8} width={76} height={84} rx={30} fill={steel} />
    <Rect x={12} y={8} width={76} height={80} rx={30} fill={dark} />
    <Circle cx={50} cy={48} r={28} fill={glass} stroke={lights.blue} strokeWidth={4} />
    <Path d={BOLT} transform="translate(-3 -2)" fill="#EAF4FF" />
  </>
);

/** A wall box with an upright face. */
export const charger: Drawing = (paint) => (
  <>
    <Cable />
    <Plug fill={paint.dark} />
    <UprightBox {...paint} />
  </>
);
/**
 * The outlet runs from 74 to 94 and is drawn first; the box covers it up to 84, leaving 10 units
 * sticking out.
 */
export const pluggedCharger: Drawing = (paint) => (
  <>
    <Outlet />
    <UprightBox {...paint} />
  </>
);

/** A wall box with a round face. */
export const roundCharger: Drawing = (paint) => (
  <>
    <Cable />
    <Plug fill={paint.shell} />
    <RoundBox {...paint} />
  </>
);
/**
 * The box reaches 88 here, but its large corner curves away beside the outlet, so more than the
 * last 6 units can be seen.
 */
export const pluggedRoundCharger: Drawing = (paint) => (
  <>
    <Outlet />
    <RoundBox {...paint} />
  </>
);

/** Any device that has no picture of its own. */
export const anyDevice: Drawing = ({ shell, steel }) => (
  <>
    <Rect x={20} y={20} width={80} height={82} rx={20} fill={steel} />
    <Rect x={20} y={20} width={80} height={76} rx={20} fill={shell} />
    <Circle cx={60} cy={58} r={17} fill="none" stroke="#8796A9" strokeWidth={5} />
    <Lamp x={56.5} y={54.5} width={7} />
  </>
);
