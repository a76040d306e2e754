import { clamp } from '@/lib/clamp';

/** The shape of the liquid that rises in a scene's tile. All of it runs for every frame, on the thread that draws. */

type Point = { x: number; y: number };

export type WaveOptions = {
  /** Depth of the band in which the waves move. */
  waveHeight: number;
  amplitude: number;
  /** Waves across the width. */
  frequency: number;
  speed: number;
};

function mix(a: number, b: number, share: number): number {
  'worklet';
  return a + (b - a) * share;
}

function smoothStep(t: number): number {
  'worklet';
  const v = clamp(t, 0, 1);
  return v * v * (3 - 2 * v);
}

/** The same number from 0 to 1 for the same place, without any order to be seen. */
export function hash01(index: number, seed: number): number {
  'worklet';
  const mixed = Math.imul(index ^ Math.imul(seed, 374761393), 1274126177);
  return ((mixed ^ (mixed >>> 16)) >>> 0) / 4294967295;
}

function valueNoise1D(x: number, seed: number): number {
  'worklet';
  const index = Math.floor(x);
  return mix(hash01(index, seed), hash01(index + 1, seed), smoothStep(x - index));
}

export function fractalNoise1D(x: number, seed: number, octaves = 3): number {
  'worklet';
  let [sum, weights] = [0, 0];
  for (let octave = 0; octave < octaves; octave += 1) {
    const weight = 0.5 ** (octave + 1);
    sum += valueNoise1D(x * 2 ** octave, seed + 19 * octave) * weight;
    weights += weight;
  }
  return weights > 0 ? sum / weights : 0;
}

/** A smooth line through the points, closed along the bottom edge. */
export function buildSmoothWavePath(points: readonly Point[], width: number, height: number): string {
  'worklet';
  const write = (x: number, y: number) => `${Number(x.toFixed(3))} ${Number(y.toFixed(3))}`;
  const first = points[0];
  let path = `M${write(0, height)}`;
  if (first) path += `L${write(first.x, first.y)}`;
  for (let index = 0; index < points.length - 1; index += 1) {
    const [from, to] = [points[index]!, points[index + 1]!];
    const [before, after] = [points[index - 1] ?? from, points[index + 2] ?? to];
    path += `C${write(from.x + (to.x - before.x) / 6, from.y + (to.y - before.y) / 6)}`;
    path += ` ${write(to.x - (after.x - from.x) / 6, to.y - (after.y - from.y) / 6)} ${write(to.x, to.y)}`;
  }
  return `${path}L${write(width, height)}Z`;
}

/** The liquid at a fill from 0 to 1; the waves move on with the phase. */
export function buildWavePath(width: number, height: number, progress: number, phase: number, options: WaveOptions): string {
  'worklet';
  const { frequency, speed } = options;
  const w = Math.max(1, width);
  const h = Math.max(1, height);
  const fill = clamp(progress, 0, 1);
  const depth = Math.max(0, options.waveHeight);
  const amplitude = Math.max(2, options.amplitude) * (0.22 + 0.78 * fill);
  const level = h - h * fill - depth * (0.14 + 0.2 * fill);
  const flow = phase * speed * 4.4;
  const count = clamp(Math.round(w / 24), 6, 14);
  const points: Point[] = [];
  for (let index = 0; index <= count; index += 1) {
    const u = index / count;
    const coarse = fractalNoise1D(u * frequency + 0.12 * flow, 7, 3);
    const medium = fractalNoise1D(u * frequency * 1.7 + 0.23 * flow, 29, 3);
    const fine = fractalNoise1D(u * frequency * 3.2 + 0.37 * flow, 53, 2);
    const envelope = 0.6 + 0.4 * fractalNoise1D(u * 1.3 + 0.08 * flow, 97, 2);
    const shape = (0.58 * coarse + 0.29 * medium + 0.13 * fine - 0.5) * 2;
    points.push({ x: w * u, y: clamp(level + shape * amplitude * envelope, -0.45 * depth, h + 0.3 * depth) });
  }
  return buildSmoothWavePath(points, w, h);
}

type GradientStop = { offset: number; color: string; opacity: number };

export function resolveGradientStops(waveColor: string, gradient?: readonly string[]): GradientStop[] {
  const colors = gradient?.length ? gradient : [waveColor, 'rgba(77,163,255,0.88)', 'rgba(10,132,255,0.56)'];
  const last = colors.length - 1;
  return colors.map((color, index) => ({ color, offset: last ? index / last : 0, opacity: index === 0 ? 0.95 : index === last ? 0.72 : 0.86 }));
}

const SHORTEST_RISE = 240;
const SHORTEST_FLOW = 900;

/** Milliseconds to rise, and as many to drain; and those in which the waves pass once. */
export const getWaveTimes = (duration: number, holdDuration: number, speed: number) => ({
  rise: Math.max(SHORTEST_RISE, Math.round((duration - holdDuration) / 2)),
  flow: Math.max(SHORTEST_FLOW, Math.round(4200 / Math.max(0.2, speed))),
});
