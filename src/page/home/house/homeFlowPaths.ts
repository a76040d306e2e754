/*
 * Holds the shape of each flow line as plain data, drawn in a small space of its own. The code
 * that lays out the house picks a shape, takes its first and last points as anchors and stretches
 * the space over a box in the picture. Each curve runs between two neighbouring points of its
 * line, so moving such a point means moving the curve's end with it.
 */
import type { Curve, FlowPath, Point } from '@/components/flow/geometry';

const at = (x: number, y: number): Point => ({ x, y });
/**
 * Takes start, two control points and end, in that order. The type accepts fewer pairs, but
 * spreading a missing one would throw as soon as the module loads.
 */
const curve = (...[p0, c1, c2, p1]: [x: number, y: number][]): Curve => ({ p0: at(...p0!), c1: at(...c1!), c2: at(...c2!), p1: at(...p1!) });

type HomeFlowPath = FlowPath & {
  /** The space that the path is drawn in. */
  width: number;
  /**
   * With an offset, the size includes the margin on both sides: `boxInverter` is 22.5 by 24.5
   * inside and 28.5 by 30.5 in all. `getHouseLines` passes the inner sizes of `boxInverter` and
   * `boxCharge` as numbers, so they must change together.
   */
  height: number;
  /** Added to every point: some drawings leave a margin before the path's own 0. */
  offset?: { dx: number; dy: number };
};

/**
 * Must equal the margin that `fitDeviceLine` and `getLoadLine` reckon with, or lines miss their
 * devices. The point (20, 2.5) is drawn at (23, 5.5).
 */
const MARGIN = { dx: 3, dy: 3 };

/** The lines of the house, each from where its energy starts when it runs "forward". They follow the walls in the house's perspective. */
export const HOME_FLOW_PATHS = {
  distributionLoad: {
    width: 208,
    height: 63.500027,
    offset: MARGIN,
    points: [
      at(201.25, 16.25),
      at(201.25, 0.75),
      at(182.75, 6.25),
      at(179.625, 5.625),
      at(177.25, 7.75),
      at(167.75, 9.25),
      at(167.75, 28.75),
      at(91.75, 18.75),
      at(70.25, 24.25),
      at(0.75, 14.75),
      at(0.75, 56.75),
    ],
    beziers: [
      curve([182.75, 6.25], [181.543, 5.594], [180.502, 5.386], [179.625, 5.625]),
      curve([179.625, 5.625], [178.753, 5.863], [177.961, 6.571], [177.25, 7.75]),
    ],
  },
  chargingCable: {
    width: 16,
    height: 26,
    points: [at(2.5, 2.5), at(3.5, 10.5), at(3.45, 19.5), at(6.5, 23.5), at(8.5, 15.5), at(10.2, 12.82), at(13.5, 13)],
    beziers: [
      curve([3.45, 19.5], [3.9, 21.6], [5.2, 24], [6.5, 23.5]),
      curve([6.5, 23.5], [8.7, 23.7], [8.7, 18.2], [8.5, 15.5]),
      curve([8.5, 15.5], [8.7, 13.6], [9.5, 12.9], [10.2, 12.82]),
    ],
  },
  grid: { width: 16, height: 154, points: [at(8, 7), at(8, 147)] },
  pv: {
    width: 88.5,
    height: 80,
    points: [at(1, 1), at(80.5, 1.8), at(87.5, 9), at(87.5, 79)],
    beziers: [curve([1, 1], [28, 1.1], [57, 1.35], [80.5, 1.8]), curve([80.5, 1.8], [84.8, 1.88], [87.5, 5.2], [87.5, 9])],
  },
  battery: { width: 14, height: 32.5, points: [at(7, 7), at(7, 25.5)] },
  inverterDiesel: {
    width: 25,
    height: 42,
    points: [at(2.5, 2.5), at(2.5, 13.59), at(3.83, 14.91), at(21.17, 8.47), at(22.5, 9.41), at(22.5, 39.5)],
    beziers: [curve([2.5, 13.59], [2.5, 14.36], [3.26, 15.26], [3.83, 14.91]), curve([21.17, 8.47], [21.58, 8.33], [22.5, 8.63], [22.5, 9.41])],
  },
  boxInverter: {
    width: 28.5,
    height: 30.5,
    offset: MARGIN,
    points: [at(20, 2.5), at(20, 16.25), at(19.28, 17.21), at(3.78, 21.64), at(2.5, 20.67), at(2.5, 11)],
    beziers: [curve([20, 16.25], [20, 16.62], [19.7, 17.1], [19.28, 17.21]), curve([3.78, 21.64], [3.4, 21.72], [2.5, 21.1], [2.5, 20.67])],
  },
  boxCharge: {
    width: 44.5,
    height: 39,
    offset: MARGIN,
    points: [at(2.5, 2.5), at(2.5, 29.05), at(3.856, 29.983), at(12.756, 26.593), at(13.258, 26.538), at(26.3, 28.44), at(36, 24.5)],
    beziers: [curve([2.5, 29.05], [2.5, 29.76], [3.19, 30.24], [3.856, 29.983]), curve([12.756, 26.593], [12.92, 26.531], [13.086, 26.512], [13.258, 26.538])],
  },
  inverterLoad: {
    width: 178.5,
    height: 49,
    offset: MARGIN,
    points: [at(172, 13.5), at(167.4, 14.4), at(91.5, 4.6), at(70, 9.9), at(3.9, 1), at(0.5, 3.94), at(0.5, 42.5)],
    beziers: [curve([3.9, 1], [1.5, 0.7], [0.5, 1.9], [0.5, 3.94])],
  },
} satisfies Record<string, HomeFlowPath>;

export type { HomeFlowPath };
