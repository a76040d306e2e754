/*
 * Pins down the frame format in both directions: cutting a message into numbered frames, and
 * putting it together again. A frame starts with 4 bytes: the version, the flags (1 for first, 2
 * for last, 3 for both) and a sequence number of two bytes, high byte first. The limits are tested
 * at their edges, and errors by their exact words or a pattern.
 */
import { describe, expect, it } from 'vitest';
import { encodeText } from '@/lib/bytes';
import { compactJson, decodeMessage, encodeFragments, Reassembler } from './frames';

/**
 * Builds the expected or received bytes from a header and plain text, so the cases below stay
 * readable.
 */
const frame = (header: number[], text = '') => Uint8Array.from([...header, ...encodeText(text)]);

describe('sending', () => {
  // An MTU of 23 leaves 23 - 3 = 20 bytes for a frame and, after the header, 16 for data. The 65
  // bytes of this message thus make four full frames and one with a single byte.
  it('cuts a message to what the link carries', () => {
    expect(encodeFragments(compactJson({ id: 1, src: 'app-1', method: 'WiFi.Scan', params: { limit: 20 } }), 23)).toEqual([
      frame([1, 1, 0, 0], '{"id":1,"src":"a'),
      frame([1, 0, 0, 1], 'pp-1","method":"'),
      frame([1, 0, 0, 2], 'WiFi.Scan","para'),
      frame([1, 0, 0, 3], 'ms":{"limit":20}'),
      frame([1, 2, 0, 4], '}'),
    ]);
  });

  it.each([
    [1, 23, [[1, 3, 0, 0]], [1]],
    [1024, 512, [[1, 1, 0, 0], [1, 0, 0, 1], [1, 2, 0, 2]], [505, 505, 14]], // prettier-ignore
  ])('cuts %d bytes at an MTU of %d', (length, mtu, headers, sizes) => {
    // At an MTU of 512 a frame holds 512 - 3 - 4 = 505 bytes of data, so 1024 bytes split into 505
    // + 505 + 14.
    const frames = encodeFragments(new Uint8Array(length), mtu);
    expect(frames.map((bytes) => [...bytes.subarray(0, 4)])).toEqual(headers);
    expect(frames.map((bytes) => bytes.length - 4)).toEqual(sizes);
  });

  // 1024 / 16 = 64 frames, numbered 0 to 63.
  it('numbers the 64 frames of the longest message on the narrowest link', () => {
    const headers = encodeFragments(new Uint8Array(1024), 23).map((bytes) => [...bytes.subarray(0, 4)]);
    expect(headers).toEqual(Array.from({ length: 64 }, (_, number) => [1, number === 0 ? 1 : number === 63 ? 2 : 0, 0, number]));
  });

  const circle: Record<string, unknown> = {};
  circle.self = circle;
  // Two limits apply. Text is measured in characters, where 1023 letters and two quotes make 1025.
  // The payload is measured in bytes: 400 Chinese letters pass the first check with 402
  // characters, but at 3 bytes each they take 1202 bytes.
  it.each([
    ['a text of 1025 characters', () => compactJson('x'.repeat(1023)), 'JSON message length 1025 is outside 1..1024'],
    ['nothing', () => compactJson(undefined), 'JSON message length 0 is outside 1..1024'],
    ['a circle', () => compactJson(circle), /^message is not JSON serializable: /],
    ['short text with long letters', () => encodeFragments(compactJson('网'.repeat(400)), 23), 'payload length is outside the protocol limit'],
    ['an empty payload', () => encodeFragments(new Uint8Array(), 23), 'payload length is outside the protocol limit'],
    ['a link below the standard', () => encodeFragments(new Uint8Array(1), 22), 'invalid ATT MTU: 22'],
  ])('refuses %s', (_what, send, message) => expect(send).toThrow(message));
});

// A message that can't be parsed may hold a password, so the case with the cut-off JSON also
// demands that the error doesn't quote it.
describe('receiving', () => {
  /** What comes of a row of frames, each with its time. */
  function feed(...frames: [bytes: Uint8Array, at?: number][]) {
    // One reassembler serves the whole row, so a case shows what an earlier frame or failure
    // leaves behind. Errors are returned as text in the place of the message.
    const reassembler = new Reassembler();
    return frames.map(([bytes, at = 0]) => {
      try {
        const message = reassembler.feed(bytes, at);
        return message && new TextDecoder().decode(message);
      } catch (error) {
        return (error as Error).message;
      }
    });
  }
  const [start, end] = [frame([1, 1, 0, 0], '{"a"'), frame([1, 2, 0, 1], ':1}')];

  // The time limit is on the gap: 3000 ms is still accepted, 3001 is not. A failure drops what was
  // gathered, so a further end frame finds no start. A new first frame replaces an unfinished
  // message, and a frame without data still uses up its number. Sequence bytes 1 and 2 read as 1 *
  // 256 + 2 = 258.
  it.each([
    ['one frame', [[frame([1, 3, 0, 0], '{}')]], ['{}']],
    ['two frames', [[start], [end]], [undefined, '{"a":1}']],
    ['a gap of 3000 ms', [[start, 0], [end, 3000]], [undefined, '{"a":1}']],
    ['a gap of 3001 ms', [[start, 0], [end, 3001], [end, 3001]], [undefined, 'fragment reassembly timed out', 'continuation frame arrived without FIRST']],
    ['a new message within another', [[start], [start], [end]], [undefined, undefined, '{"a":1}']],
    ['a frame without data', [[start], [frame([1, 0, 0, 1])], [frame([1, 2, 0, 2], ':1}')]], [undefined, undefined, '{"a":1}']],
    ['a short frame', [[start], [Uint8Array.of(1, 2, 0)], [end]], [undefined, 'transport frame is shorter than 4 bytes', 'continuation frame arrived without FIRST']],
    ['another version', [[frame([2, 3, 0, 0], '{}')]], ['unsupported transport version: 2']],
    ['reserved flags', [[frame([1, 4, 0, 0], '{}')], [frame([1, 0x1f, 0, 0], '{}')]], ['reserved transport flags are set: 0x4', 'reserved transport flags are set: 0x1f']],
    ['an end without a start', [[frame([1, 2, 0, 0], '{}')]], ['continuation frame arrived without FIRST']],
    ['a start with a number', [[frame([1, 3, 0, 1], '{}')]], ['FIRST frame sequence is not zero']],
    ['a lost frame', [[start], [frame([1, 2, 1, 2], '}')]], [undefined, 'fragment sequence mismatch: expected 1, got 258']],
    ['an empty message', [[frame([1, 3, 0, 0])]], ['empty JSON message']],
    ['1025 bytes', [[frame([1, 1, 0, 0], 'x'.repeat(1000))], [frame([1, 2, 0, 1], 'x'.repeat(25))]], [undefined, 'reassembled message exceeds 1024 bytes']],
  ] as [string, [Uint8Array, number?][], unknown[]][])('handles %s', (_what, frames, outcome) => expect(feed(...frames)).toEqual(outcome)); // prettier-ignore

  it.each([
    ['[]', 'JSON-RPC message root is not an object'],
    ['null', 'JSON-RPC message root is not an object'],
    ['7', 'JSON-RPC message root is not an object'],
    ['{"password":"magpie', /^invalid UTF-8 JSON: (?!.*magpie)/],
    [' '.repeat(1025), 'JSON message exceeds 1024 bytes'],
  ])('refuses the message %j', (text, message) => expect(() => decodeMessage(encodeText(text))).toThrow(message));

  it('refuses bytes that are no UTF-8', () => {
    // The byte 0xff occurs nowhere in valid UTF-8. A lenient decoder would put a replacement
    // character there instead of failing.
    expect(() => decodeMessage(Uint8Array.of(0x7b, 0x22, 0xff, 0x22, 0x3a, 0x31, 0x7d))).toThrow(/^invalid UTF-8 JSON: /);
  });
});
