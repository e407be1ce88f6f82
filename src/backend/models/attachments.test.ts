/*
 * Checks the rules for attachments by their numbers: how a video that came out too large is
 * compressed again, which sizes and lengths are refused, and how progress reads.
 */
import { expect, it } from 'vitest';
import {
  ATTACH_REFUSED,
  CHAT_FILE_MAX_BYTES,
  FIRST_VIDEO_PASS,
  nextVideoPass,
  samePass,
  sendingLine,
  sizeRefusal,
  videoLengthRefusal,
  type VideoPass,
} from './attachments';

const MIB = 1_048_576;
const LOWEST = { bitRate: 250_000, longSide: 640 };

// For 60 MiB, 1,800,000 × 50/60 × 0.85 gives 1,275,000, enough to stay at 1,280 pixels. For 80 MiB
// it gives 956,250, below that size's 1,000,000, so 960 is next.
it.each<[VideoPass, number, VideoPass | null]>([
  [FIRST_VIDEO_PASS, 50 * MIB, null],
  [FIRST_VIDEO_PASS, 60 * MIB, { bitRate: 1_275_000, longSide: 1_280 }],
  [FIRST_VIDEO_PASS, 80 * MIB, { bitRate: 956_250, longSide: 960 }],
  [FIRST_VIDEO_PASS, Number.MAX_SAFE_INTEGER, LOWEST],
  [{ bitRate: 200_000, longSide: 960 }, 60 * MIB, LOWEST],
  [LOWEST, 60 * MIB, LOWEST],
])('after %o gave %i bytes comes %o', (pass, size, next) => {
  expect(nextVideoPass(pass, size)).toEqual(next);
});

it('always gets to a pass that it stays with', () => {
  let pass = FIRST_VIDEO_PASS;
  let passes = 1;
  // At 51 MiB, just over the limit, each pass keeps five sixths of the bitrate, so the way down is
  // long: 12 passes.
  for (let next = nextVideoPass(pass, 51 * MIB); next && !samePass(next, pass); next = nextVideoPass(pass, 51 * MIB)) {
    expect(next.bitRate).toBeLessThan(pass.bitRate);
    pass = next;
    passes += 1;
  }
  expect(pass).toEqual(LOWEST);
  expect(passes).toBeLessThan(20);
});

it('refuses by size and length, but never for not knowing them', () => {
  expect(sizeRefusal(CHAT_FILE_MAX_BYTES)).toBeNull();
  expect(sizeRefusal(CHAT_FILE_MAX_BYTES + 1)).toBe(ATTACH_REFUSED.tooLarge);
  expect(sizeRefusal(0)).toBe(ATTACH_REFUSED.empty);
  expect(sizeRefusal(undefined)).toBeNull();
  expect(videoLengthRefusal(420_000)).toBeNull();
  expect(videoLengthRefusal(420_001)).toBe(ATTACH_REFUSED.videoTooLong);
  expect(videoLengthRefusal(Number.NaN)).toBeNull();
});

// Rounded down, so 100% is not shown early, and held at 100% when more is counted than expected.
it.each<[number | null, string]>([
  [null, 'Sending'],
  [0.999, 'Sending 99%'],
  [1.2, 'Sending 100%'],
])('%s on the way reads %s', (fraction, line) => {
  expect(sendingLine(fraction)).toBe(line);
  expect(sendingLine(fraction, true)).toBe('Getting it ready');
});
