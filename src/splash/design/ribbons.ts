/*
 * Draws translucent ribbons inside a ball centred on the origin. ballRibbons sets the clip and the
 * rotation, bandGeometry samples a curve with its normals and widths, and drawSilk paints a soft
 * body from those samples and, where wanted, two bright lines. The samples are shared by body and
 * lines, so they stay aligned. Brightness travels down as a strength that is multiplied into the
 * colour stops.
 */
import type { SplashCanvas2D } from '@/platform/canvas';
import { discPath, isolated, linear, rgba } from './painting';
import { at } from './timeline';

/**
 * Has to be even, because drawSilk takes the sample at SAMPLES / 2 as the middle.
 */
const SAMPLES = 36;
const PALE = '226,246,255';
const WHITE = '255,255,255';

type Vector = { x: number; y: number };
type Sample = Vector & { nx: number; ny: number; width: number };
type Band = { samples: Sample[]; p0: Vector; p1: Vector };

const onCircle = (radius: number, angle: number): Vector => ({ x: radius * Math.cos(angle), y: radius * Math.sin(angle) });

/** A ribbon that bows away from the ball's centre and tapers to nothing at both ends. */
function bandGeometry(r: number, from: number, to: number, bulge: number, width: number): Band {
  // The ends lie outside the ball, at 1.08 of its radius, so the clip in ballRibbons hides the
  // tapered tips.
  const p0 = onCircle(1.08 * r, from);
  const p1 = onCircle(1.08 * r, to);
  const mid = { x: (p0.x + p1.x) / 2, y: (p0.y + p1.y) / 2 };
  const chord = { x: p1.x - p0.x, y: p1.y - p0.y };
  const length = Math.hypot(chord.x, chord.y) || 1;
  // The sign tells whether the chord's normal points away from the centre or towards it, and flips
  // the bow if needed so that the ribbon bends outward.
  const side = -chord.y * mid.x + chord.x * mid.y < 0 ? -1 : 1;
  // A quadratic curve reaches half way to its control, hence the factor of 2. With a bulge of 0.2
  // and a radius of 100 the control lies 40 from the chord and the curve's middle 20. The normal
  // is as long as the chord, so dividing by the length cancels that out.
  const bow = (side * 2 * bulge * r) / length;
  const control = { x: mid.x - chord.y * bow, y: mid.y + chord.x * bow };
  const samples = Array.from({ length: SAMPLES + 1 }, (_, index) => {
    const u = index / SAMPLES;
    const v = 1 - u;
    // The derivative of the curve gives its direction; turned by a quarter and divided by its
    // length, it becomes the unit normal that the width is measured along.
    const dx = 2 * v * (control.x - p0.x) + 2 * u * (p1.x - control.x);
    const dy = 2 * v * (control.y - p0.y) + 2 * u * (p1.y - control.y);
    const speed = Math.hypot(dx, dy) || 1;
    return {
      x: v * v * p0.x + 2 * v * u * control.x + u * u * p1.x,
      y: v * v * p0.y + 2 * v * u * control.y + u * u * p1.y,
      nx: -dy / speed,
      ny: dx / speed,
      // The sine of a half turn comes out a hair below zero, which has no root.
      width: width * Math.max(0, Math.sin(Math.PI * u)) ** 0.4,
    };
  });
  return { samples, p0, p1 };
}

/** Goes along the ribbon, a share of its width to one side. */
function alongBand(context: SplashCanvas2D, samples: Sample[], share: number, isStart: boolean) {
  for (const [index, { x, y, nx, ny, width }] of samples.entries()) {
    const [px, py] = [x + nx * width * share, y + ny * width * share];
    // The second side of a polygon continues the path with a line; a new move would split the
    // outline in two.
    if (isStart && index === 0) context.moveTo(px, py);
    else context.lineTo(px, py);
  }
}

function bandPolygon(context: SplashCanvas2D, { samples }: Band) {
  context.beginPath();
  // Goes out along one edge and back along the other, half the width to either side, which closes
  // the ribbon into one shape.
  alongBand(context, samples, 0.5, true);
  alongBand(context, [...samples].reverse(), -0.5, false);
  context.closePath();
}

function bandLine(context: SplashCanvas2D, { samples }: Band, share: number) {
  context.beginPath();
  alongBand(context, samples, share, true);
}

type Silk = { alpha: number; edge: number };

function drawSilk(context: SplashCanvas2D, r: number, band: Band, strength: number, { alpha, edge }: Silk) {
  if (strength <= 0.002) return;
  const { p0, p1, samples } = band;
  const middle = samples[SAMPLES / 2]!;
  // The gradient spans 0.55 of the width to either side, a little beyond the edges at 0.5, and
  // runs across the ribbon at its middle. One direction serves the whole length, even where the
  // ribbon bends away from it.
  const across = 0.55 * Math.max(1, middle.width);
  const body = strength * alpha;
  isolated(context, () => {
    context.fillStyle = linear(
      context,
      middle.x + middle.nx * across,
      middle.y + middle.ny * across,
      middle.x - middle.nx * across,
      middle.y - middle.ny * across,
      [
        [0, 'rgba(232,249,255,0)'],
        [0.22, rgba(PALE, 0.62 * body)],
        [0.5, rgba('196,230,255', 0.26 * body)],
        [0.78, rgba('150,200,240', 0.07 * body)],
        [1, 'rgba(130,185,235,0)'],
      ],
    );
    bandPolygon(context, band);
    context.fill();
  });
  if (edge === 0) return;

  const light = strength * edge;
  isolated(context, () => {
    context.lineCap = 'round';
    const width = Math.max(1.8, 0.011 * r);
    context.strokeStyle = linear(context, p0.x, p0.y, p1.x, p1.y, [
      [0, 'rgba(255,255,255,0)'],
      [0.14, rgba(PALE, 0.5 * light)],
      [0.44, rgba(WHITE, 0.92 * light)],
      [0.74, rgba(PALE, 0.45 * light)],
      [1, 'rgba(255,255,255,0)'],
    ]);
    // A share of 0.5 puts this line exactly on the edge of the body, on the side where its
    // gradient is brightest.
    bandLine(context, band, 0.5);
    context.lineWidth = width;
    context.stroke();
    // The same path is stroked again, five times as wide and faint, as a glow: a radius of 200
    // gives a line of 2.2 and a glow of 11. These alphas replace the current one, so a fade has to
    // come in through the strength.
    context.globalAlpha = 0.22;
    context.lineWidth = 5 * width;
    context.stroke();
    context.globalAlpha = 1;
    context.strokeStyle = linear(context, p0.x, p0.y, p1.x, p1.y, [
      [0, 'rgba(255,255,255,0)'],
      [0.24, rgba(PALE, 0.35 * light)],
      [0.52, rgba(WHITE, 0.62 * light)],
      [0.82, rgba(PALE, 0.28 * light)],
      [1, 'rgba(255,255,255,0)'],
    ]);
    // The second line lies inside the body, towards the opposite edge. It needs the alpha back at
    // 1, or it would be as faint as the glow.
    bandLine(context, band, -0.34);
    context.lineWidth = Math.max(1.1, 0.0062 * r);
    context.stroke();
  });
}

/** Three silk ribbons that turn slowly inside the ball. */
export function ballRibbons(context: SplashCanvas2D, r: number, time: number, ribbonLevel: number, fade = 1) {
  const level = ribbonLevel * fade;
  if (level <= 0.002) return;
  // Both ends of a ribbon get the same small angle, so it rocks without changing shape. The
  // differing speeds, 0.5 and 0.42, keep the first two ribbons from moving in step.
  const w1 = 0.1 * Math.sin(0.5 * time);
  const w2 = 0.08 * Math.cos(0.42 * time);
  isolated(context, () => {
    // The clip lasts until the isolated block ends and so holds for the three ribbons. A disc
    // looks the same at any angle, so the rotation after it does not matter to the clip.
    discPath(context, 0.997 * r);
    context.clip();
    context.rotate(at('swirl', time));
    drawSilk(context, r, bandGeometry(r, 2.52 + w1, 0.66 + w1, 0.2, 0.64 * r), 0.95 * level, { alpha: 1, edge: 1 });
    drawSilk(context, r, bandGeometry(r, 3.44 + w2, 5.6 + w2, 0.16, 0.42 * r), 0.72 * level, { alpha: 0.9, edge: 0.85 });
    drawSilk(context, r, bandGeometry(r, 2.1, 1, 0.28, 0.36 * r), 0.45 * level, { alpha: 0.7, edge: 0 });
  });
}
