/*
 * Writes a QR code's squares as a PNG file without an image library. The drawing packs one bit per
 * pixel into rows, wraps them in an uncompressed zlib stream and puts that between a header and an
 * end chunk. Each chunk carries a CRC-32 and the stream an Adler-32 of its own.
 */
import { QUIET_SQUARES, type QrSquares } from './qrCode';

const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const MAX_BLOCK = 0xffff;

const bigEndian = (value: number) => [value >>> 24, (value >>> 16) & 0xff, (value >>> 8) & 0xff, value & 0xff];
const littleEndian = (value: number) => [value & 0xff, value >>> 8];

function crc32(bytes: number[]): number {
  let rest = ~0;
  for (const byte of bytes) {
    rest ^= byte;
    for (let bit = 0; bit < 8; bit++) rest = (rest >>> 1) ^ (rest & 1 ? 0xedb88320 : 0);
  }
  return ~rest >>> 0;
}

function adler32(bytes: number[]): number {
  let [low, high] = [1, 0];
  for (const byte of bytes) {
    low = (low + byte) % 65521;
    high = (high + low) % 65521;
  }
  return high * 65536 + low;
}

function makeChunk(type: string, content: number[]): number[] {
  const body = [...Array.from(type, (letter) => letter.charCodeAt(0)), ...content];
  return [...bigEndian(content.length), ...body, ...bigEndian(crc32(body))];
}

/** The zlib form of bytes without compression: two colours are small as they are. */
function store(bytes: number[]): number[] {
  const stored = [0x78, 0x01];
  // A stored block gives its length in 16 bits, then the complement, so longer data is split:
  // 70000 bytes become blocks of 65535 and 4465, and only the last is flagged 1.
  for (let at = 0; at < bytes.length; at += MAX_BLOCK) {
    const block = bytes.slice(at, at + MAX_BLOCK);
    const isLast = at + MAX_BLOCK >= bytes.length;
    stored.push(isLast ? 1 : 0, ...littleEndian(block.length), ...littleEndian(~block.length & 0xffff));
    for (const byte of block) stored.push(byte);
  }
  return [...stored, ...bigEndian(adler32(bytes))];
}

/** The code as a black and white PNG file with its margin; `scale` pixels for each square. */
export function drawQrPicture(squares: QrSquares, scale = 12): Uint8Array {
  const side = (squares.length + 2 * QUIET_SQUARES) * scale;
  const pixels: number[] = [];
  for (let y = 0; y < side; y++) {
    const row = squares[Math.floor(y / scale) - QUIET_SQUARES];
    // Filter type 0: the row's bytes stand as they are.
    pixels.push(0);
    // With 21 squares a side is (21 + 8) * 12 = 348 pixels, so a row takes 44 bytes; the 4 bits
    // left over lie outside the squares and come out light.
    for (let x = 0; x < side; x += 8) {
      let byte = 0;
      for (let bit = 0; bit < 8; bit++) {
        const isDark = row?.[Math.floor((x + bit) / scale) - QUIET_SQUARES] ?? false;
        byte = byte * 2 + (isDark ? 0 : 1);
      }
      pixels.push(byte);
    }
  }
  const [bitDepth, greyscale] = [1, 0];
  const header = [...bigEndian(side), ...bigEndian(side), bitDepth, greyscale, 0, 0, 0];
  return Uint8Array.from([...SIGNATURE, ...makeChunk('IHDR', header), ...makeChunk('IDAT', store(pixels)), ...makeChunk('IEND', [])]);
}
