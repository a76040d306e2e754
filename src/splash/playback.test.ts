/*
 * Feeds startPlayback hand-made time stamps and checks the design time that comes back, from the
 * first frame to the last.
 */
import { expect, it } from 'vitest';
import { startPlayback } from './playback';

it('goes on from the first picture, slows down when frames are late, and ends', () => {
  // 4500 ms for 4 s of design time is a factor of 1.125. The clock starts at 281.25 ms, and 45 ms
  // more add 0.04 s.
  const frameAt = startPlayback(4500);
  const designTimes = [90_000, 90_045, 92_045].map((timestamp) => frameAt(timestamp).time);
  expect(designTimes[0]).toBeCloseTo(0.25);
  expect(designTimes[1]).toBeCloseTo(0.29);
  // Two seconds without a frame count as 50 ms.
  expect(designTimes[2]).toBeCloseTo(0.29 + 0.05 / 1.125);

  // The repeated time stamp adds nothing. From there 16 ms steps run to the end, and a precision
  // of -2 allows less than 50 ms of difference, enough for the last whole step.
  let timestamp = 92_045;
  let frame = frameAt(timestamp);
  while (!frame.isOver) frame = frameAt((timestamp += 16));
  expect(frame.time).toBe(4);
  expect(timestamp - 92_045).toBeCloseTo(4500 - 281.25 - 95, -2);
});
