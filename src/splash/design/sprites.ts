import { createSpriteCanvas, type SplashCanvas2D } from '@/platform/canvas';

type Region = { x: number; y: number; width: number; height: number };

/** Paints a part of the design, in design units, into a sprite of its own. */
export function paintSprite({ x, y, width, height }: Region, scale: number, paint: (context: SplashCanvas2D) => void) {
  const sprite = createSpriteCanvas(width * scale, height * scale);
  const context = sprite.getContext();
  context.scale(scale, scale);
  context.translate(-x, -y);
  paint(context);
  return sprite;
}

/** Keeps what was made for a scale until another scale is asked for. */
export function forScale<T>(make: (scale: number) => T) {
  let cached: { scale: number; made: T } | undefined;
  return (scale: number) => {
    if (cached?.scale !== scale) cached = { scale, made: make(scale) };
    return cached.made;
  };
}
