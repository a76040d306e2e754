import type { Point } from '@/components/flow/geometry';
import type { HomeNode } from '../flow';

/** The picture's own units; everything in the house stands in them, so that lines meet their devices at every width. */
export const CANVAS = { width: 375, height: 425 };

export type Box = { x: number; y: number; width: number; height: number };

/** Where the ground floor's devices hang and stand. A plugged charger is smaller: its cable takes the room. */
export const DEVICES = {
  camera: { x: 52.5, y: 176.5, width: 11, height: 11 },
  heatPump: { x: 18.75, y: 280.5, width: 22.5, height: 26 },
  distributionBox: { x: 251.25, y: 224.5, width: 15, height: 20 },
  pcs: { x: 227, y: 234.5, width: 18.75, height: 22 },
  battery: { x: 225, y: 274.5, width: 26, height: 44 },
  dieselGenerator: { x: 252, y: 297, width: 26, height: 20 },
  chargePile: { x: 299, y: 260, width: 12, height: 20 },
} satisfies Record<HomeNode, Box>;

/** A point of a device: 0 is its left or top edge, 1 its right or bottom edge. */
export const devicePoint = (name: HomeNode, fx: number, fy: number): Point => {
  const { x, y, width, height } = DEVICES[name];
  return { x: x + width * fx, y: y + height * fy };
};

const REACH = 18;

/** Where a finger opens a device: around its picture, up to the middle between neighbours. */
export function getTouchAreas(names: readonly HomeNode[]): (Box & { name: HomeNode })[] {
  return names.map((name) => {
    const own = DEVICES[name];
    const reach = { left: REACH, right: REACH, top: REACH, bottom: REACH };
    for (const other of names.filter((one) => one !== name).map((one) => DEVICES[one])) {
      const gaps = {
        left: own.x - (other.x + other.width),
        right: other.x - (own.x + own.width),
        top: own.y - (other.y + other.height),
        bottom: other.y - (own.y + own.height),
      };
      const [side, gap] = (Object.entries(gaps) as [keyof typeof gaps, number][]).reduce((widest, next) => (next[1] > widest[1] ? next : widest));
      reach[side] = Math.min(reach[side], Math.max(0, gap / 2));
    }
    const { left, right, top, bottom } = reach;
    return { name, x: own.x - left, y: own.y - top, width: own.width + left + right, height: own.height + top + bottom };
  });
}

/** A place in the picture, on a screen where the picture is so many points wide. */
export function toStyle({ x, y, width, height }: Box, canvasWidth: number) {
  const scale = canvasWidth / CANVAS.width;
  return { position: 'absolute', left: x * scale, top: y * scale, width: width * scale, height: height * scale } as const;
}
