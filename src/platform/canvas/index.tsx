import {
  BlendMode,
  Canvas,
  BlurStyle,
  ClipOp,
  FilterMode,
  MipmapMode,
  PaintStyle,
  Picture as PictureNode,
  Skia,
  StrokeCap,
  TileMode,
  type SkCanvas,
  type SkColor,
  type SkImage,
  type SkPath,
  type SkPicture,
  type SkShader,
} from '@shopify/react-native-skia';
import { useImperativeHandle } from 'react';
import { StyleSheet } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import type { Paint, PictureCanvasProps, Shadow, SplashCanvas2D, SplashSpriteCanvas } from './types';

export type { SplashCanvas2D, SplashSpriteCanvas } from './types';

export type Picture = SkPicture;

type Style = SplashCanvas2D['fillStyle'];

type GradientSpec =
  | { kind: 'linear'; x0: number; y0: number; x1: number; y1: number }
  | { kind: 'radial'; x0: number; y0: number; r0: number; x1: number; y1: number; r1: number };

class CanvasGradient2D {
  private readonly stops: { position: number; color: SkColor }[] = [];
  private cache?: SkShader;

  constructor(private readonly spec: GradientSpec) {}

  addColorStop(position: number, color: string) {
    this.stops.push({ position, color: Skia.Color(color) });
    this.cache = undefined;
  }

  build(): SkShader {
    return (this.cache ??= this.makeShader());
  }

  private makeShader() {
    const { spec } = this;
    const colors = this.stops.map((stop) => stop.color);
    const positions = this.stops.map((stop) => stop.position);
    const start = { x: spec.x0, y: spec.y0 };
    const end = { x: spec.x1, y: spec.y1 };
    if (spec.kind === 'linear') return Skia.Shader.MakeLinearGradient(start, end, colors, positions, TileMode.Clamp);
    if (spec.r0 <= 0) return Skia.Shader.MakeRadialGradient(end, spec.r1, colors, positions, TileMode.Clamp);
    return Skia.Shader.MakeTwoPointConicalGradient(start, spec.r0, end, spec.r1, colors, positions, TileMode.Clamp);
  }
}

const caps: Record<string, StrokeCap> = { round: StrokeCap.Round, square: StrokeCap.Square };
const FULL_TURN = 2 * Math.PI - 0.0001;
const toDegrees = (angle: number) => (angle * 180) / Math.PI;

/** One for all drawing: each use sets it anew, and the canvas keeps a copy. */
const paint = Skia.Paint();
paint.setAntiAlias(true);
// Without it the dark glows show bands.
paint.setDither(true);

type DrawingState = Pick<SplashCanvas2D, 'fillStyle' | 'strokeStyle' | 'globalAlpha' | 'globalCompositeOperation' | 'lineWidth' | 'lineCap'>;

/** Draws on the GPU canvas as on a browser's canvas context. */
class SkiaCanvas2D implements SplashCanvas2D {
  fillStyle: Style = '#000000';
  strokeStyle: Style = '#000000';
  globalAlpha = 1;
  globalCompositeOperation: GlobalCompositeOperation = 'source-over';
  lineWidth = 1;
  lineCap: CanvasLineCap = 'butt';

  private readonly saved: DrawingState[] = [];
  private readonly builder = Skia.PathBuilder.Make();
  private path?: SkPath;

  constructor(private readonly canvas: SkCanvas) {}

  save() {
    const { fillStyle, strokeStyle, globalAlpha, globalCompositeOperation, lineWidth, lineCap } = this;
    this.saved.push({ fillStyle, strokeStyle, globalAlpha, globalCompositeOperation, lineWidth, lineCap });
    this.canvas.save();
  }

  restore() {
    this.canvas.restore();
    Object.assign(this, this.saved.pop());
  }

  translate(x: number, y: number) {
    this.canvas.translate(x, y);
  }

  scale(x: number, y: number) {
    this.canvas.scale(x, y);
  }

  rotate(angle: number) {
    this.canvas.rotate(toDegrees(angle), 0, 0);
  }

  beginPath() {
    this.dropBuiltPath();
    this.builder.reset();
  }

  moveTo(x: number, y: number) {
    this.extend().moveTo(x, y);
  }

  lineTo(x: number, y: number) {
    this.extend().lineTo(x, y);
  }

  quadraticCurveTo(cx: number, cy: number, x: number, y: number) {
    this.extend().quadTo(cx, cy, x, y);
  }

  bezierCurveTo(c1x: number, c1y: number, c2x: number, c2y: number, x: number, y: number) {
    this.extend().cubicTo(c1x, c1y, c2x, c2y, x, y);
  }

  closePath() {
    this.extend().close();
  }

  arc(cx: number, cy: number, r: number, start: number, end: number) {
    if (end - start >= FULL_TURN) this.extend().addCircle(cx, cy, r);
    else this.extend().addArc(Skia.XYWHRect(cx - r, cy - r, 2 * r, 2 * r), toDegrees(start), toDegrees(end - start));
  }

  fill() {
    this.drawPath(this.fillStyle, PaintStyle.Fill);
  }

  stroke() {
    this.drawPath(this.strokeStyle, PaintStyle.Stroke);
  }

  fillRect(x: number, y: number, width: number, height: number) {
    this.canvas.drawRect(Skia.XYWHRect(x, y, width, height), this.paintWith(this.fillStyle, PaintStyle.Fill));
  }

  clearRect(x: number, y: number, width: number, height: number) {
    this.canvas.save();
    this.canvas.clipRect(Skia.XYWHRect(x, y, width, height), ClipOp.Intersect, true);
    this.canvas.clear(Skia.Color('transparent'));
    this.canvas.restore();
  }

  clip() {
    this.canvas.clipPath(this.currentPath(), ClipOp.Intersect, true);
  }

  createLinearGradient(x0: number, y0: number, x1: number, y1: number) {
    return new CanvasGradient2D({ kind: 'linear', x0, y0, x1, y1 });
  }

  createRadialGradient(x0: number, y0: number, r0: number, x1: number, y1: number, r1: number) {
    return new CanvasGradient2D({ kind: 'radial', x0, y0, r0, x1, y1, r1 });
  }

  drawImage(image: SkImage, x: number, y: number, width: number, height: number) {
    this.canvas.drawImageRectOptions(
      image,
      Skia.XYWHRect(0, 0, image.width(), image.height()),
      Skia.XYWHRect(x, y, width, height),
      FilterMode.Linear,
      MipmapMode.Linear,
      this.paintWith('#ffffff', PaintStyle.Fill),
    );
  }

  /** Draws the path as a shadow in pixels of blur, moved in units of the drawing. */
  fillShadow({ color, blur, offsetX = 0, offsetY }: Shadow) {
    const shadow = this.paintWith(color, PaintStyle.Fill);
    shadow.setMaskFilter(Skia.MaskFilter.MakeBlur(BlurStyle.Normal, blur / 2, false));
    this.canvas.translate(offsetX, offsetY);
    this.canvas.drawPath(this.currentPath(), shadow);
    this.canvas.translate(-offsetX, -offsetY);
    shadow.setMaskFilter(null);
  }

  /** Frees the path at once; the garbage collector doesn't see its size. */
  dispose() {
    this.dropBuiltPath();
    this.builder.dispose();
  }

  private extend() {
    this.dropBuiltPath();
    return this.builder;
  }

  private dropBuiltPath() {
    this.path?.dispose();
    this.path = undefined;
  }

  private currentPath() {
    return (this.path ??= this.builder.build());
  }

  private drawPath(style: Style, paintStyle: PaintStyle) {
    this.canvas.drawPath(this.currentPath(), this.paintWith(style, paintStyle));
  }

  private paintWith(style: Style, paintStyle: PaintStyle) {
    const [red = 0, green = 0, blue = 0, alpha = 1] = typeof style === 'string' ? Skia.Color(style) : [];
    paint.setColor(Float32Array.of(red, green, blue, alpha * this.globalAlpha));
    paint.setShader(style instanceof CanvasGradient2D ? style.build() : null);
    paint.setBlendMode(this.globalCompositeOperation === 'lighter' ? BlendMode.Plus : BlendMode.SrcOver);
    paint.setStyle(paintStyle);
    if (paintStyle === PaintStyle.Stroke) {
      paint.setStrokeWidth(this.lineWidth);
      paint.setStrokeCap(caps[this.lineCap] ?? StrokeCap.Butt);
    }
    return paint;
  }
}

function makeSurface(width: number, height: number) {
  try {
    const inMemory = Skia.Surface.Make(width, height);
    if (inMemory) return inMemory;
  } catch {
    // The GPU may still have one.
  }
  return Skia.Surface.MakeOffscreen(width, height);
}

class SkiaSpriteCanvas implements SplashSpriteCanvas {
  readonly width: number;
  readonly height: number;
  private readonly surface;
  private readonly context;
  private snapshot?: SkImage;

  constructor(width: number, height: number) {
    this.width = Math.max(1, Math.ceil(width));
    this.height = Math.max(1, Math.ceil(height));
    const surface = makeSurface(this.width, this.height);
    if (!surface) throw new Error('[QuonSplash] 无法创建离屏 Surface');
    this.surface = surface;
    surface.getCanvas().clear(Skia.Color('transparent'));
    this.context = new SkiaCanvas2D(surface.getCanvas());
  }

  getContext() {
    return this.context;
  }

  /** Taken once: the sprite is painted before it is first drawn. */
  get image() {
    return (this.snapshot ??= this.surface.makeImageSnapshot());
  }
}

export const createSpriteCanvas = (width: number, height: number): SplashSpriteCanvas => new SkiaSpriteCanvas(width, height);

export function drawSprite(context: SplashCanvas2D, sprite: SplashSpriteCanvas, x: number, y: number, width: number, height: number) {
  (context as SkiaCanvas2D).drawImage((sprite as SkiaSpriteCanvas).image, x, y, width, height);
}

/** Draws the shadow of a path alone. */
export function castShadow(context: SplashCanvas2D, tracePath: () => void, shadow: Shadow) {
  tracePath();
  (context as SkiaCanvas2D).fillShadow(shadow);
}

/** Records what is painted; the canvas replays it on the thread that draws. */
export function recordPicture(width: number, height: number, paintPicture: Paint): Picture {
  const recorder = Skia.PictureRecorder();
  const context = new SkiaCanvas2D(recorder.beginRecording(Skia.XYWHRect(0, 0, width, height)));
  try {
    paintPicture(context);
    return recorder.finishRecordingAsPicture();
  } finally {
    context.dispose();
    recorder.dispose();
  }
}

/** Shows pictures one after the other. */
export function PictureCanvas({ ref, initialPicture }: PictureCanvasProps<Picture>) {
  const picture = useSharedValue(initialPicture);
  useImperativeHandle(ref, () => ({ show: (next) => picture.set(next) }), [picture]);
  return (
    <Canvas style={StyleSheet.absoluteFill} colorSpace="srgb">
      <PictureNode picture={picture} />
    </Canvas>
  );
}
