/*
 * Checks the frame header byte by byte in both directions, then the limits of the decoder: the
 * largest body, headers and frames longer than needed, and frames cut short.
 */
import { expect, test } from 'vitest';
import { Decoder, Encoder } from './frame.ts';

const bytes = (hex: string) => Uint8Array.from(hex.split(' '), (byte) => Number.parseInt(byte, 16));

test.each([
  ['join with five bytes', 17, 1, '01 02 03 04 05', '00 00 00 0c 00 05 00 11 00 01 00 00 01 02 03 04 05'],
  ['heartbeat reply without content', 0, 1, '', '00 00 00 0c 00 00 00 00 00 01 00 00'],
  ['ids of two bytes', 258, 4099, 'ff', '00 00 00 0c 00 01 01 02 10 03 00 00 ff'],
])('%s', (_, main, sub, body, frame) => {
  // Splitting an empty text still gives one item, which would become a zero byte.
  const content = body ? bytes(body) : new Uint8Array();
  expect(Encoder.gameEncode(main, sub, content)).toEqual(bytes(frame));
  expect(Decoder.gameDecode(bytes(frame))).toEqual([main, sub, content]);
});

test('the largest body passes', () => {
  // The largest length that 16 bits hold; 65,536 would be written as 0.
  const [main, sub, body] = Decoder.gameDecode(Encoder.gameEncode(17, 4200, new Uint8Array(65_535)));
  expect([main, sub, body.length]).toEqual([17, 4200, 65_535]);
});

test.each([
  ['a longer header', '00 00 00 0e 00 01 00 11 00 01 00 00 aa bb 05'],
  ['bytes after the body', '00 00 00 0c 00 01 00 11 00 01 00 00 05 99 99'],
])('%s does no harm', (_, frame) => {
  expect(Decoder.gameDecode(bytes(frame))).toEqual([17, 1, bytes('05')]);
});

test.each([
  ['nothing', 0],
  ['nine bytes', 9],
  ['a body cut short', 14],
])('%s is refused', (_, length) => {
  // as in Node, where a message may be a view of a larger buffer
  const received = new Uint8Array(100).subarray(20, 20 + length);
  received.set(bytes('00 00 00 0c 00 05 00 11 00 01 00 00 01 02 03 04 05').subarray(0, length));
  // With no bytes, reading the header fails; with 9 or 14, the end 12 + 5 = 17 lies beyond the
  // frame. Without its offset, the decoder would read zeros from the larger buffer and not throw.
  expect(() => Decoder.gameDecode(received)).toThrow(RangeError);
});
