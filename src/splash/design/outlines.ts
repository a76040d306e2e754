/*
 * Turns lists of points into closed canvas paths and reshapes such lists before they are drawn.
 * Plain point lists go straight to tracePath, which finds corners by angle; for chosen corners,
 * roundCorners first builds an Outline that traceShieldPath then follows. insetPoints keeps the
 * number and order of the points, so corner indices stay valid for its result. Neither tracing
 * function begins a path, so the caller does that and may gather several outlines in one.
 */
import type { SplashCanvas2D } from '@/platform/canvas';

export type Point = readonly [x: number, y: number];

/** A closed outline; a point with a control begins a rounded corner through it. */
export type Outline = { points: Point[]; controls: (Point | undefined)[] };

const CORNER_COSINE = Math.cos((52 * Math.PI) / 180);

/** Outlines close, so an index runs round them. */
const around = <T>(items: readonly T[], index: number) => items[(index + items.length) % items.length]!;

/**
 * Compares the directions of the two sides that meet at the point; a turn of more than 52 degrees
 * makes a corner. A side without length has no direction and counts as a corner, because 0 / 0
 * would give NaN and the comparison would then call the point smooth.
 */
function isCorner(points: readonly Point[], index: number) {
  const [x, y] = around(points, index);
  const [beforeX, beforeY] = around(points, index - 1);
  const [afterX, afterY] = around(points, index + 1);
  const incoming = [x - beforeX, y - beforeY] as const;
  const outgoing = [afterX - x, afterY - y] as const;
  const lengths = Math.hypot(...incoming) * Math.hypot(...outgoing);
  return lengths === 0 || (incoming[0] * outgoing[0] + incoming[1] * outgoing[1]) / lengths < CORNER_COSINE;
}

/** Curves from one point to the next, in the directions that their neighbours give. */
function curveBetween(context: SplashCanvas2D, before: Point, from: Point, to: Point, after: Point) {
  // This is a Catmull-Rom segment written as a Bézier curve: the tangent at a point runs parallel
  // to the line between its neighbours, so consecutive curves join without a kink.
  context.bezierCurveTo(
    from[0] + (to[0] - before[0]) / 6,
    from[1] + (to[1] - before[1]) / 6,
    to[0] - (after[0] - from[0]) / 6,
    to[1] - (after[1] - from[1]) / 6,
    to[0],
    to[1],
  );
}

/** Adds a closed outline through the points: smooth, but straight beside its corners. */
export function tracePath(context: SplashCanvas2D, points: readonly Point[]) {
  if (points.length < 2) return;
  // Fewer than four points are too few to smooth, so a triangle keeps its straight sides.
  const corners = points.map((_, index) => points.length < 4 || isCorner(points, index));
  context.moveTo(...points[0]!);
  for (const [index, point] of points.entries()) {
    const next = around(points, index + 1);
    // A corner at either end makes the whole side straight. The last side wraps round to the first
    // point, so the outline is back at its start before it is closed.
    if (corners[index] || around(corners, index + 1)) context.lineTo(...next);
    else curveBetween(context, around(points, index - 1), point, next, around(points, index + 2));
  }
  context.closePath();
}

function moveToward([x, y]: Point, [toX, toY]: Point, distance: number): Point {
  // Coinciding points divide by 1 instead of 0 and give the same point back. The distance is not
  // limited to the gap between the points.
  const share = distance / (Math.hypot(toX - x, toY - y) || 1);
  return [x + (toX - x) * share, y + (toY - y) * share];
}

export function roundCorners(points: readonly Point[], corners: readonly number[], radius: number, radiusByIndex: Record<number, number> = {}): Outline {
  const outline: Outline = { points: [], controls: [] };
  for (const [index, point] of points.entries()) {
    if (corners.includes(index)) {
      const distance = radiusByIndex[index] ?? radius;
      // The radius is the length cut from both sides, not that of a circle: with 4, the corner
      // [100, 0] between [0, 0] and [100, 100] becomes [96, 0] and [100, 4], with [100, 0] as the
      // control. Corner indices refer to the input, since the output grows by one point for each
      // corner.
      outline.points.push(moveToward(point, around(points, index - 1), distance), moveToward(point, around(points, index + 1), distance));
      outline.controls.push(point, undefined);
    } else {
      outline.points.push(point);
      outline.controls.push(undefined);
    }
  }
  return outline;
}

export function traceShieldPath(context: SplashCanvas2D, { points, controls }: Outline) {
  context.moveTo(...points[0]!);
  for (const [index, point] of points.entries()) {
    const next = around(points, index + 1);
    const control = controls[index];
    // Beside a rounded corner, its control stands in for the neighbouring point. The control lies
    // on the line of the side, so the curve leaves and meets the rounding along that side; the far
    // cut point would bend it.
    if (control) context.quadraticCurveTo(...control, ...next);
    else curveBetween(context, around(controls, index - 1) ?? around(points, index - 1), point, next, around(controls, index + 1) ?? around(points, index + 2));
  }
  context.closePath();
}

/** Moves a convex outline inward by a distance. */
export function insetPoints(points: readonly Point[], distance: number): Point[] {
  const center = [0, 1].map((axis) => points.reduce((sum, point) => sum + point[axis]!, 0) / points.length) as [number, number];
  const inwardNormal = ([x, y]: Point, [toX, toY]: Point): Point => {
    const length = Math.hypot(toX - x, toY - y) || 1;
    const normal = [(y - toY) / length, (toX - x) / length] as const;
    // The normal is flipped if it points away from the average of the points, so the outline may
    // run in either direction.
    const isOutward = normal[0] * (center[0] - x) + normal[1] * (center[1] - y) < 0;
    return isOutward ? [-normal[0], -normal[1]] : normal;
  };
  return points.map((point, index) => {
    const incoming = inwardNormal(around(points, index - 1), point);
    const outgoing = inwardNormal(point, around(points, index + 1));
    const sum: Point = [incoming[0] + outgoing[0], incoming[1] + outgoing[1]];
    // Opposite normals cancel out and leave no direction, so the point heads for the centre
    // instead.
    const direction: Point = Math.hypot(...sum) < 0.000001 ? [center[0] - point[0], center[1] - point[1]] : sum;
    const length = Math.hypot(...direction) || 1;
    const bisector: Point = [direction[0] / length, direction[1] / length];
    // Dividing by the cosine between bisector and normal moves the sides by the full distance. The
    // floor of 0.45 stops sharp corners from shooting inward: a distance of 20 moves a point by at
    // most about 44.4.
    const reach = distance / Math.max(0.45, bisector[0] * incoming[0] + bisector[1] * incoming[1]);
    return [point[0] + bisector[0] * reach, point[1] + bisector[1] * reach];
  });
}
