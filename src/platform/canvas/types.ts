import type { Ref } from 'react';

/** What the app draws with: the part of a browser's canvas context that the phone's canvas has as well. */
export type SplashCanvas2D = Pick<
  CanvasRenderingContext2D,
  | 'fillStyle'
  | 'strokeStyle'
  | 'globalAlpha'
  | 'globalCompositeOperation'
  | 'lineWidth'
  | 'lineCap'
  | 'save'
  | 'restore'
  | 'translate'
  | 'scale'
  | 'rotate'
  | 'beginPath'
  | 'moveTo'
  | 'lineTo'
  | 'quadraticCurveTo'
  | 'bezierCurveTo'
  | 'closePath'
  | 'fillRect'
  | 'clearRect'
  | 'createLinearGradient'
  | 'createRadialGradient'
> & {
  arc: (x: number, y: number, radius: number, start: number, end: number) => void;
  fill: () => void;
  stroke: () => void;
  clip: () => void;
};

/** A picture painted once and drawn many times. */
export type SplashSpriteCanvas = { width: number; height: number; getContext: () => SplashCanvas2D };

/** The offset follows the scale of the drawing; the blur is in pixels. */
export type Shadow = { color: string; blur: number; offsetX?: number; offsetY: number };

export type Paint = (context: SplashCanvas2D) => void;

export type PictureCanvasProps<Picture> = {
  ref: Ref<{ show: (picture: Picture) => void }>;
  initialPicture: Picture;
};
