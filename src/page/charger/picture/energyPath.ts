import type { Curve, Point } from '@/components/flow/geometry';

/** The cable's drawing, which is stretched over its place in the picture. */
export const CABLE = { width: 175.5, height: 146.1416015625 };

/** From the charger to the car. */
export const CHARGING_PILE_FLOW_POINTS: Point[] = [
  { x: 173, y: 2.5 },
  { x: 118.5, y: 125.57 },
  { x: 74.28, y: 142.07 },
  { x: 40, y: 142.5 },
  { x: 2.5, y: 70 },
];

const controls: [Point, Point][] = [
  [
    { x: 173, y: 61.33 },
    { x: 154.83, y: 102.35 },
  ],
  [
    { x: 105.39, y: 133.94 },
    { x: 90.47, y: 139.44 },
  ],
  [
    { x: 61.6, y: 144.11 },
    { x: 50.18, y: 144.25 },
  ],
  [
    { x: 18.67, y: 138.83 },
    { x: 6.17, y: 114.67 },
  ],
];

export const CHARGING_PILE_FLOW_BEZIERS: Curve[] = controls.map(([c1, c2], index) => ({
  p0: CHARGING_PILE_FLOW_POINTS[index]!,
  c1,
  c2,
  p1: CHARGING_PILE_FLOW_POINTS[index + 1]!,
}));

export const CABLE_PATH = CHARGING_PILE_FLOW_BEZIERS.reduce(
  (path, { c1, c2, p1 }) => `${path} C${c1.x} ${c1.y} ${c2.x} ${c2.y} ${p1.x} ${p1.y}`,
  `M${CHARGING_PILE_FLOW_POINTS[0]!.x} ${CHARGING_PILE_FLOW_POINTS[0]!.y}`,
);
