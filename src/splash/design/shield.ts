/*
 * Paints a shield with a bolt and draws it turned by an angle, with a visible thickness. The
 * outlines are built once at load: half the shape is mirrored, its corners are rounded, and an
 * inset copy becomes the inner face. Face and shadow are painted as flat sprites that drawShield
 * squeezes sideways by the cosine of the angle, while the thickness is filled directly from the
 * outline in shifted slices. The order is shadow, slices, face, since later layers cover earlier
 * ones.
 */
import { castShadow, drawSprite, type SplashCanvas2D } from '@/platform/canvas';
import { QuonLogoGeometry } from './logoGeometry';
import { insetPoints, roundCorners, traceShieldPath, tracePath, type Outline, type Point } from './outlines';
import { isolated, linear } from './painting';
import { forScale, paintSprite } from './sprites';
import { at } from './timeline';
import { clamp } from './track';

/**
 * The shield turns and scales about this point, and its x is also the line that the outline is
 * mirrored in.
 */
const PIVOT: Point = [361, 374];
const MIDDLE = PIVOT[0];
/**
 * Has to hold the shadow too: below the tip at 530, an offset of 14 and a blur of 44 reach 588,
 * just short of the region's end at 591.
 */
const REGION = { x: 141, y: 159, width: 440, height: 432 };
/** How far the shield reaches back, in slices. */
const DEPTH = 44;
const SLICES = 10;

/** From the top to the tip, to the right of the middle. */
const half: Point[] = [
  [96, 6],
  [125, 41],
  [160, 54],
  [142, 150],
  [116, 204],
  [84, 246],
  [32, 292],
  [0, 309],
];
/**
 * Runs from the top middle down the right side to the tip and back up the left. The tip is left
 * out of the mirrored half, or it would appear twice; that makes 16 points.
 */
const points: Point[] = [
  [MIDDLE, 219],
  ...half.map(([dx, dy]): Point => [MIDDLE + dx, 221 + dy]),
  ...half
    .slice(0, -1)
    .reverse()
    .map(([dx, dy]): Point => [MIDDLE - dx, 221 + dy]),
];
/**
 * Indices into points: 1 to 3 on the right mirror 15 to 13 on the left, and 8 is the tip. Adding
 * or removing a point in half shifts them.
 */
const corners = [1, 2, 3, 8, 13, 14, 15];
const outer = roundCorners(points, corners, 4, { 8: 1.4 });
const face = roundCorners(insetPoints(points, 20), corners, 3);

/** The outline as it looks when the shield is turned: narrower by a factor. */
function shieldPath(context: SplashCanvas2D, outline: Outline, xScale = 1) {
  // Controls are narrowed along with the points, so the rounded corners keep in line with the
  // sides. At a factor of 0.5, an x of 521 becomes 361 + 80 = 441.
  const narrow = ([x, y]: Point): Point => [MIDDLE + (x - MIDDLE) * xScale, y];
  context.beginPath();
  traceShieldPath(context, { points: outline.points.map(narrow), controls: outline.controls.map((control) => control && narrow(control)) });
}

function mappedPath(context: SplashCanvas2D, outline: readonly Point[], [cx, cy]: Point) {
  context.beginPath();
  // Shrinks the outline by 1.5 percent towards the given centre, so a point 100 units away ends up
  // at 98.5.
  tracePath(
    context,
    outline.map(([x, y]): Point => [cx + (x - cx) * 0.985, cy + (y - cy) * 0.985]),
  );
}

function paintShieldFace(context: SplashCanvas2D) {
  context.fillStyle = linear(context, MIDDLE, 222, MIDDLE, 530, [
    [0, '#087092'],
    [0.45, '#0A7B9D'],
    [1, '#075C78'],
  ]);
  shieldPath(context, outer);
  context.fill();

  context.fillStyle = linear(context, MIDDLE, 222, MIDDLE, 527, [
    [0, '#2D96BE'],
    [0.3, '#31A0CB'],
    [0.7, '#37A6D4'],
    [0.92, '#2FA0CE'],
    [1, '#0C91B8'],
  ]);
  shieldPath(context, face);
  context.fill();
  isolated(context, () => {
    // Clips to the face path that was just filled, which keeps the dark gradient off the rim.
    context.clip();
    context.fillStyle = linear(context, MIDDLE, 415, MIDDLE, 532, [
      [0, 'rgba(3,45,66,0)'],
      [1, 'rgba(3,45,66,0.45)'],
    ]);
    context.fillRect(150, 400, 430, 145);
  });
  context.strokeStyle = 'rgba(140,220,240,0.35)';
  context.lineWidth = 1.6;
  // The current path is still the face, because neither restoring the context nor fillRect changes
  // it. A new path begun in between would move this outline elsewhere.
  context.stroke();

  const boltPath = () => mappedPath(context, QuonLogoGeometry.bolt, PIVOT);
  castShadow(context, boltPath, { color: 'rgba(0,42,66,0.25)', blur: 7, offsetY: 3 });
  context.fillStyle = linear(context, MIDDLE, 272, MIDDLE, 448, [
    [0, '#FFFFFF'],
    [0.55, '#FBFDFF'],
    [1, '#EDF7FD'],
  ]);
  boltPath();
  context.fill();
}

function paintShieldShadow(context: SplashCanvas2D) {
  // The shadow's outline is 2 percent wider than the shield, so it shows a little at the sides.
  const path = () => shieldPath(context, outer, 1.02);
  castShadow(context, path, { color: 'rgba(0,6,18,0.70)', blur: 44, offsetX: 5, offsetY: 14 });
  context.fillStyle = 'rgba(2,10,24,0.92)';
  path();
  context.fill();
}

const shieldSprites = forScale((scale) => ({
  face: paintSprite(REGION, scale, paintShieldFace),
  shadow: paintSprite(REGION, scale, paintShieldShadow),
}));

/** The shield's looks, painted sharply enough for the scale it shows at. */
const bakeShield = (sharpScale = 2) => shieldSprites(Math.max(2, clamp(sharpScale, 1, 3)));

function scaleAbout(context: SplashCanvas2D, [x, y]: Point, scaleX: number, scaleY: number) {
  // Moves the point to the origin, scales, and moves it back, so the point itself stays where it
  // is.
  context.translate(x, y);
  context.scale(scaleX, scaleY);
  context.translate(-x, -y);
}

export function drawShield(context: SplashCanvas2D, time: number, sharpScale?: number) {
  const alpha = at('shieldAlpha', time);
  if (alpha <= 0.002) return;
  const angle = at('shieldAngle', time);
  const scale = at('shieldScale', time);
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)];
  // Scales below 2 are raised to 2 here, so a small shield still gets finely painted sprites.
  const sprites = bakeShield(sharpScale);
  isolated(context, () => {
    scaleAbout(context, PIVOT, scale, scale);
    context.globalAlpha = alpha;
    isolated(context, () => {
      scaleAbout(context, PIVOT, cosine, 1);
      drawSprite(context, sprites.shadow, REGION.x, REGION.y, REGION.width, REGION.height);
    });
    // Near the front view the farthest slice would move by less than 0.02 * 44 = 0.88 units, so
    // the slices are skipped.
    if (Math.abs(sine) > 0.02) {
      // Goes from the farthest slice to the nearest, so that nearer ones cover those behind. The
      // farthest has a light of 0.45 and the colour rgb(15,104,128); the nearest has 0.945 and
      // rgb(19,117,139).
      for (let slice = SLICES; slice >= 1; slice -= 1) {
        const distance = slice / SLICES;
        const light = 0.45 + 0.55 * (1 - distance);
        isolated(context, () => {
          // The shift grows with the sine as the outline narrows with the cosine: at 30 degrees
          // the farthest slice lies 22 units to the side.
          context.translate(sine * DEPTH * distance, 0);
          context.fillStyle = `rgb(${Math.round(11 + 8 * light)},${Math.round(92 + 26 * light)},${Math.round(118 + 22 * light)})`;
          shieldPath(context, outer, cosine);
          context.fill();
        });
      }
    }
    // Uses the same pivot and cosine as the slices, so the face lines up with the thickness behind
    // it.
    isolated(context, () => {
      scaleAbout(context, PIVOT, cosine, 1);
      drawSprite(context, sprites.face, REGION.x, REGION.y, REGION.width, REGION.height);
    });
  });
}
