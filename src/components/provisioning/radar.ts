export const BEAM_DEGREES = 96;
const STAGGER_STEP_CAP_DEG = 11;
const CENTRE = 115;

export type ScanTarget = { cx: number; cy: number; polarDeg: number; coreR: number; maxOpacity: number };

/** A point of the scope; angles run clockwise from straight up. */
export function polarPoint(degrees: number, distance: number) {
  const angle = ((degrees - 90) * Math.PI) / 180;
  return { x: CENTRE + distance * Math.cos(angle), y: CENTRE + distance * Math.sin(angle) };
}

/** Blips that stand for nothing but the search itself; the first one has the smallest angle. */
export const randomScanTargets = (count = 12, random = Math.random): ScanTarget[] =>
  Array.from({ length: count }, () => {
    const polarDeg = 360 * random();
    const { x, y } = polarPoint(polarDeg, 28 + 55 * random());
    return { cx: x, cy: y, polarDeg, coreR: 1.75 + 1.35 * random(), maxOpacity: 0.55 + 0.38 * random() };
  }).sort((one, other) => one.polarDeg - other.polarDeg);

/** How brightly a blip shines at a progress of the sweep (0 to 1): it lights up behind the beam's edge, one after the other. */
export function beamHitOpacity(progress: number, polarDeg: number, maxOpacity: number, place: number, count: number): number {
  'worklet';
  const behind = (((progress * 360 - polarDeg) % 360) + 360) % 360;
  if (behind > BEAM_DEGREES) return 0;
  const base = Math.min(1, (2.05 * behind) / BEAM_DEGREES) ** 0.42 * maxOpacity;
  const step = Math.min(STAGGER_STEP_CAP_DEG, BEAM_DEGREES / Math.max(8, 0.75 * Math.max(1, count)));
  const soft = Math.min(14, step + 4);
  const gate = (behind - place * step + soft) / soft;
  return base * Math.min(1, Math.max(0, gate));
}
