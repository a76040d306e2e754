export type PtzDirection = 'up' | 'right' | 'down' | 'left';

export const PAD_SIZE = 220;
/** The centre button. */
export const PAD_HUB = 90;

const directions: readonly PtzDirection[] = ['up', 'right', 'down', 'left'];
const CENTRE = PAD_SIZE / 2;
const HALF_SECTOR = 43;

/** The direction under a point of the pad. A finger that already steers may stray from the ring, and over the gaps between the sectors. */
export function directionAt(x: number, y: number, moving: boolean): PtzDirection | null {
  const [dx, dy] = [x - CENTRE, y - CENTRE];
  const radius = Math.hypot(dx, dy);
  const [inner, outer] = moving ? [35, 130] : [PAD_HUB / 2, CENTRE];
  if (!(radius >= inner && radius <= outer)) return null;
  const angle = ((Math.atan2(dx, -dy) * 180) / Math.PI + 360) % 360;
  const quarter = Math.floor(angle / 90 + 0.5);
  if (!moving && Math.abs(angle - 90 * quarter) > HALF_SECTOR) return null;
  return directions[quarter % 4]!;
}

/** A sector of a ring as a path; angles in degrees, clockwise from the top. */
export function createSectorPath(startAngle: number, endAngle: number, innerRadius: number, outerRadius: number, centerX: number, centerY: number): string {
  const at = (radius: number, angle: number) => {
    const turn = ((angle - 90) * Math.PI) / 180;
    return [centerX + radius * Math.cos(turn), centerY + radius * Math.sin(turn)];
  };
  const flag = endAngle - startAngle <= 180 ? '0' : '1';
  return [
    ['M', ...at(outerRadius, endAngle)],
    ['A', outerRadius, outerRadius, 0, flag, 0, ...at(outerRadius, startAngle)],
    ['L', ...at(innerRadius, startAngle)],
    ['A', innerRadius, innerRadius, 0, flag, 1, ...at(innerRadius, endAngle)],
    ['Z'],
  ]
    .flat()
    .join(' ');
}

type SectorPath = typeof createSectorPath;

export const drawSectors = (createPath: SectorPath) =>
  directions.map((direction, index) => ({
    direction,
    path: createPath(index * 90 - HALF_SECTOR, index * 90 + HALF_SECTOR, 40, CENTRE, CENTRE, CENTRE),
  }));
