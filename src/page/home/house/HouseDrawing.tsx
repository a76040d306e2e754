/*
 * Draws the house in SVG from points in space: u runs along the front, v goes back into the depth,
 * and the third number is the height. `face` and `front` turn such points into path data. Window
 * and panel shapes are worked out once, when the module loads; a render only picks the day or
 * night colours and hands them down as `look`. SVG has no depth of its own, so what stands nearer
 * must be drawn later, both between the parts and within them.
 */
import { memo, useId } from 'react';
import { Circle, Defs, Ellipse, G, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { face, front } from './perspective';

/**
 * Both sets need the same keys, since the parts read colours by name without knowing the time of
 * day. At night the glass turns yellow, which makes the windows look lit.
 */
const looks = {
  day: {
    front: '#E6ECF3',
    side: '#B7C4D3',
    wing: '#F1F5F9',
    wingSide: '#C3CEDB',
    roof: '#55657A',
    roofEdge: '#3F4D61',
    flatRoof: '#7C8BA0',
    glass: '#7FB6DE',
    shine: '#B9DCF3',
    frame: '#55677E',
    door: '#9A7552',
    step: '#9AA8B7',
    lawn: '#3C5A4C',
    drive: '#5A6672',
    tree: '#4C7A5F',
    treeShade: '#3B634D',
    trunk: '#6B5848',
    panel: '#1D4E8C',
    panelShine: '#2E6BB3',
    panelEdge: '#9CC6EE',
  },
  night: {
    front: '#424F62',
    side: '#2C3646',
    wing: '#4A586C',
    wingSide: '#323D4E',
    roof: '#232C39',
    roofEdge: '#19212B',
    flatRoof: '#303B4B',
    glass: '#FFD27A',
    shine: '#FFE6B0',
    frame: '#7A6540',
    door: '#5E4937',
    step: '#3C4757',
    lawn: '#1F2F2C',
    drive: '#2C353F',
    tree: '#25403A',
    treeShade: '#1C322E',
    trunk: '#3A322C',
    panel: '#14253E',
    panelShine: '#1B3253',
    panelEdge: '#45668F',
  },
};
/**
 * Taken from the day set: a colour missing from the night set then fails the type check where
 * `look` is passed on.
 */
type Look = typeof looks.day;

const WALL = 138;
const DEPTH = 50;
/**
 * The ridge runs over the middle of the depth, at v = 25, and lies 178 high.
 */
const RIDGE = WALL + 40;
/** How far the roof stands out, and how low it reaches there. */
const EAVE = 5;
/**
 * Carries the slope on past the wall: it rises 40 over 25, so 5 further out it has dropped by 8,
 * to 130. A changed wall, ridge or depth keeps the roof straight.
 */
const EAVE_HEIGHT = WALL - (EAVE * (RIDGE - WALL)) / (DEPTH / 2);

/**
 * The right edge meets the main house's left edge at -74. A front of -21 puts the wing 21 nearer
 * to the viewer than the main wall at v = 0.
 */
const WING = { left: -142, right: -74, front: -21, height: 126 };

/** A point of the roof's slope: 0 is the eave, 1 the ridge. */
const onRoof = (u: number, share: number) => [u, -EAVE + share * (DEPTH / 2 + EAVE), EAVE_HEIGHT + share * (RIDGE - EAVE_HEIGHT)] as const;

/** Drawn as one: a page of many small parts takes longer to appear. */
const panels = [0.07, 0.52].flatMap((low) => [0, 1, 2, 3, 4].map((column) => ({ left: -76 + column * 15.6, low, high: low + 0.41 })));
/**
 * Two rows of five panels, each 14.4 wide in steps of 15.6, which leaves gaps of 1.2. The rows
 * cover 0.07 to 0.48 and 0.52 to 0.93 of the slope.
 */
const PANELS = panels.map(({ left, low, high }) => face(onRoof(left, low), onRoof(left + 14.4, low), onRoof(left + 14.4, high), onRoof(left, high))).join('');
/**
 * A slanted strip on each panel, kept 0.02 inside its lower and upper edges so that the outline
 * stays visible.
 */
const PANEL_SHINE = panels
  .map(({ left, low, high }) => face(onRoof(left + 1, low + 0.02), onRoof(left + 5, low + 0.02), onRoof(left + 7, high - 0.02), onRoof(left + 2, high - 0.02)))
  .join('');

type Pane = { from: number; to: number; v: number; low: number; high: number };

/** The panes of a window, side by side. */
const toPanes = (from: number, to: number, v: number, low: number, high: number, count = 2): Pane[] =>
  Array.from({ length: count }, (_, index) => {
    // From -66 to -42 with two panes, each is 12 wide: -66 to -54 and -54 to -42. Neighbours share
    // an edge, so one stroke divides them.
    const width = (to - from) / count;
    return { from: from + index * width, to: from + (index + 1) * width, v, low, high };
  });

const MAIN_WINDOWS = [...toPanes(-66, -42, 0, 92, 122), ...toPanes(-32, -8, 0, 92, 122), ...toPanes(-34, -8, 0, 24, 62)];
/**
 * Measured from the wing's own edges, so the windows move along when `WING` changes.
 */
const WING_WINDOWS = [...toPanes(WING.left + 16, WING.right - 10, WING.front, 92, 116, 3), ...toPanes(WING.left + 22, WING.right - 10, WING.front, 14, 66)];

/**
 * All panes go into two paths, one for glass and one for shine, however many windows there are.
 */
function Windows({ panes, look }: { panes: readonly Pane[]; look: Look }) {
  const glass = panes.map(({ from, to, v, low, high }) => front(from, to, v, low, high));
  const shine = panes.map(({ from, to, v, low, high }) => {
    // Turns a share of the pane's width into u: 0.15 of a pane from -66 to -54 is -64.2.
    const at = (share: number) => from + (to - from) * share;
    return face([at(0.15), v, low + 2], [at(0.45), v, low + 2], [at(0.8), v, high - 2], [at(0.4), v, high - 2]);
  });
  return (
    <G>
      <Path d={glass.join('')} fill={look.glass} stroke={look.frame} strokeWidth={1.5} />
      <Path d={shine.join('')} fill={look.shine} opacity={0.45} />
    </G>
  );
}

function MainHouse({ look }: { look: Look }) {
  // The rear eave stands out as far as the front one: v runs from -5 to 55.
  const back = DEPTH + EAVE;
  return (
    <G>
      <Path d={front(-74, 0, 0, 0, WALL)} fill={look.front} />
      <Path d={face([0, 0, 0], [0, DEPTH, 0], [0, DEPTH, WALL], [0, DEPTH / 2, RIDGE], [0, 0, WALL])} fill={look.side} />
      <Path
        d={face(
          [EAVE, -EAVE, EAVE_HEIGHT],
          [EAVE, DEPTH / 2, RIDGE],
          [EAVE, back, EAVE_HEIGHT],
          [EAVE, back, EAVE_HEIGHT - 5],
          [EAVE, DEPTH / 2, RIDGE - 6],
          [EAVE, -EAVE, EAVE_HEIGHT - 5],
        )}
        fill={look.roofEdge}
      />
      <Path d={face(onRoof(-80, 0), onRoof(EAVE, 0), onRoof(EAVE, 1), onRoof(-80, 1))} fill={look.roof} />
      <Path d={front(-80, EAVE, -EAVE, EAVE_HEIGHT - 5, EAVE_HEIGHT)} fill={look.roofEdge} />
      <Path d={PANELS} fill={look.panel} stroke={look.panelEdge} strokeWidth={0.8} />
      <Path d={PANEL_SHINE} fill={look.panelShine} />
      <Windows panes={MAIN_WINDOWS} look={look} />
      <Path d={face([-68, 0, 0], [-42, 0, 0], [-42, -7, 0], [-68, -7, 0])} fill={look.step} />
      <Path d={front(-66, -44, 0, 0, 62)} fill={look.door} />
      <Path d={front(-62, -48, 0, 34, 56)} fill={look.glass} opacity={0.6} />
    </G>
  );
}

function Wing({ look }: { look: Look }) {
  // `front` is renamed because it would otherwise hide the imported function of that name, which
  // is called below.
  const { left, right, front: v, height } = WING;
  // The flat roof is a slab 5 thick, from 126 to 131, that stands out 4 at the front and at both
  // sides.
  const top = height + 5;
  return (
    <G>
      <Path d={face([right, 0, 0], [right, v, 0], [right, v, height], [right, 0, height])} fill={look.wingSide} />
      <Path d={front(left, right, v, 0, height)} fill={look.wing} />
      <Path d={face([left - 4, v - 4, top], [right + 4, v - 4, top], [right + 4, 3, top], [left - 4, 12, top])} fill={look.flatRoof} />
      <Path d={front(left - 4, right + 4, v - 4, height, top)} fill={look.roof} />
      <Path d={face([right + 4, v - 4, height], [right + 4, 3, height], [right + 4, 3, top], [right + 4, v - 4, top])} fill={look.roofEdge} />
      <Windows panes={WING_WINDOWS} look={look} />
    </G>
  );
}

/** Where the line to the home's loads ends. */
const Socket = ({ look }: { look: Look }) => (
  <G>
    <Rect x={56} y={262} width={9} height={10} rx={2} fill={look.front} stroke={look.frame} strokeWidth={0.8} />
    <Path d="M59 265.5v3M62 265.5v3" stroke={look.frame} strokeWidth={1.1} strokeLinecap="round" />
  </G>
);

/**
 * The origin is the foot of the trunk, so x and y say where the tree stands and `scale` grows it
 * from the ground up. The lighter crown sits 3 to the left, leaving the shade on the right.
 */
const Tree = ({ x, y, scale, look }: { x: number; y: number; scale: number; look: Look }) => (
  <G transform={`translate(${x} ${y}) scale(${scale})`}>
    <Path d="M-2 0h4v-22h-4Z" fill={look.trunk} />
    <Ellipse cx={0} cy={-41} rx={20} ry={25} fill={look.treeShade} />
    <Ellipse cx={-3} cy={-41.5} rx={15.5} ry={20.5} fill={look.tree} />
  </G>
);

const Sky = ({ isDaytime }: { isDaytime: boolean }) =>
  isDaytime ? (
    <G>
      <Circle cx={40} cy={66} r={20} fill="#FFD56B" opacity={0.16} />
      <Circle cx={40} cy={66} r={13} fill="#FFD56B" />
    </G>
  ) : (
    <Path d="M36 52a15 15 0 1 0 18 19a12.5 12.5 0 0 1 -18 -19Z" fill="#DCE6F7" />
  );

/** The house by day or by night, with its panels. */
export const HouseDrawing = memo(function HouseDrawing({ isDaytime }: { isDaytime: boolean }) {
  // Gradients are found by id; a fixed one could clash if two houses were on the same page.
  const lawn = useId();
  const look = isDaytime ? looks.day : looks.night;
  return (
    <G>
      <Defs>
        <RadialGradient id={lawn} cx="0.5" cy="0.5" r="0.5">
          <Stop offset="0.55" stopColor={look.lawn} />
          <Stop offset="1" stopColor={look.lawn} stopOpacity={0} />
        </RadialGradient>
      </Defs>
      <Sky isDaytime={isDaytime} />
      <Ellipse cx={188} cy={314} rx={190} ry={42} fill={`url(#${lawn})`} />
      <Tree x={286} y={298} scale={0.8} look={look} />
      <Tree x={46} y={300} scale={0.82} look={look} />
      <Path d="M272 303L300 292L375 300V320L300 329Z" fill={look.drive} />
      <MainHouse look={look} />
      <Wing look={look} />
      <Socket look={look} />
    </G>
  );
});
