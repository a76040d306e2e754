/*
 * Paints the letter outlines into a sprite and places that sprite on the canvas for a given time.
 * The painting covers REGION in design units and drawText draws the sprite back into the same
 * rectangle, so the two have to agree. Opacity, scale and vertical shift come from the timeline,
 * while the time itself decides between one copy and three.
 */
import { castShadow, drawSprite, type SplashCanvas2D } from '@/platform/canvas';
import { QuonLogoGeometry } from './logoGeometry';
import { tracePath } from './outlines';
import { isolated, linear } from './painting';
import { forScale, paintSprite } from './sprites';
import { at } from './timeline';
import { clamp } from './track';

const { text: box, glyphs } = QuonLogoGeometry;
/**
 * Leaves room for the shadow, whose blur of 16 and downward offset of 7 add up to 23.
 */
const MARGIN = 24;
const REGION = {
  x: box.left - MARGIN,
  y: box.top - MARGIN,
  width: box.right - box.left + 2 * MARGIN,
  height: box.bottom - box.top + 2 * MARGIN,
};
/**
 * The text scales about the middle of its lower edge, so its size changes from the line that the
 * letters stand on.
 */
const ANCHOR = { x: (box.left + box.right) / 2, y: box.bottom };

function glyphPath(context: SplashCanvas2D) {
  context.beginPath();
  // The outlines share one path, so the reversed inner rings of Q and O cut their counters out of
  // the fill.
  for (const outline of [glyphs.Q, glyphs.U, glyphs.O, glyphs.N].flat()) tracePath(context, outline);
}

/** Brushed silver over a soft dark shadow. */
function paintText(context: SplashCanvas2D) {
  castShadow(context, () => glyphPath(context), { color: 'rgba(0,0,0,0.55)', blur: 16, offsetY: 7 });
  glyphPath(context);
  context.fillStyle = 'rgba(28,32,38,0.55)';
  context.fill();
  context.fillStyle = linear(context, box.left, box.bottom, box.right, box.top, [
    [0, '#A6A7AA'],
    [0.28, '#C3C4C6'],
    [0.6, '#E1E2E3'],
    [1, '#F8F9FB'],
  ]);
  context.fill();
  context.strokeStyle = 'rgba(255,255,255,0.22)';
  context.lineWidth = 0.7;
  context.stroke();
}

const textSprites = forScale((scale) => paintSprite(REGION, scale, paintText));

const textSprite = (sharpScale = 2) => textSprites(clamp(sharpScale, 1, 3));

/** The lettering settles into place out of a threefold echo. */
export function drawText(context: SplashCanvas2D, time: number, sharpScale?: number) {
  const alpha = at('textIn', time);
  if (alpha <= 0.002) return;
  const scale = at('textScale', time);
  const shift = at('textShift', time);
  // The echo closes as time nears 3.04: at 2.92 the ratio is 0.5, which puts the outer copies 5
  // units above and below the middle one.
  const spread = clamp((3.04 - time) / 0.24);
  const sprite = textSprite(sharpScale);
  const copies =
    spread > 0.03
      ? [
          { offset: -10 * spread, strength: 0.32 },
          { offset: 0, strength: 0.62 },
          { offset: 10 * spread, strength: 0.32 },
        ]
      : [{ offset: 0, strength: 1 }];
  for (const { offset, strength } of copies) {
    isolated(context, () => {
      context.globalAlpha = alpha * strength;
      context.translate(ANCHOR.x, ANCHOR.y + shift + offset);
      context.scale(scale, scale);
      context.translate(-ANCHOR.x, -ANCHOR.y);
      drawSprite(context, sprite, REGION.x, REGION.y, REGION.width, REGION.height);
    });
  }
}
