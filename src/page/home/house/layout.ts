import { roundPath, type Point } from '@/components/flow/flowPath';

/** The drawing's own units; everything in the house stands in them, so that lines meet their devices at every width. */
export const CANVAS = { width: 375, height: 425 };

type Box = { x: number; y: number; width: number; height: number };

export const boxes = {
  pcs: { x: 208, y: 230, width: 26, height: 32 },
  distributionBox: { x: 248, y: 232, width: 20, height: 28 },
  battery: { x: 203, y: 284, width: 36, height: 54 },
  chargePile: { x: 327, y: 274, width: 18, height: 64 },
  dieselGenerator: { x: 287, y: 310, width: 30, height: 28 },
  camera: { x: 34, y: 220, width: 18, height: 14 },
  heatPump: { x: 2, y: 306, width: 26, height: 32 },
} satisfies Record<string, Box>;

const left = ({ x, y, height }: Box, share = 0.5): Point => [x, y + height * share];
const right = ({ x, y, width, height }: Box, share = 0.5): Point => [x + width, y + height * share];
const top = ({ x, y, width }: Box, share = 0.5): Point => [x + width * share, y];
const bottom = ({ x, y, width, height }: Box, share = 0.5): Point => [x + width * share, y + height];

/** Below the house, where the load's card hangs. */
const FLOOR = 350;
const LOAD: Point = [72, 366];
const PANELS: Point = [176, 186];
const GRID_CARD_BOTTOM = 76;

const { pcs, distributionBox, battery, chargePile, dieselGenerator } = boxes;

function getGridEnd(hasBox: boolean): Point[] {
  const end = top(hasBox ? distributionBox : pcs, hasBox ? 0.5 : 0.75);
  return [[end[0], GRID_CARD_BOTTOM], end];
}

function getLoadLine(hasBox: boolean): Point[] {
  const start = hasBox ? bottom(distributionBox, 0.3) : right(pcs, 0.8);
  const turn: Point[] = hasBox ? [] : [[start[0] + 12, start[1]]];
  const down = (turn[0] ?? start)[0];
  return [start, ...turn, [down, FLOOR], [LOAD[0], FLOOR], LOAD];
}

/** The lines of a site with or without a distribution box, each from where its energy starts. */
export function getFlowPaths(hasBox: boolean) {
  const panelEnd = top(pcs, 0.35);
  const [chargeX, chargeY] = top(chargePile);
  return {
    pv: roundPath([PANELS, [panelEnd[0], PANELS[1]], panelEnd]),
    grid: roundPath(getGridEnd(hasBox)),
    battery: roundPath([bottom(pcs), top(battery, (pcs.x + pcs.width / 2 - battery.x) / battery.width)]),
    boxInverter: hasBox ? roundPath([left(distributionBox), right(pcs)]) : null,
    load: roundPath(getLoadLine(hasBox)),
    charger: hasBox ? roundPath([right(distributionBox), [chargeX, right(distributionBox)[1]], [chargeX, chargeY]]) : null,
    generator: hasBox
      ? roundPath([bottom(distributionBox, 0.8), [bottom(distributionBox, 0.8)[0], 294], [top(dieselGenerator)[0], 294], top(dieselGenerator)])
      : roundPath([right(pcs, 0.35), [top(dieselGenerator)[0], right(pcs, 0.35)[1]], top(dieselGenerator)]),
  };
}

export type FlowPaths = ReturnType<typeof getFlowPaths>;
