import { drawSprite, type SplashCanvas2D } from '@/platform/canvas';
import { conical, discPath, fillDisc, isolated, linear, radial, strokeCircle } from './painting';
import { ballRibbons } from './ribbons';
import { forScale, paintSprite } from './sprites';
import { at } from './timeline';
import { clamp } from './track';

const CENTER_X = 360;
const REST_RADIUS = 228;
/** Side of the sprite in design units: the aura reaches 1.58 times as far as the ball. */
const SPRITE_WORLD = 2 * REST_RADIUS * 1.62;
/** From here on the ball's body no longer changes. */
const SPRITE_START = 0.98;

function ballAura(context: SplashCanvas2D, r: number) {
  fillDisc(
    context,
    1.58 * r,
    radial(context, 0, 0, 0.86 * r, 1.58 * r, [
      [0, 'rgba(60,145,220,0.32)'],
      [0.38, 'rgba(40,112,190,0.16)'],
      [1, 'rgba(10,40,80,0)'],
    ]),
  );
  fillDisc(
    context,
    1.13 * r,
    radial(context, 0, 0, 0.92 * r, 1.13 * r, [
      [0, 'rgba(120,205,255,0)'],
      [0.55, 'rgba(130,208,255,0.28)'],
      [1, 'rgba(80,160,230,0)'],
    ]),
  );
}

/** The sphere, lit from the upper left and from below. */
function ballBody(context: SplashCanvas2D, r: number) {
  fillDisc(
    context,
    r,
    conical(
      context,
      [-0.26 * r, -0.1 * r, 0.01 * r],
      [-0.1 * r, 0, 1.24 * r],
      [
        [0, '#2E6BA0'],
        [0.16, '#184C7A'],
        [0.34, '#0A2C4E'],
        [0.52, '#04182F'],
        [0.7, '#020D1A'],
        [0.86, '#01060D'],
        [1, '#000307'],
      ],
    ),
  );
  fillDisc(
    context,
    r,
    radial(context, -0.5 * r, -0.02 * r, 0, 0.8 * r, [
      [0, 'rgba(132,190,240,0.26)'],
      [0.6, 'rgba(110,170,225,0.10)'],
      [1, 'rgba(120,180,235,0)'],
    ]),
  );
  fillDisc(
    context,
    r,
    radial(context, 0.02 * r, 0.96 * r, 0.02 * r, 0.64 * r, [
      [0, 'rgba(96,176,235,0.34)'],
      [0.5, 'rgba(50,120,190,0.10)'],
      [1, 'rgba(30,80,140,0)'],
    ]),
  );
  isolated(context, () => {
    discPath(context, r);
    context.clip();
    context.fillStyle = radial(context, 0, -1.05 * r, 0, 0.75 * r, [
      [0, 'rgba(0,4,12,0.50)'],
      [1, 'rgba(0,4,12,0)'],
    ]);
    context.fillRect(-r, -r, 2 * r, 2 * r);
  });
}

/** Light gathered along the lower inside. */
function ballCaustic(context: SplashCanvas2D, r: number) {
  isolated(context, () => {
    discPath(context, 0.995 * r);
    context.clip();
    context.lineCap = 'round';
    context.strokeStyle = linear(context, -0.9 * r, 0, 0.9 * r, 0, [
      [0, 'rgba(150,205,240,0)'],
      [0.26, 'rgba(170,218,248,0.22)'],
      [0.52, 'rgba(205,235,255,0.30)'],
      [0.76, 'rgba(170,215,245,0.16)'],
      [1, 'rgba(140,195,235,0)'],
    ]);
    strokeCircle(context, 0.968 * r, { width: Math.max(3, 0.022 * r), from: 0.1, to: 0.9 });
  });
}

function ballSpecular(context: SplashCanvas2D, r: number) {
  isolated(context, () => {
    context.translate(0.44 * r, -0.12 * r);
    context.rotate(-0.3);
    context.scale(1, 1.45);
    fillDisc(
      context,
      0.34 * r,
      radial(context, 0, 0, 0, 0.34 * r, [
        [0, 'rgba(232,246,255,0.30)'],
        [0.45, 'rgba(205,234,255,0.13)'],
        [1, 'rgba(190,225,250,0)'],
      ]),
    );
  });
  isolated(context, () => {
    context.translate(-0.4 * r, -0.56 * r);
    context.rotate(-0.72);
    context.scale(1, 2);
    fillDisc(
      context,
      0.12 * r,
      radial(context, 0, 0, 0, 0.12 * r, [
        [0, 'rgba(255,255,255,0.38)'],
        [0.5, 'rgba(220,242,255,0.10)'],
        [1, 'rgba(200,230,255,0)'],
      ]),
    );
  });
}

/** Faint at the top, bright at the bottom. */
const rimGradient = (context: SplashCanvas2D, r: number) =>
  linear(context, 0, -1.05 * r, 0, 1.05 * r, [
    [0, 'rgba(140,195,235,0.06)'],
    [0.24, 'rgba(180,222,250,0.18)'],
    [0.52, 'rgba(215,242,255,0.38)'],
    [0.8, 'rgba(240,252,255,0.80)'],
    [1, 'rgba(200,236,250,0.55)'],
  ]);

const highlightGradient = (context: SplashCanvas2D, r: number) =>
  linear(context, -0.9 * r, -0.6 * r, 0.2 * r, 0.2 * r, [
    [0, 'rgba(255,255,255,0)'],
    [0.35, 'rgba(255,255,255,0.80)'],
    [0.75, 'rgba(255,255,255,0.22)'],
    [1, 'rgba(255,255,255,0)'],
  ]);

function ballRimGlow(context: SplashCanvas2D, r: number, thickness = 1) {
  isolated(context, () => {
    fillDisc(
      context,
      r,
      radial(context, 0, 0, 0.78 * r, r, [
        [0, 'rgba(90,170,230,0)'],
        [0.7, 'rgba(110,190,245,0.08)'],
        [0.92, 'rgba(150,215,250,0.20)'],
        [1, 'rgba(200,240,255,0.34)'],
      ]),
    );
    context.strokeStyle = rimGradient(context, r);
    strokeCircle(context, 0.972 * r, { alpha: 0.26 * thickness, width: Math.max(8, 0.06 * r) * thickness });
    context.strokeStyle = highlightGradient(context, r);
    strokeCircle(context, 0.985 * r, { alpha: 0.22, width: Math.max(7, 0.045 * r), from: 1.1, to: 1.68 });
  });
}

function ballRimLines(context: SplashCanvas2D, r: number, thickness = 1) {
  isolated(context, () => {
    context.strokeStyle = rimGradient(context, r);
    strokeCircle(context, 0.995 * r, { alpha: 0.88, width: Math.max(1.1, 0.0082 * r) * thickness });
    context.strokeStyle = highlightGradient(context, r);
    strokeCircle(context, 0.995 * r, { alpha: 0.85, width: Math.max(1.8, 0.012 * r), from: 1.05, to: 1.72 });
  });
}

function ballRim(context: SplashCanvas2D, r: number, thickness: number) {
  ballRimGlow(context, r, thickness);
  ballRimLines(context, r, thickness);
}

function ballHalo(context: SplashCanvas2D, r: number) {
  isolated(context, () => {
    context.globalCompositeOperation = 'lighter';
    context.globalAlpha = 0.45;
    fillDisc(
      context,
      1.11 * r,
      radial(context, 0, 0, 0.96 * r, 1.11 * r, [
        [0, 'rgba(90,175,235,0)'],
        [0.55, 'rgba(110,190,245,0.14)'],
        [1, 'rgba(70,150,215,0)'],
      ]),
    );
  });
}

/** The light that flares about the ball while it is born. */
function drawSparkShell(context: SplashCanvas2D, r: number, level: number) {
  isolated(context, () => {
    context.globalCompositeOperation = 'lighter';
    context.globalAlpha = 0.8 * level;
    fillDisc(
      context,
      1.06 * r,
      radial(context, 0, 0, 0.52 * r, 1.06 * r, [
        [0, 'rgba(90,200,255,0)'],
        [0.7, 'rgba(120,225,255,0.26)'],
        [0.93, 'rgba(225,255,255,0.72)'],
        [1, 'rgba(160,240,255,0)'],
      ]),
    );
    context.strokeStyle = '#EAFDFF';
    strokeCircle(context, 0.982 * r, { alpha: 0.95 * level, width: Math.max(2.2, 0.03 * r) });
    strokeCircle(context, 0.978 * r, { alpha: 0.42 * level, width: Math.max(10, 0.14 * r) });
    strokeCircle(context, 0.972 * r, { alpha: 0.22 * level, width: Math.max(18, 0.26 * r) });
  });
}

function paintBallStatic(context: SplashCanvas2D, r: number) {
  ballAura(context, r);
  ballBody(context, r);
  ballCaustic(context, r);
  ballRimGlow(context, r);
  ballSpecular(context, r);
  ballHalo(context, r);
}

const HALF = SPRITE_WORLD / 2;

const ballSprites = forScale((scale) =>
  paintSprite({ x: -HALF, y: -HALF, width: SPRITE_WORLD, height: SPRITE_WORLD }, scale, (context) => paintBallStatic(context, REST_RADIUS)),
);

const ballSprite = (spriteScale = 1.5) => ballSprites(clamp(spriteScale, 1, 2));

function drawFlash(context: SplashCanvas2D, r: number, y: number, time: number) {
  const level = clamp((0.62 - time) / 0.3) * clamp((time - 0.13) / 0.1);
  if (level <= 0.001) return;
  const radius = Math.max(1.9 * r, 26);
  isolated(context, () => {
    context.translate(CENTER_X, y);
    context.globalAlpha = level;
    fillDisc(
      context,
      radius,
      radial(context, 0, 0, 0, radius, [
        [0, 'rgba(255,255,255,1)'],
        [0.16, 'rgba(205,255,250,0.95)'],
        [0.44, 'rgba(95,235,222,0.42)'],
        [1, 'rgba(40,200,190,0)'],
      ]),
    );
  });
}

export function drawBall(context: SplashCanvas2D, time: number, spriteScale?: number) {
  const r = at('ballR', time);
  const fade = at('ballFade', time);
  if (r < 0.6 || fade <= 0.001) return;
  const y = at('ballY', time);
  const grow = at('ballGrow', time);
  const spark = at('spark', time);
  const drawSpark = () => spark > 0.001 && drawSparkShell(context, r, spark);

  drawFlash(context, r, y, time);
  isolated(context, () => {
    context.translate(CENTER_X, y);
    context.globalAlpha = fade;
    context.scale(grow, grow);
    if (time < SPRITE_START) {
      const opacity = clamp((r - 78) / 118);
      ballAura(context, r);
      drawSpark();
      fillDisc(
        context,
        r,
        radial(context, 0, 0, 0.55 * r, r, [
          [0, 'rgba(1,6,13,1)'],
          [0.8, 'rgba(1,6,13,1)'],
          [1, 'rgba(1,6,13,0)'],
        ]),
      );
      isolated(context, () => {
        context.globalAlpha = opacity;
        ballBody(context, r);
        ballCaustic(context, r);
        ballSpecular(context, r);
      });
      ballRim(context, r, 1 + 1.6 * (1 - opacity));
    } else {
      const size = (SPRITE_WORLD * r) / REST_RADIUS;
      drawSpark();
      drawSprite(context, ballSprite(spriteScale), -size / 2, -size / 2, size, size);
      ballRimLines(context, r);
    }
    ballRibbons(context, r, time, at('ribbonIn', time), fade);
    if (time < SPRITE_START) ballHalo(context, r);
  });
}
