/** Large enough for a code that fills a part of the picture, small enough to search in one frame. */
const MAX_SIDE = 1000;

let canvas: HTMLCanvasElement | undefined;

/** The text of the QR code in a picture or video frame. */
export async function findCode(source: CanvasImageSource, width: number, height: number): Promise<string | null> {
  const { default: jsQR } = await import('jsqr');
  canvas ??= document.createElement('canvas');
  const scale = Math.min(1, MAX_SIDE / Math.max(width, height));
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.drawImage(source, 0, 0, canvas.width, canvas.height);
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
  return jsQR(data, canvas.width, canvas.height)?.data || null;
}
