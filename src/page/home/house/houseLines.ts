/*
 * Works out which energy lines a house shows and where each one lies. `getHouseLines` parses the
 * powers, anchors every line to the devices' places and gives it a box in canvas units, along with
 * direction, speed and stroke. `getTrack` later maps a line's path into that box. Lines without
 * power stay in the list, so a track can show while nothing runs on it.
 */
import { buildPathPoints, scalePoints, type Point } from '@/components/flow/geometry';
import { getFlowSpeed, getInverterOutput, parseFlowNumber, type FlowDirection, type HomeFlowData } from '../flow';
import { HOME_FLOW_PATHS, type HomeFlowPath } from './homeFlowPaths';
import { CANVAS, devicePoint, type Box } from './layout';

/** A line of the house: its place in the picture, and the light that runs on it while it carries power. */
export type HouseLine = {
  key: string;
  box: Box;
  path: HomeFlowPath;
  samples?: number;
  /** 0: nothing flows. */
  power: number;
  direction: FlowDirection;
  speedMs: number;
  /** The light's length as a share of the box's width. */
  widthRatio: number;
  /** In units of the path. */
  strokeWidth: number;
};

/**
 * `hasBox` decides the wiring: grid, loads and generator join at the box if there is one,
 * otherwise at the inverter.
 */
export type HousePresence = { hasBox: boolean; hasBattery: boolean; hasCharger: boolean; hasGenerator: boolean; isPlugged: boolean; isCharging: boolean };

const MARGIN = 3;

/** Stretches a drawing of w by h, with a margin, so that its points pA and pB lie on A and B. */
export function fitDeviceLine(A: Point | null, B: Point | null, pA: Point, pB: Point, w: number, h: number): { box: Box; strokeWidth: number } | null {
  if (!A || !B) return null;
  // pA and pB must differ in both x and y, or this divides by zero. The upright grid and battery
  // lines therefore get their boxes by hand.
  const sx = (B.x - A.x) / (pB.x - pA.x);
  const sy = (B.y - A.y) / (pB.y - pA.y);
  // Put as a negation so that NaN is refused too. A line may run left: from the box to the
  // inverter both differences in x are negative, and the scale comes out positive.
  if (!(sx > 0 && sy > 0)) return null;
  const box = { x: A.x - (pA.x + MARGIN) * sx, y: A.y - (pA.y + MARGIN) * sy, width: (w + 2 * MARGIN) * sx, height: (h + 2 * MARGIN) * sy };
  return { box, strokeWidth: (4 * Math.max(sx, sy)) / Math.min(sx, sy) };
}

/** Where the line to the home's loads ends, from the left. */
const LOAD_X = 0.16 * CANVAS.width;

function getLoadLine(hasBox: boolean): Pick<HouseLine, 'path' | 'box' | 'widthRatio' | 'strokeWidth'> {
  const start = hasBox ? devicePoint('distributionBox', 0.1, 0) : devicePoint('pcs', 0, 0.5);
  const path = hasBox ? HOME_FLOW_PATHS.distributionLoad : HOME_FLOW_PATHS.inverterLoad;
  const first = path.points[0]!;
  // One scale for both directions keeps the shape. Without a box it is (227 - 60) / 172, about
  // 0.97. The start is met exactly, and the end follows from the path's height.
  const scale = (start.x + (hasBox ? 2 : 0) - LOAD_X) / first.x;
  const box = { x: LOAD_X - MARGIN * scale, y: start.y - (first.y + MARGIN) * scale, width: path.width * scale, height: path.height * scale };
  // Dividing by the scale keeps the stroke 4 canvas units wide.
  return { path, box, widthRatio: (path.width - 6) / path.width, strokeWidth: 4 / scale };
}

/** The lines between the devices that a house has. `gridTop`: where the card of the grid ends. */
export function getHouseLines(data: HomeFlowData, presence: HousePresence, gridTop: number): HouseLine[] {
  const { hasBox, hasBattery, hasCharger, hasGenerator, isPlugged, isCharging } = presence;
  const { grid, pv, battery, inverterDiesel, boxInverter, boxCharge, chargingCable } = HOME_FLOW_PATHS;
  // The order of names must match the fields below; the cast hides a mix-up. Solar and other
  // supply share a line, which shows the greater of the two, not their sum.
  const [pvPower, gridPower, storagePower, loadPower, dieselPower, chargerPower] = [
    Math.max(parseFlowNumber(data.pvPowerKw), parseFlowNumber(data.otherSupplyKw)),
    ...[data.gridOutputKw, data.storagePowerKw, data.loadPowerKw, data.dieselPowerKw, data.chargingPilePowerKw].map(parseFlowNumber),
  ] as [number, number, number, number, number, number];
  const inverterPower = getInverterOutput(data);
  const inverterTop = devicePoint('pcs', 0.5, 0).y;
  const inverterBottom = devicePoint('pcs', 0.5, 1).y;
  const batteryTop = devicePoint('battery', 0.5, 0).y;
  const lines: HouseLine[] = [];
  // The default comes before the spread, so a line's own direction wins.
  const add = (line: Omit<HouseLine, 'direction'> & { direction?: FlowDirection }) => lines.push({ direction: 'forward', ...line });

  // The path covers 140 of its 154 units, from 7 to 147, so the box is made taller and starts
  // higher. With a box and `gridTop` 62 the line needs 163.5, the height becomes 179.85, and the
  // ends fall on 62 and 225.5. A card that reaches below the device gives 0 instead of a negative
  // height.
  const gridHeight = (Math.max(0, (hasBox ? devicePoint('distributionBox', 0.5, 0).y : inverterTop) + 1 - gridTop) * 154) / 140;
  add({
    key: 'grid',
    path: grid,
    box: { x: hasBox ? 258 : 235.5, y: gridTop - (gridHeight * 7) / 154, width: 6, height: gridHeight },
    power: gridPower,
    direction: data.gridDirection,
    speedMs: getFlowSpeed(gridPower, 3000, 4000, 20),
    widthRatio: 8,
    strokeWidth: 12,
  });

  // The path ends at 79 of 80, hence the factor; the line then stops 1 inside the top of the
  // inverter.
  const pvBox = { x: 159.4, y: 140.25, width: 75, height: ((inverterTop + 1 - 140.25) * 80) / 79 };
  add({
    key: 'pv',
    path: pv,
    box: pvBox,
    samples: 20,
    power: pvPower,
    speedMs: getFlowSpeed(pvPower, 1200, 4000, 10),
    widthRatio: 0.6,
    strokeWidth: 6 / Math.min(pvBox.width / pv.width, pvBox.height / pv.height),
  });

  if (hasBattery) {
    // The path uses 18.5 of 32.5 units. The line runs from 255.5 to 275.5, 1 inside each device.
    const height = ((batteryTop + 1 - (inverterBottom - 1)) * 32.5) / 18.5;
    add({
      key: 'battery',
      path: battery,
      box: { x: 224, y: inverterBottom - 1 - (height * 7) / 32.5, width: 16, height },
      power: storagePower,
      direction: data.storageDirection,
      speedMs: getFlowSpeed(storagePower, 1500, 3000, 10),
      widthRatio: 0.6,
      strokeWidth: 24 / 7 / Math.min(8 / 7, height / 32.5),
    });
  }

  const toInverter =
    hasBox && fitDeviceLine(devicePoint('distributionBox', 0.1, 1), devicePoint('pcs', 0.5, 1), boxInverter.points[0]!, boxInverter.points.at(-1)!, 22.5, 24.5);
  // Without a box this is `false`, and `null` if the points can't be fitted; both leave the line
  // out. The sign of the inverter's output becomes the direction: the path starts at the box, so a
  // negative output runs "forward", into the inverter.
  if (toInverter) {
    add({
      key: 'boxInverter',
      path: boxInverter,
      box: { ...toInverter.box, x: toInverter.box.x + 4 },
      power: Math.abs(inverterPower),
      direction: inverterPower < 0 ? 'forward' : 'reverse',
      speedMs: 2000,
      widthRatio: 0.43421052631578955,
      strokeWidth: toInverter.strokeWidth,
    });
  }

  if (hasGenerator) {
    const [from, to] = [devicePoint('distributionBox', 0.5, 1), devicePoint('dieselGenerator', 0.5, 0)];
    const box = hasBox
      ? { x: Math.min(from.x, to.x) - MARGIN, y: Math.min(from.y, to.y) - MARGIN, width: Math.abs(to.x - from.x) + 6, height: Math.abs(to.y - from.y) + 6 }
      : { x: 236.75, y: inverterBottom - 2.5, width: 22, height: ((to.y - inverterBottom + 3) * 42) / 37 };
    // With a box the line is straight and its space is as large as its box, so nothing is
    // stretched: the points are (3, 3) and (9.25, 55.5).
    const straight = { width: box.width, height: box.height, points: [from, to].map(({ x, y }) => ({ x: x - box.x, y: y - box.y })) };
    add({
      key: 'generator',
      path: hasBox ? straight : inverterDiesel,
      box,
      power: dieselPower,
      speedMs: 2000,
      widthRatio: hasBox ? 30 / box.width : 1,
      strokeWidth: hasBox ? 4 : 2,
    });
  }

  const toCharger =
    hasBox &&
    hasCharger &&
    fitDeviceLine(devicePoint('distributionBox', 0.9, 1), devicePoint('chargePile', 0, 0.5), boxCharge.points[0]!, boxCharge.points.at(-1)!, 38.5, 33);
  if (toCharger) {
    add({
      key: 'boxCharge',
      path: boxCharge,
      box: { ...toCharger.box, y: toCharger.box.y - 2 },
      power: chargerPower,
      speedMs: 2000,
      widthRatio: 0.7353932584269663,
      strokeWidth: toCharger.strokeWidth,
    });
  }

  add({ key: 'load', ...getLoadLine(hasBox), power: loadPower, speedMs: getFlowSpeed(loadPower, 4500, 6000, 10) });

  // The cable doesn't depend on a box. Its power is a mere switch: 1 while charging, 0 to leave it
  // plugged in without light.
  if (hasCharger && isPlugged) {
    add({
      key: 'chargingCable',
      path: chargingCable,
      box: { x: 300, y: 269.75, width: 11.25, height: 19.6 },
      power: isCharging ? 1 : 0,
      speedMs: 1800,
      widthRatio: 0.55,
      strokeWidth: 3,
    });
  }
  return lines;
}

/** The line in the picture's own units. */
export function getTrack({ box, path, samples }: HouseLine): Point[] {
  const { dx, dy } = path.offset ?? { dx: 0, dy: 0 };
  const drawn = buildPathPoints(path.points, path.beziers, samples, { x: dx, y: dy });
  // Width and height are scaled separately, as the boxes are; adding the box's corner then moves
  // the points into the picture.
  return scalePoints(drawn, box.width, box.height, path.width, path.height, 'none').map(({ x, y }) => ({ x: x + box.x, y: y + box.y }));
}
