/*
 * Draws the pictures of energy sources and consumers. SupplyPicture looks an id up in two tables:
 * some ids borrow a picture from DevicePicture, the others have a drawing here that goes straight
 * onto the canvas. The house stands apart from these ids and has its own component.
 */
import { Path, Rect } from 'react-native-svg';
import { DevicePicture } from './DevicePicture';
import { DeviceSvg, Ground, Lamp, lights, type Drawing } from './DeviceSvg';

/** What gives energy, and what takes it. */
export type SupplyPictureName = 'home' | 'grid' | 'generator' | 'pv' | 'battery' | 'charger';

/**
 * Each window is 14 wide and its lamp 10, but the lamp's glow adds 3 on each side, so the light
 * spills one unit past the glass.
 */
const house: Drawing = ({ shell, steel, dark, glass, cell }) => (
  <>
    <Ground width={100} y={108} />
    <Rect x={82} y={22} width={10} height={24} fill={dark} />
    <Path d="M22 56 L60 24 L98 56 V106 H22 Z" fill={shell} />
    <Path d="M12 60 L60 16 L108 60 L101 67 L60 30 L19 67 Z" fill={steel} />
    <Path d="M66 32 L92 56 L86 56 L62 36 Z" fill={cell} />
    <Rect x={51} y={72} width={20} height={34} rx={2} fill={dark} />
    <Rect x={30} y={70} width={14} height={14} rx={2} fill={glass} />
    <Rect x={78} y={70} width={14} height={14} rx={2} fill={glass} />
    <Lamp x={32} y={72} width={10} color={lights.amber} />
    <Lamp x={80} y={72} width={10} color={lights.amber} />
  </>
);

/**
 * An arc that ends where it starts isn't drawn, so the two discs end 0.1 further right and are
 * then closed. Their tops at 70 and 75 with radii 15 and 10 give both the centre height 85.
 */
const appliances: Drawing = ({ shell, glass, steel, dark }) => (
  <>
    <Ground width={96} />
    <Rect x={16} y={14} width={42} height={94} rx={7} fill={shell} />
    <Rect x={16} y={48} width={42} height={3} fill={steel} />
    <Rect x={48} y={28} width={4} height={14} rx={2} fill={dark} />
    <Rect x={48} y={58} width={4} height={20} rx={2} fill={dark} />
    <Rect x={62} y={54} width={44} height={54} rx={6} fill={shell} />
    <Path d="M84 70 a15 15 0 1 0 0.1 0 Z" fill={steel} />
    <Path d="M84 75 a10 10 0 1 0 0.1 0 Z" fill={glass} />
    <Lamp x={68} y={60} width={6} height={4} color={lights.blue} />
    <Path d="M84 12 l-10 16 h8 l-3 12 l12 -17 h-8 l4 -11 Z" fill={lights.amber} />
  </>
);

/**
 * The lamps are centred on 24 and 96, just below the ends of the upper bar, hence x - 3 for a
 * width of 6.
 */
const pylon: Drawing = ({ shell, steel }) => (
  <>
    <Ground width={70} />
    <Path
      d="M52 34 L36 108 M68 34 L84 108 M52 34 L60 10 L68 34 M49 48 L74 64 M71 48 L46 64 M46 64 L79 84 M74 64 L41 84 M41 84 L84 106 M79 84 L36 106"
      stroke={shell}
      strokeWidth={4}
      strokeLinejoin="round"
      strokeLinecap="round"
      fill="none"
    />
    <Path d="M22 36 H98 M28 54 H92" stroke={steel} strokeWidth={6} strokeLinecap="round" />
    {[24, 96].map((x) => (
      <Lamp key={x} x={x - 3} y={40} width={6} height={8} color={lights.blue} />
    ))}
  </>
);

/**
 * The steel body is 8 units taller than the shell in front, which leaves a darker edge along the
 * bottom.
 */
const generator: Drawing = ({ shell, steel, dark }) => (
  <>
    <Ground width={92} />
    <Rect x={76} y={16} width={9} height={26} rx={3} fill={dark} />
    <Rect x={22} y={98} width={76} height={10} rx={3} fill={dark} />
    <Rect x={14} y={38} width={92} height={62} rx={9} fill={steel} />
    <Rect x={14} y={38} width={92} height={54} rx={9} fill={shell} />
    {[50, 60, 70].map((y) => (
      <Rect key={y} x={24} y={y} width={38} height={5} rx={2.5} fill={dark} />
    ))}
    <Lamp x={80} y={52} width={8} color={lights.amber} />
  </>
);

/**
 * A new SupplyPictureName needs an entry here or in devices: Partial lets a missing one pass the
 * type check, and the canvas would stay empty.
 */
const own = { home: appliances, grid: pylon, generator } satisfies Partial<Record<SupplyPictureName, Drawing>>;
const devices = { pv: 'solar', battery: 'storage', charger: 'device_factory_0012' } as const;

export function SupplyPicture({ id, size }: { id: SupplyPictureName; size: number }) {
  // The in test doesn't narrow the type of id, so both branches need a cast.
  return id in devices ? (
    <DevicePicture name={devices[id as keyof typeof devices]} size={size} />
  ) : (
    <DeviceSvg size={size}>{own[id as keyof typeof own]}</DeviceSvg>
  );
}

export const HousePicture = ({ size }: { size: number }) => <DeviceSvg size={size}>{house}</DeviceSvg>;
