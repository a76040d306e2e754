import { useImperativeHandle, useRef } from 'react';
import { PixelRatio } from 'react-native';
import type { Paint, PictureCanvasProps, Shadow, SplashCanvas2D, SplashSpriteCanvas } from './types';

// A browser's own canvas keeps up with the display even without a GPU, and there is nothing to load for it.

export type { SplashCanvas2D, SplashSpriteCanvas } from './types';

export type Picture = { width: number; height: number; paint: Paint };

type SpriteCanvas = SplashSpriteCanvas & { canvas: HTMLCanvasElement };

function contextOf(canvas: HTMLCanvasElement) {
  const context = canvas.getContext('2d');
  if (!context) throw new Error('[QuonSplash] 无法创建离屏 Surface');
  return context;
}

export function createSpriteCanvas(width: number, height: number): SplashSpriteCanvas {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.ceil(width));
  canvas.height = Math.max(1, Math.ceil(height));
  const context = contextOf(canvas);
  const sprite: SpriteCanvas = { canvas, width: canvas.width, height: canvas.height, getContext: () => context };
  return sprite;
}

export function drawSprite(context: SplashCanvas2D, sprite: SplashSpriteCanvas, x: number, y: number, width: number, height: number) {
  (context as CanvasRenderingContext2D).drawImage((sprite as SpriteCanvas).canvas, x, y, width, height);
}

const OUT_OF_SIGHT = 10_000;

/** Draws the shadow of a path alone: its shape falls outside the canvas. */
export function castShadow(context: SplashCanvas2D, tracePath: () => void, { color, blur, offsetX = 0, offsetY }: Shadow) {
  const browserContext = context as CanvasRenderingContext2D;
  const { a: scaleX, d: scaleY } = browserContext.getTransform();
  browserContext.save();
  browserContext.translate(-OUT_OF_SIGHT / scaleX, 0);
  browserContext.fillStyle = '#000000';
  browserContext.shadowColor = color;
  browserContext.shadowBlur = blur;
  browserContext.shadowOffsetX = OUT_OF_SIGHT + offsetX * scaleX;
  browserContext.shadowOffsetY = offsetY * scaleY;
  tracePath();
  browserContext.fill();
  browserContext.restore();
}

/** A browser draws a picture when it shows. */
export const recordPicture = (width: number, height: number, paint: Paint): Picture => ({ width, height, paint });

/** Shows pictures one after the other, as large as they are. */
export function PictureCanvas({ ref, initialPicture: { width, height } }: PictureCanvasProps<Picture>) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const ratio = Math.min(PixelRatio.get(), 3);
  useImperativeHandle(
    ref,
    () => ({
      show({ paint }) {
        if (!canvas.current) return;
        const context = contextOf(canvas.current);
        context.save();
        context.scale(ratio, ratio);
        paint(context);
        context.restore();
      },
    }),
    [ratio],
  );
  return <canvas ref={canvas} width={width * ratio} height={height * ratio} style={{ position: 'absolute', width, height }} />;
}
