import type { Point } from './outlines';

const box = { left: 215.5, top: 573.5, right: 513.8, bottom: 653.8 };

const STEM = 13.5;
const ROUND_WIDTH = 75;
const STRAIGHT_WIDTH = 56;
const GAP = (box.right - box.left - 2 * ROUND_WIDTH - 2 * STRAIGHT_WIDTH) / 3;
const TAIL_ANGLE = (54 * Math.PI) / 180;
const TAIL_START = 15;
const MIDDLE = (box.top + box.bottom) / 2;

type Ellipse = { x: number; y: number; rx: number; ry: number };

/** Evenly spaced points along a line, without its end. */
const stroke = ([x, y]: Point, [toX, toY]: Point, steps = 8): Point[] =>
  Array.from({ length: steps }, (_, index) => [x + ((toX - x) * index) / steps, y + ((toY - y) * index) / steps]);

/** Evenly spaced points along an ellipse, with both ends. */
const curve = ({ x, y, rx, ry }: Ellipse, from: number, to: number, steps: number): Point[] =>
  Array.from({ length: steps + 1 }, (_, index) => {
    const angle = from + ((to - from) * index) / steps;
    return [x + rx * Math.cos(angle), y + ry * Math.sin(angle)];
  });

const ring = (ellipse: Ellipse) => curve(ellipse, 0, 2 * Math.PI, 32).slice(1);

function roundLetter(left: number) {
  const outer = { x: left + ROUND_WIDTH / 2, y: MIDDLE, rx: ROUND_WIDTH / 2, ry: (box.bottom - box.top) / 2 };
  return { outer, inner: { ...outer, rx: outer.rx - STEM, ry: outer.ry - STEM } };
}

function letterO(left: number): Point[][] {
  const { outer, inner } = roundLetter(left);
  // The counter runs the other way round, which leaves it open.
  return [ring(outer), ring(inner).reverse()];
}

/** An O whose tail grows out of the ring, down to the line that the letters stand on. */
function letterQ(left: number): Point[][] {
  const { outer, inner } = roundLetter(left);
  const half = STEM / 2;
  const [cosine, sine] = [Math.cos(TAIL_ANGLE), Math.sin(TAIL_ANGLE)];
  /** The point on one edge of the tail, which runs at a distance from its middle line. */
  const edge = (distance: number, reach: number): Point => [outer.x + cosine * reach - sine * distance, outer.y + sine * reach + cosine * distance];
  const foot = (distance: number) => edge(distance, (box.bottom - outer.y - cosine * distance) / sine);
  /** Where that edge crosses an ellipse. */
  const crossing = ({ rx, ry }: Ellipse, distance: number) => Math.atan2(cosine * ry, -sine * rx) - Math.acos(distance / Math.hypot(cosine * ry, sine * rx));
  const open = (ellipse: Ellipse) => curve(ellipse, crossing(ellipse, half), crossing(ellipse, -half) + 2 * Math.PI, 32);
  return [[...open(outer), foot(-half), foot(half)], [...open(inner), edge(-half, TAIL_START), edge(half, TAIL_START)].reverse()];
}

function letterU(left: number): Point[][] {
  const right = left + STRAIGHT_WIDTH;
  const radius = STRAIGHT_WIDTH / 2;
  const outer = { x: left + radius, y: box.bottom - radius, rx: radius, ry: radius };
  const inner = { ...outer, rx: radius - STEM, ry: radius - STEM };
  return [
    [
      [left, box.top],
      ...stroke([left + STEM, box.top], [left + STEM, outer.y]),
      ...curve(inner, Math.PI, 0, 14),
      ...stroke([right - STEM, outer.y], [right - STEM, box.top]).slice(1),
      [right - STEM, box.top],
      ...stroke([right, box.top], [right, outer.y]),
      ...curve(outer, 0, Math.PI, 18),
      ...stroke([left, outer.y], [left, box.top]).slice(1),
    ],
  ];
}

function letterN(left: number): Point[][] {
  const right = left + STRAIGHT_WIDTH;
  const { top, bottom } = box;
  const shoulder = 1.12 * STEM;
  const drop = 22;
  return [
    [
      [left, top],
      [left + shoulder, top],
      [right - STEM, bottom - drop],
      [right - STEM, top],
      [right, top],
      [right, bottom],
      [right - shoulder, bottom],
      [left + STEM, top + drop],
      [left + STEM, bottom],
      [left, bottom],
    ],
  ];
}

const afterQ = box.left + ROUND_WIDTH + GAP;
const afterU = afterQ + STRAIGHT_WIDTH + GAP;

/** The logo in design units. */
export const QuonLogoGeometry = {
  text: box,
  /** The outermost points of the shield. */
  shield: [
    [201.5, 274.5],
    [386.2, 221.5],
    [521.3, 274.8],
    [359, 532.2],
  ] as Point[],
  bolt: [
    [379.3, 271.2],
    [280.2, 379],
    [352.5, 380],
    [333.8, 448.5],
    [442.5, 333.8],
    [364.3, 333.2],
  ] as Point[],
  glyphs: { Q: letterQ(box.left), U: letterU(afterQ), O: letterO(afterU), N: letterN(box.right - STRAIGHT_WIDTH) },
};

/** The middle of the smallest box round the shield and the lettering. */
export const logoCenter = (() => {
  const xs = [...QuonLogoGeometry.shield.map(([x]) => x), box.left, box.right];
  const ys = [...QuonLogoGeometry.shield.map(([, y]) => y), box.top, box.bottom];
  return { x: (Math.min(...xs) + Math.max(...xs)) / 2, y: (Math.min(...ys) + Math.max(...ys)) / 2 };
})();
