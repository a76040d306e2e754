/** Where the house's near corner meets the ground. */
const CORNER = { x: 222, y: 319.5 };

/** u runs along the front to the right, v into the depth, h up. */
type Spot = readonly [u: number, v: number, h: number];

const project = ([u, v, h]: Spot) => `${(CORNER.x + u + v).toFixed(1)} ${(CORNER.y + 0.132 * u - 0.27 * v - h).toFixed(1)}`;

/** The outline of a flat part of the house. */
export const face = (...spots: Spot[]) => `M${spots.map(project).join('L')}Z`;

/** A part of a wall that faces the front, `v` deep in the picture. */
export const front = (from: number, to: number, v: number, low: number, high: number) => face([from, v, low], [to, v, low], [to, v, high], [from, v, high]);
