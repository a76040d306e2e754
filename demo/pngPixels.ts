/*
 * Decodes a PNG file into RGBA bytes, four for each pixel. readPng gathers the compressed chunks
 * and the palette, inflates them, undoes the row filters with undoFilter and then widens each
 * sample to 8 bits. Rows must be handled from top to bottom, because a filter may refer to the
 * finished row above.
 */
import { inflateSync } from 'node:zlib';

const SIGNATURE = '89504e470d0a1a0a';
/** Samples for each pixel, by the colour type of the file. */
const channelsOf: Record<number, number> = { 0: 1, 2: 3, 3: 1, 4: 2, 6: 4 };

function undoFilter(filter: number, value: number, left: number, up: number, corner: number): number {
  if (filter === 1) return value + left;
  if (filter === 2) return value + up;
  if (filter === 3) return value + ((left + up) >> 1);
  if (filter !== 4) return value;
  // Picks the neighbour nearest to left + up - corner; ties go to left, then up. For 10, 20 and 12
  // the distances are 8, 2 and 6, so up wins.
  const [toLeft, toUp, toCorner] = [Math.abs(up - corner), Math.abs(left - corner), Math.abs(left + up - 2 * corner)];
  return value + (toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner);
}

/** The pixels of a PNG picture as RGBA; null for other pictures and for kinds of PNG that cameras and apps don't write. */
export function readPng(file: Buffer): { width: number; height: number; data: Uint8ClampedArray } | null {
  if (file.subarray(0, 8).toString('hex') !== SIGNATURE) return null;
  const parts: Buffer[] = [];
  let palette: Buffer = Buffer.alloc(0);
  for (let at = 8; at + 8 <= file.length;) {
    const length = file.readUInt32BE(at);
    const type = file.toString('latin1', at + 4, at + 8);
    const content = file.subarray(at + 8, at + 8 + length);
    if (type === 'IDAT') parts.push(content);
    if (type === 'PLTE') palette = content;
    // The 12 bytes are the chunk's length, type and checksum.
    at += length + 12;
  }
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  const [depth, colorType, interlace] = [file[24]!, file[25]!, file[28]!];
  const channels = channelsOf[colorType];
  if (!channels || interlace !== 0 || (depth !== 8 && channels > 1) || depth > 8 || width * height > 40_000_000) return null;

  const rowLength = Math.ceil((width * channels * depth) / 8);
  // Filters look back one pixel, or one byte where pixels are smaller than that.
  const step = Math.max(1, channels);
  // The IDAT chunks are pieces of one stream, so they are joined before inflating.
  const packed = inflateSync(Buffer.concat(parts));
  const data = new Uint8ClampedArray(width * height * 4);
  let above = new Uint8Array(rowLength);
  for (let y = 0; y < height; y++) {
    const start = y * (rowLength + 1);
    const row = new Uint8Array(rowLength);
    for (let x = 0; x < rowLength; x++) {
      // A filter byte leads each row. Neighbours outside the picture count as 0, and the
      // Uint8Array wraps sums at 256.
      row[x] = undoFilter(packed[start]!, packed[start + 1 + x]!, row[x - step] ?? 0, above[x]!, above[x - step] ?? 0);
    }
    for (let x = 0; x < width; x++) {
      const sample = (channel: number) => {
        if (depth === 8) return row[x * channels + channel]!;
        const bit = x * depth;
        // Leftmost pixels sit in the high bits: at depth 2, x = 5 is byte 1, shifted right by 4.
        return (row[bit >> 3]! >> (8 - depth - (bit & 7))) & ((1 << depth) - 1);
      };
      // Stretches short samples to the full range: 2 at depth 2 becomes 170.
      const grey = depth === 8 ? sample(0) : (sample(0) * 255) / ((1 << depth) - 1);
      const color =
        colorType === 3 ? [...palette.subarray(sample(0) * 3, sample(0) * 3 + 3)] : channels > 2 ? [sample(0), sample(1), sample(2)] : [grey, grey, grey];
      const opacity = colorType === 6 ? sample(3) : colorType === 4 ? sample(1) : 255;
      data.set([...color, opacity], (y * width + x) * 4);
    }
    above = row;
  }
  return { width, height, data };
}
