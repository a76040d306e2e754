/*
 * Small canvas helpers for gradients, circles and temporary settings. The gradient builders take
 * their stops as a list and return a finished gradient for use as a style. The circle helpers draw
 * about the origin, so the caller moves the context to the centre first.
 */
import type { SplashCanvas2D } from '@/platform/canvas';

type Stop = readonly [position: number, color: string];

function withStops(gradient: CanvasGradient, stops: Stop[]) {
  for (const [position, color] of stops) gradient.addColorStop(position, color);
  return gradient;
}

export const linear = (context: SplashCanvas2D, x0: number, y0: number, x1: number, y1: number, stops: Stop[]) =>
  withStops(context.createLinearGradient(x0, y0, x1, y1), stops);

/** Rings of colour about one centre, between two radii. */
export const radial = (context: SplashCanvas2D, x: number, y: number, r0: number, r1: number, stops: Stop[]) =>
  withStops(context.createRadialGradient(x, y, r0, x, y, r1), stops);

export const conical = (
  context: SplashCanvas2D,
  [x0, y0, r0]: readonly [number, number, number],
  [x1, y1, r1]: readonly [number, number, number],
  stops: Stop[],
) => withStops(context.createRadialGradient(x0, y0, r0, x1, y1, r1), stops);

/**
 * The colour is a bare list such as '226,246,255', not a full CSS colour.
 */
export const rgba = (color: string, alpha: number) => `rgba(${color},${alpha})`;

export function discPath(context: SplashCanvas2D, radius: number) {
  context.beginPath();
  context.arc(0, 0, radius, 0, 2 * Math.PI);
}

export function fillDisc(context: SplashCanvas2D, radius: number, style: string | CanvasGradient) {
  context.fillStyle = style;
  discPath(context, radius);
  context.fill();
}

type Stroke = { alpha?: number; width: number; from?: number; to?: number };

/** Strokes a circle, or the part of it between two angles given in half turns. */
export function strokeCircle(context: SplashCanvas2D, radius: number, { alpha, width, from = 0, to = 2 }: Stroke) {
  // Without an alpha the current one stays in force. Alpha and line width remain set afterwards
  // unless the caller isolates the call.
  if (alpha !== undefined) context.globalAlpha = alpha;
  context.lineWidth = width;
  context.beginPath();
  context.arc(0, 0, radius, from * Math.PI, to * Math.PI);
  context.stroke();
}

/** Draws with settings that end with it. */
export function isolated(context: SplashCanvas2D, draw: () => void) {
  // Saving covers styles, transform, alpha and clip, but not the current path. A path built before
  // the call can therefore be clipped to inside it and stroked after it.
  context.save();
  draw();
  context.restore();
}
