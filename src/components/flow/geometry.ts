export type Point = { x: number; y: number };

/** A cubic Bézier curve. */
export type Curve = { p0: Point; c1: Point; c2: Point; p1: Point };

/** The corners of a line in units of its drawing. A curve stands for the piece between the two corners that it joins. */
export type FlowPath = { points: readonly Point[]; beziers?: readonly Curve[] };

/** A straight piece of a line, and how far along the line it begins and ends. */
export type Segment = { sx: number; sy: number; ex: number; ey: number; len: number; start: number; end: number };

export type FlowLine = { segments: readonly Segment[]; total: number };

const SAME = 0.001;
const isSame = (a: Point, b: Point) => Math.abs(a.x - b.x) <= SAME && Math.abs(a.y - b.y) <= SAME;
const move = ({ x, y }: Point, offset: Point): Point => ({ x: x + offset.x, y: y + offset.y });

function pointOnCurve({ p0, c1, c2, p1 }: Curve, t: number): Point {
  const rest = 1 - t;
  const [a, b, c, d] = [rest ** 3, 3 * rest ** 2 * t, 3 * rest * t ** 2, t ** 3];
  return { x: a * p0.x + b * c1.x + c * c2.x + d * p1.x, y: a * p0.y + b * c1.y + c * c2.y + d * p1.y };
}

/** The line as straight pieces, in the drawing's units. */
export function buildPathPoints(points: readonly Point[], curves: readonly Curve[] = [], samples = 8, offset: Point = { x: 0, y: 0 }): Point[] {
  return points.flatMap((point, index) => {
    const last = points[index - 1];
    const curve = last && curves.find(({ p0, p1 }) => isSame(p0, last) && isSame(p1, point));
    const drawn = curve ? Array.from({ length: samples }, (_, step) => pointOnCurve(curve, (step + 1) / samples)) : [point];
    return drawn.map((one) => move(one, offset));
  });
}

/** From the drawing's units to pixels of the box that shows it; "none" stretches it over the box, else it fits whole and centred. */
export function scalePoints(points: readonly Point[], width: number, height: number, viewBoxWidth: number, viewBoxHeight: number, mode?: string): Point[] {
  const stretch = { x: width / viewBoxWidth, y: height / viewBoxHeight };
  const fit = Math.min(stretch.x, stretch.y);
  const scale = mode === 'none' ? stretch : { x: fit, y: fit };
  const left = (width - viewBoxWidth * scale.x) / 2;
  const top = (height - viewBoxHeight * scale.y) / 2;
  return points.map(({ x, y }) => ({ x: left + x * scale.x, y: top + y * scale.y }));
}

export function buildSegments(points: readonly Point[]): FlowLine {
  const segments: Segment[] = [];
  let total = 0;
  points.forEach((to, index) => {
    const from = points[index - 1];
    const len = from ? Math.hypot(to.x - from.x, to.y - from.y) : 0;
    if (!from || len === 0) return;
    segments.push({ sx: from.x, sy: from.y, ex: to.x, ey: to.y, len, start: total, end: total + len });
    total += len;
  });
  return { segments, total };
}

const distance = (a: Point, b: Point) => Math.hypot(b.x - a.x, b.y - a.y);
const towards = (a: Point, b: Point, share: number): Point => ({ x: a.x + (b.x - a.x) * share, y: a.y + (b.y - a.y) * share });

/** A line whose corners are round; a corner without room stays sharp. */
export function roundPolyline(points: readonly Point[], limit = 7, steps = 5): Point[] {
  return points.flatMap((corner, index) => {
    const [before, after] = [points[index - 1], points[index + 1]];
    if (!before || !after) return [corner];
    const [back, ahead] = [distance(corner, before), distance(corner, after)];
    const radius = Math.min(limit, back / 2, ahead / 2);
    if (radius === 0) return [corner];
    const start = towards(corner, before, radius / back);
    const end = towards(corner, after, radius / ahead);
    const curve = Array.from({ length: steps }, (_, step) => {
      const share = (step + 1) / steps;
      return towards(towards(start, corner, share), towards(corner, end, share), share);
    });
    return [start, ...curve];
  });
}

export const toPathData = (points: readonly Point[]) => (points.length > 1 ? `M${points.map(({ x, y }) => `${x} ${y}`).join('L')}` : '');

/** The point so far along the line. */
export function pointAlong({ segments }: FlowLine, passed: number): Point {
  const piece = segments.find(({ end }) => passed <= end) ?? segments.at(-1);
  if (!piece) return { x: 0, y: 0 };
  const { sx, sy, ex, ey, len, start } = piece;
  return towards({ x: sx, y: sy }, { x: ex, y: ey }, Math.min(1, Math.max(0, (passed - start) / len)));
}

/** Where something is at a share of its lap, and how clearly it shows. */
export type Frame = Point & { at: number; opacity: number };

/** The way along a line; `fade` is the length at both ends in which one comes and goes softly. */
export function getFrames(line: FlowLine, fade = 0): Frame[] {
  const { segments, total } = line;
  const stops = new Set([0, ...segments.map(({ end }) => end), ...(fade ? [fade, total - fade] : [])]);
  return [...stops]
    .sort((a, b) => a - b)
    .map((passed) => ({ at: passed / total, ...pointAlong(line, passed), opacity: fade ? Math.min(1, passed / fade, (total - passed) / fade) : 1 }));
}

/** The same line with fewer pieces: corners that stand out by less than the tolerance are dropped. */
export function straighten(points: readonly Point[], tolerance: number): Point[] {
  const kept = points.slice(0, 1);
  let from = 0;
  for (let to = 2; to <= points.length; to += 1) {
    const end = points[to];
    if (end && points.slice(from + 1, to).every((point) => getOffset(point, points[from]!, end) <= tolerance)) continue;
    from = to - 1;
    if (points[from]) kept.push(points[from]!);
  }
  return kept;
}

/** How far a point lies off the straight line between two others. */
function getOffset(point: Point, a: Point, b: Point): number {
  const length = distance(a, b);
  return length === 0 ? distance(point, a) : Math.abs((b.x - a.x) * (a.y - point.y) - (a.x - point.x) * (b.y - a.y)) / length;
}

/** Among several flows the largest runs fastest; 0 where nothing flows. */
export function getDotSpeed(power: number, largest: number, slowest: number): number {
  if (!Number.isFinite(power) || power === 0 || !(largest > 0)) return 0;
  return Math.round((slowest + 1.05 * Math.min(1, Math.abs(power) / largest)) * 100) / 100;
}
