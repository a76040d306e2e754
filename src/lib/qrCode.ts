import makeCode from 'qrcode-generator';

/** A code's squares from top to bottom; true is dark. */
export type QrSquares = boolean[][];

/** The light margin that readers expect around a code, in squares. */
export const QUIET_SQUARES = 4;

export function getQrSquares(text: string): QrSquares {
  const code = makeCode(0, 'L');
  // The generator takes one byte from each character.
  code.addData(String.fromCharCode(...new TextEncoder().encode(text)));
  code.make();
  const indices = Array.from({ length: code.getModuleCount() }, (_, index) => index);
  return indices.map((row) => indices.map((column) => code.isDark(row, column)));
}
