export type Point = readonly [x: number, y: number];

export type FlowPath = { d: string; length: number };

const distance = ([ax, ay]: Point, [bx, by]: Point) => Math.hypot(bx - ax, by - ay);
const towards = ([ax, ay]: Point, [bx, by]: Point, share: number): Point => [ax + (bx - ax) * share, ay + (by - ay) * share];
const write = ([x, y]: Point) => `${Number(x.toFixed(2))} ${Number(y.toFixed(2))}`;

const CORNER_SAMPLES = 12;

/** The length of the curve that rounds a corner. */
function measureCorner(from: Point, corner: Point, to: Point): number {
  let length = 0;
  let last = from;
  for (let index = 1; index <= CORNER_SAMPLES; index += 1) {
    const share = index / CORNER_SAMPLES;
    const next = towards(towards(from, corner, share), towards(corner, to, share), share);
    length += distance(last, next);
    last = next;
  }
  return length;
}

/** A line through the points with rounded corners, and how long it is: a light that runs along it needs both. */
export function roundPath(points: readonly Point[], radius = 8): FlowPath {
  const [start, ...rest] = points;
  if (!start || rest.length === 0) return { d: '', length: 0 };
  let d = `M${write(start)}`;
  let length = 0;
  let last = start;
  rest.forEach((point, index) => {
    const next = rest[index + 1];
    if (!next) {
      d += ` L${write(point)}`;
      length += distance(last, point);
      return;
    }
    const reach = Math.min(radius, distance(last, point) / 2, distance(point, next) / 2);
    const from = towards(point, last, reach / distance(point, last));
    const to = towards(point, next, reach / distance(point, next));
    d += ` L${write(from)} Q${write(point)} ${write(to)}`;
    length += distance(last, from) + measureCorner(from, point, to);
    last = to;
  });
  return { d, length };
}

/** The strokes of one light, from its faint tail to its bright head; all end at the head. */
export const CAPSULE_STROKES = [
  { share: 1, opacity: 0.15 },
  { share: 0.82, opacity: 0.2 },
  { share: 0.64, opacity: 0.27 },
  { share: 0.46, opacity: 0.5 },
  { share: 0.28, opacity: 1 },
];

/** Dash offsets at the start and the end of a pass: the light enters at one end and leaves beyond the other. */
export function getDashOffsets(pathLength: number, lightLength: number, strokeLength: number, isForward: boolean): [from: number, to: number] {
  const travel = pathLength + lightLength;
  return isForward ? [strokeLength, strokeLength - travel] : [-pathLength, travel - pathLength];
}
