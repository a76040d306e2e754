import { drawBall } from './ball';
import { drawSprite, type SplashCanvas2D } from '@/platform/canvas';
import { drawText } from './lettering';
import { logoCenter } from './logoGeometry';
import { isolated, radial } from './painting';
import { drawShield } from './shield';
import { forScale, paintSprite } from './sprites';
import { at, design } from './timeline';
import { clamp } from './track';

type SpriteScales = {
  /** Pixels for each design unit of the ball. */
  spriteScale?: number;
  /** Pixels for each design unit of the shield and the lettering. */
  sharpScale?: number;
};

type RenderOptions = SpriteScales & {
  /** "parity" sizes the logo by the shorter side; the others fit the whole frame. */
  fit?: 'parity' | 'cover' | 'contain';
  background?: string;
  /** Pixels for each unit of the drawing area. */
  dpr?: number;
};

const FRAME = { x: 0, y: 0, ...design };

const ambientSprite = forScale((scale) =>
  paintSprite(FRAME, scale, (context) => {
    context.fillStyle = radial(context, 360, 414, 20, 520, [
      [0, 'rgba(30,95,150,0.12)'],
      [1, 'rgba(12,40,70,0)'],
    ]);
    context.fillRect(0, 0, design.width, design.height);
  }),
);

function paintBackground(context: SplashCanvas2D, background: string, width: number, height: number) {
  if (background === 'transparent') {
    context.clearRect(0, 0, width, height);
  } else {
    context.fillStyle = background;
    context.fillRect(0, 0, width, height);
  }
}

/** Draws the design at a time, in design units; without a background it draws over what is there. */
function renderDesign(context: SplashCanvas2D, time: number, { background, spriteScale, sharpScale }: SpriteScales & { background?: string | null } = {}) {
  isolated(context, () => {
    if (background !== null) paintBackground(context, background ?? '#000000', design.width, design.height);
    const glow = 0.6 * at('ambient', time);
    if (glow > 0.001) {
      isolated(context, () => {
        context.globalAlpha = glow;
        drawSprite(context, ambientSprite(1), 0, 0, design.width, design.height);
      });
    }
    drawBall(context, time, spriteScale);
    drawShield(context, time, sharpScale);
    drawText(context, time, sharpScale);
  });
}

/** Draws the design at a time into an area of the given size. */
export function renderTo(
  context: SplashCanvas2D,
  time: number,
  width: number,
  height: number,
  { fit = 'parity', background = '#000000', dpr = 1, ...scales }: RenderOptions = {},
) {
  context.globalCompositeOperation = 'source-over';
  context.globalAlpha = 1;
  paintBackground(context, background, width, height);

  const unit = Math.min(width, height) / design.width;
  const ratios = [width / design.width, height / design.height];
  const scale = fit === 'cover' ? Math.max(...ratios) : fit === 'contain' ? Math.min(...ratios) : 0.785 * unit;
  isolated(context, () => {
    if (fit === 'cover' || fit === 'contain') {
      context.translate((width - design.width * scale) / 2, (height - design.height * scale) / 2);
      context.scale(scale, scale);
    } else {
      context.translate(width / 2, height / 2 + 8 * unit);
      context.scale(scale, scale);
      context.translate(-logoCenter.x, -logoCenter.y);
    }
    renderDesign(context, time, {
      background: null,
      spriteScale: scales.spriteScale ?? clamp(scale * dpr, 1, 2),
      sharpScale: scales.sharpScale ?? clamp(scale * dpr, 1, 3),
    });
  });
}
