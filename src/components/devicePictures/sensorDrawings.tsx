/*
 * Draws sensors and alarms on the shared canvas. Two common bodies, a round and a square one, take
 * the paint as one prop, and the drawings add their marks on top. Sensors whose look depends on a
 * state or a unit are made by a function that takes it and returns the drawing. The smoke alarm is
 * an overlay without a body, to be laid over another picture.
 */
import { Circle, Ellipse, G, Path, Rect } from 'react-native-svg';
import { Ground, Lamp, lights, type Drawing, type Paint } from './DeviceSvg';

/**
 * Used for the slots and lines on the housings; it carries no state.
 */
const SLOT = '#8796A9';

/**
 * Two discs of equal radius, the steel one 4 lower, so that a crescent below gives the body its
 * thickness.
 */
const Puck = ({ paint }: { paint: Paint }) => (
  <>
    <Circle cx={60} cy={63} r={48} fill={paint.steel} />
    <Circle cx={60} cy={59} r={48} fill={paint.shell} />
  </>
);

/**
 * The steel ends at 108 and the shell at 102, which leaves a 6 unit edge at the bottom.
 */
const Box = ({ paint }: { paint: Paint }) => (
  <>
    <Rect x={16} y={16} width={88} height={92} rx={22} fill={paint.steel} />
    <Rect x={16} y={14} width={88} height={88} rx={22} fill={paint.shell} />
  </>
);

/**
 * A dash and a gap make 20.1, and the ring of radius 32 is about 201.1 round, so ten dashes close
 * it without a visible seam. A new radius needs new dash lengths.
 */
export const smokeDetector: Drawing = (paint) => (
  <>
    <Puck paint={paint} />
    <Circle cx={60} cy={59} r={32} fill="none" stroke={SLOT} strokeWidth={7} strokeDasharray="14.1 6" />
    <Circle cx={60} cy={59} r={17} fill={paint.shell} />
    <Lamp x={57} y={56} width={6} color={lights.green} />
  </>
);

/**
 * The middle line is broken between 50 and 70 to leave room for the lamp, whose glow reaches from
 * 54 to 66.
 */
export const squareSmokeDetector: Drawing = (paint) => (
  <>
    <Puck paint={paint} />
    <Circle cx={60} cy={59} r={34} fill="none" stroke="#A6B3C3" strokeWidth={2.5} />
    <Path d="M42 49 H78 M38 59 H50 M70 59 H82 M42 69 H78" stroke={SLOT} strokeWidth={5} strokeLinecap="round" />
    <Lamp x={57} y={56} width={6} color={lights.green} />
  </>
);

/** Lies over the right half of a detector: its centre is at 6, 48. */
export const smokeAlarm: Drawing = () => (
  <>
    <Lamp x={-1} y={41} width={14} color={lights.red} />
    <Path d="M71.1 17 A72 72 0 0 1 71.1 79" fill="none" stroke={lights.red} strokeWidth={9} strokeLinecap="round" />
    <Path d="M88.5 12 A90 90 0 0 1 88.5 84" fill="none" stroke={lights.red} strokeWidth={9} strokeLinecap="round" opacity={0.6} />
  </>
);

/**
 * In alarm the rays appear, the dome turns bright red and its highlight grows stronger. The dome
 * ends at 78 while the base starts at 74, so the base must come later to hide the dome's lower
 * edge.
 */
export const siren =
  (isAlarm: boolean): Drawing =>
  ({ shell, steel }) => (
    <>
      <Ground />
      {isAlarm && <Path d="M60 4 V14 M22 17 L30 25 M98 17 L90 25 M6 52 H17 M114 52 H103" stroke={lights.red} strokeWidth={7} strokeLinecap="round" />}
      <Path d="M32 78 V52 A28 28 0 0 1 88 52 V78 Z" fill={isAlarm ? '#FF4D4F' : '#A23A42'} />
      <Path d="M42 72 V53 A18 18 0 0 1 54 36" fill="none" stroke="#FFFFFF" strokeWidth={5} strokeLinecap="round" opacity={isAlarm ? 0.75 : 0.3} />
      <Rect x={20} y={76} width={80} height={32} rx={10} fill={steel} />
      <Rect x={20} y={74} width={80} height={29} rx={10} fill={shell} />
      <Path d="M44 88.5 H76" stroke={SLOT} strokeWidth={5} strokeLinecap="round" />
    </>
  );

/**
 * The tip is at 60, 28 and the round end is a half circle of radius 19 about 60, 64, so the lowest
 * point is 83.
 */
const DROP = 'M60 28 C70 42 79 52 79 64 A19 19 0 0 1 41 64 C41 52 50 42 60 28 Z';

/**
 * The puddle is drawn before the body, so the sensor seems to stand in it; it spans 2 to 118 and
 * shows on both sides of the body, which spans 12 to 108. The alarm also turns the drop red.
 */
export const waterSensor =
  (isAlarm: boolean): Drawing =>
  (paint) => (
    <>
      {isAlarm && <Ellipse cx={60} cy={101} rx={58} ry={15} fill="#2F8FE8" opacity={0.75} />}
      <Puck paint={paint} />
      <Path d={DROP} fill={isAlarm ? lights.red : '#3E93DE'} />
      <Path d="M50 65 A10 10 0 0 0 58 74" fill="none" stroke="#FFFFFF" strokeWidth={4} strokeLinecap="round" opacity={0.8} />
    </>
  );

/** The sensor and its magnet, which moves away with the door. */
export const contactSensor =
  (isOpen: boolean, rx: number): Drawing =>
  ({ shell, steel }) => (
    <>
      <Rect x={20} y={12} width={42} height={98} rx={rx} fill={steel} />
      <Rect x={20} y={10} width={42} height={95} rx={rx} fill={shell} />
      <Lamp x={37} y={26} width={8} color={isOpen ? lights.amber : lights.green} />
      <Path d="M33 88 H49" stroke={SLOT} strokeWidth={4} strokeLinecap="round" />
      <G transform={isOpen ? 'translate(14 2) rotate(14 80 60)' : undefined}>
        <Rect x={68} y={30} width={22} height={62} rx={rx * 0.7} fill={steel} />
        <Rect x={68} y={28} width={22} height={60} rx={rx * 0.7} fill={shell} />
      </G>
    </>
  );

/**
 * The lines on the lens end on its rim: from the centre 60, 46 the curves' ends lie about 24.8
 * away, against a radius of 25. Moving or resizing the lens means redrawing them.
 */
export const motionSensor: Drawing = ({ shell, steel, dark }) => (
  <>
    <Ground width={50} />
    <Rect x={50} y={86} width={20} height={22} rx={5} fill={dark} />
    <Rect x={24} y={10} width={72} height={86} rx={30} fill={steel} />
    <Rect x={24} y={8} width={72} height={84} rx={30} fill={shell} />
    <Circle cx={60} cy={46} r={25} fill="#FFFFFF" stroke="#AEBBCA" strokeWidth={3} />
    <Path d="M60 21 V71 M35 46 H85 M42 29 Q60 40 78 29 M42 63 Q60 52 78 63" fill="none" stroke="#C3CEDA" strokeWidth={2.5} />
    <Lamp x={56.5} y={78} width={7} />
  </>
);

/**
 * The lamp's centre is at 80, midway between the two lines at 74 and 86.
 */
export const gasAlarm: Drawing = (paint) => (
  <>
    <Box paint={paint} />
    <Rect x={28} y={26} width={64} height={34} rx={8} fill={paint.glass} />
    <Path d="M55 37 A8 8 0 1 0 55 49" fill="none" stroke="#BFE6FF" strokeWidth={4.5} strokeLinecap="round" />
    <Circle cx={71} cy={43} r={8} fill="none" stroke="#BFE6FF" strokeWidth={4.5} />
    <Path d="M32 74 H64 M32 86 H64" stroke={SLOT} strokeWidth={5} strokeLinecap="round" />
    <Lamp x={79} y={76} width={8} color={lights.green} />
  </>
);

/**
 * Three open strokes in one path start at x 34, 14 units apart, and curl at different lengths, the
 * first upwards and the others downwards.
 */
export const environmentalSensor: Drawing = (paint) => (
  <>
    <Box paint={paint} />
    <Path
      d="M34 45 H66 A9 9 0 1 0 57 36 M34 59 H82 A9 9 0 1 1 73 68 M34 73 H56 A8 8 0 1 1 48 81"
      fill="none"
      stroke="#3E93DE"
      strokeWidth={6}
      strokeLinecap="round"
    />
  </>
);

/**
 * Strokes for the letter to the right of the degree ring; both fill about 39 to 65 in height, so
 * they can be exchanged without moving the ring. The keys are also the units that climateSensor
 * accepts.
 */
const unitLetters = { celsius: 'M79 43 A12.5 12.5 0 1 0 79 61', fahrenheit: 'M77 39 H59 V65 M59 52 H73' };

/** Behind the dark digits of a live display. */
const LCD = '#B4C3B9';

/** The display shows the user's unit; on the device's own page it is left free for the live values. */
export const climateSensor =
  (unit?: keyof typeof unitLetters): Drawing =>
  (paint) => (
    <>
      <Box paint={paint} />
      <Rect x={24} y={22} width={72} height={72} rx={15} fill={unit ? paint.glass : LCD} />
      {unit && (
        <G fill="none" stroke="#DDF1FF" strokeWidth={6} strokeLinecap="round" strokeLinejoin="round">
          <Circle cx={44} cy={42} r={5} strokeWidth={4.5} />
          <Path d={unitLetters[unit]} />
          <Path d="M37 80 H83" stroke="#4DB4FF" />
        </G>
      )}
    </>
  );
