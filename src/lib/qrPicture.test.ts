/*
 * Draws codes as PNG files, unpacks them with a small reader and lets a QR decoder turn the pixels
 * back into text, so the whole path is checked at once.
 */
import { crc32, inflateSync } from 'node:zlib';
import jsQR from 'jsqr';
import { expect, it } from 'vitest';
import { getQrSquares } from './qrCode';
import { drawQrPicture } from './qrPicture';

/** Reads a black and white PNG file as strictly as any viewer. */
function readPicture(bytes: Uint8Array) {
  const file = Buffer.from(bytes);
  expect(file.toString('latin1', 1, 4)).toBe('PNG');
  const parts = new Map<string, Buffer>();
  // A chunk takes its content's length plus 12: 4 bytes each for length, type and checksum. The
  // first one follows the 8-byte signature.
  for (let at = 8; at < file.length; at += file.readUInt32BE(at) + 12) {
    const end = at + 8 + file.readUInt32BE(at);
    expect(file.readUInt32BE(end)).toBe(crc32(file.subarray(at + 4, end)));
    parts.set(file.toString('latin1', at + 4, at + 8), file.subarray(at + 8, end));
  }
  const side = parts.get('IHDR')!.readUInt32BE(0);
  const rows = inflateSync(parts.get('IDAT')!);
  const rowLength = 1 + Math.ceil(side / 8);
  const data = new Uint8ClampedArray(side * side * 4).fill(255);
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      // Each row's first byte is its filter type, hence the + 1. A 0 bit is black: colours drop to
      // 0, alpha stays 255.
      if (!(rows[y * rowLength + 1 + (x >> 3)]! & (0x80 >> (x & 7)))) data.fill(0, (y * side + x) * 4, (y * side + x) * 4 + 3);
    }
  }
  return { side, data };
}

it.each(['7', '{"containerId":"1001","familyName":"海港之家 – Straße"}', `long ${'x'.repeat(900)}`])('draws a picture that reads as %s', (text) => {
  const { side, data } = readPicture(drawQrPicture(getQrSquares(text)));
  expect(jsQR(data, side, side)?.data).toBe(text);
});
