/**
 * Converts text to UTF-8 bytes and back, turns bytes into Base64 and back, and joins byte arrays
 * into one.
 */
export const encodeText = (text: string): Uint8Array<ArrayBuffer> => new TextEncoder().encode(text);

/** Never fails: what is no UTF-8 becomes replacement characters. */
export const decodeText = (bytes: Uint8Array): string => new TextDecoder().decode(bytes);

/**
 * One character per byte, because btoa throws on any code above 255.
 */
export const toBase64 = (bytes: Uint8Array): string => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));

export const fromBase64 = (text: string): Uint8Array<ArrayBuffer> => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));

export function joinBytes(...parts: Uint8Array[]): Uint8Array<ArrayBuffer> {
  // Sized up front, since typed arrays can't grow.
  const joined = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let position = 0;
  for (const part of parts) {
    joined.set(part, position);
    position += part.length;
  }
  return joined;
}
