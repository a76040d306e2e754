import { encodeText, joinBytes } from '@/lib/bytes';
import { isRecord, type Loose } from '@/lib/read';
import { ProtocolError } from './errors';

const TRANSPORT_VERSION = 1;
const FLAG_FIRST = 1;
const FLAG_LAST = 2;
const HEADER_SIZE = 4;
/** In bytes of UTF-8. */
const MAX_MESSAGE_SIZE = 1024;
/** The longest pause between two fragments of one message. */
const FRAGMENT_TIMEOUT_MS = 3000;
/** What a link uses that doesn't tell; no link uses less. */
export const DEFAULT_ATT_MTU = 23;
/** Bytes of each write and notification that belong to the link. */
const ATT_HEADER_SIZE = 3;

/** The compact JSON text of a message, in UTF-8. */
export function compactJson(value: unknown): Uint8Array {
  let text: string | undefined;
  try {
    text = JSON.stringify(value);
  } catch (error) {
    throw new ProtocolError(`message is not JSON serializable: ${(error as Error).message}`);
  }
  const length = text?.length ?? 0;
  if (!text || length > MAX_MESSAGE_SIZE) throw new ProtocolError(`JSON message length ${length} is outside 1..${MAX_MESSAGE_SIZE}`);
  return encodeText(text);
}

/** Cuts a message into frames that each fit into one write on the link. */
export function encodeFragments(payload: Uint8Array, attMtu: number): Uint8Array[] {
  if (payload.length === 0 || payload.length > MAX_MESSAGE_SIZE) throw new ProtocolError('payload length is outside the protocol limit');
  if (!(attMtu >= DEFAULT_ATT_MTU)) throw new ProtocolError(`invalid ATT MTU: ${attMtu}`);
  const room = attMtu - ATT_HEADER_SIZE - HEADER_SIZE;
  const count = Math.ceil(payload.length / room);
  return Array.from({ length: count }, (_, sequence) => {
    const flags = (sequence === 0 ? FLAG_FIRST : 0) | (sequence === count - 1 ? FLAG_LAST : 0);
    const header = Uint8Array.of(TRANSPORT_VERSION, flags, sequence >> 8, sequence & 0xff);
    return joinBytes(header, payload.subarray(sequence * room, (sequence + 1) * room));
  });
}

/** Puts the frames of one characteristic together again. */
export class Reassembler {
  private buffer = new Uint8Array();
  private nextSequence = 0;
  private lastFragmentAt: number | null = null;
  private active = false;

  reset() {
    this.buffer = new Uint8Array();
    this.nextSequence = 0;
    this.lastFragmentAt = null;
    this.active = false;
  }

  /** The whole message once a frame completes one. A frame that doesn't fit is refused and takes the partial message with it. */
  feed(frame: Uint8Array, now = Date.now()): Uint8Array | undefined {
    const [version, flags = 0, high = 0, low = 0] = frame;
    if (frame.length < HEADER_SIZE) throw this.refuse('transport frame is shorter than 4 bytes');
    if (version !== TRANSPORT_VERSION) throw this.refuse(`unsupported transport version: ${version}`);
    if (flags & ~(FLAG_FIRST | FLAG_LAST)) throw this.refuse(`reserved transport flags are set: 0x${flags.toString(16)}`);

    const isFirst = (flags & FLAG_FIRST) !== 0;
    const sequence = (high << 8) | low;
    if (!isFirst && this.lastFragmentAt !== null && now - this.lastFragmentAt > FRAGMENT_TIMEOUT_MS) throw this.refuse('fragment reassembly timed out');
    if (isFirst) {
      this.reset();
      if (sequence !== 0) throw this.refuse('FIRST frame sequence is not zero');
      this.active = true;
    } else if (!this.active) {
      throw this.refuse('continuation frame arrived without FIRST');
    }
    if (sequence !== this.nextSequence) throw this.refuse(`fragment sequence mismatch: expected ${this.nextSequence}, got ${sequence}`);
    const data = frame.subarray(HEADER_SIZE);
    if (this.buffer.length + data.length > MAX_MESSAGE_SIZE) throw this.refuse(`reassembled message exceeds ${MAX_MESSAGE_SIZE} bytes`);

    this.buffer = joinBytes(this.buffer, data);
    this.nextSequence += 1;
    this.lastFragmentAt = now;
    if ((flags & FLAG_LAST) === 0) return undefined;
    const message = this.buffer;
    this.reset();
    if (message.length === 0) throw new ProtocolError('empty JSON message');
    return message;
  }

  private refuse(reason: string): ProtocolError {
    this.reset();
    return new ProtocolError(reason);
  }
}

export function decodeMessage(bytes: Uint8Array): Loose {
  if (bytes.length > MAX_MESSAGE_SIZE) throw new ProtocolError(`JSON message exceeds ${MAX_MESSAGE_SIZE} bytes`);
  let message: unknown;
  try {
    message = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
  } catch (error) {
    // The engine's own words may quote the message, and that may quote a password.
    throw new ProtocolError(`invalid UTF-8 JSON: ${error instanceof SyntaxError ? 'not JSON' : 'not UTF-8'}`);
  }
  if (!isRecord(message)) throw new ProtocolError('JSON-RPC message root is not an object');
  return message;
}
