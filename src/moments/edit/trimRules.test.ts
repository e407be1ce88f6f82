/*
 * Checks the rules for choosing part of a video: moving edges, the limits on what may be shared,
 * the labels and the picture strip. Exact cases fix the results at the limits, and a seeded random
 * run checks that no chain of moves leaves them.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '@/seededRandom';
import {
  clockLabel,
  initialRange,
  isWhole,
  keepsLabel,
  moveEdge,
  rangeFits,
  spanLabel,
  stepEdge,
  stripFrameCount,
  stripTimes,
  type TrimEdge,
} from './trimRules';

const seconds = (startMs: number, endMs: number) => ({ startMs: startMs * 1_000, endMs: endMs * 1_000 });

// Moving the end of 10–30 to 50 would keep 40 s, so the start is taken along to 20. Moving the
// start of 0–30 to 59.5 stops at 29 instead, as an edge doesn't push the other one ahead of it. A
// video of 0.6 s is shorter than the least part, so it stays whole.
it.each<[length: number, from: [number, number], edge: TrimEdge, to: number, result: [number, number]]>([
  [60, [0, 30], 'start', 10, [10, 30]],
  [60, [10, 30], 'end', 50, [20, 50]],
  [60, [20, 50], 'start', 0, [0, 30]],
  [60, [0, 30], 'start', 59.5, [29, 30]],
  [60, [0, 30], 'end', 70, [30, 60]],
  [60, [10, 12], 'end', -0.005, [10, 11]],
  [60, [10, 12], 'end', NaN, [10, 12]],
  [20, [0, 20], 'end', 0.5, [0, 1]],
  [0.6, [0, 0.6], 'start', 0.4, [0, 0.6]],
])('of %s seconds, %s with its %s moved to %s keeps %s', (length, from, edge, to, result) => {
  expect(moveEdge(seconds(...from), edge, to * 1_000, length * 1_000)).toEqual(seconds(...result));
});

// Up to 30,500 ms a video is kept whole; one millisecond more and the part is cut to 30,000.
it.each([
  [30_500, 30_500],
  [30_501, 30_000],
  [NaN, 0],
])('begins a video of %s ms with its first %s', (length, endMs) => {
  expect(initialRange(length)).toEqual({ startMs: 0, endMs });
});

it('keeps a part that may be shared, however the edges are dragged', () => {
  const random = seededRandom(7);
  for (let video = 0; video < 300; video++) {
    // The cube favours short videos, where the limits meet: about half come out below 37.5 s. The
    // 1 keeps the length above zero.
    const length = 1 + Math.round(random() ** 3 * 300_000);
    let range = initialRange(length);
    for (let touch = 0; touch < 30; touch++) {
      const edge = random() < 0.5 ? 'start' : 'end';
      // About one touch in five is a step. The others aim from a fifth of the length before the
      // video to a fifth past it.
      range =
        random() < 0.2
          ? stepEdge(range, edge, random() < 0.5 ? 1 : -1, length)
          : moveEdge(range, edge, Math.round((random() * 1.4 - 0.2) * length), length);
      expect(rangeFits(range, length), `${JSON.stringify(range)} of ${length}`).toBe(true);
    }
  }
});

it('takes what is off by a hair for the whole video, and refuses a millisecond too much', () => {
  expect([40, 60].map((startMs) => isWhole({ startMs, endMs: 9_950 }, 10_000))).toEqual([true, false]);
  // The first range ends 50 ms past the video, which is just allowed, and spans exactly 30 s.
  const fits = [seconds(30.05, 60.05), seconds(0, 30.001), seconds(0, 0.999)].map((range) => rangeFits(range, 60_000));
  expect(fits).toEqual([true, false, false]);
});

it('writes clocks that agree with one another', () => {
  expect([0, 999, 5_999, 61_000, 3_600_000, -5, NaN].map(clockLabel)).toEqual(
    ['0:00', '0:00', '0:05', '1:01', '60:00', '0:00', '0:00'], // minutes go on past an hour
  );
  // Subtracts whole seconds as the clocks show them: 0:02 less 0:01 is 0:01, though only 0.2 s lie
  // between.
  expect(spanLabel(seconds(1.9, 2.1))).toBe('0:01');
  expect(spanLabel(seconds(0.1, 0.9))).toBe('0:00');
  expect(spanLabel(seconds(0, 50), 45_000)).toBe('0:45');
  expect(keepsLabel(seconds(0, 30), 45_000)).toBe('Keeps 0:30 of 0:45');
});

it('fills the strip with pictures from the middle of equal slices', () => {
  // An upright picture 44 high is 24.75 wide, so 300 would need 13 and is held to 10. NaN falls
  // back to that shape, and 100 needs 5.
  const counts = [stripFrameCount(300, 44), stripFrameCount(300, 44, 16 / 9), stripFrameCount(100, 44, NaN)];
  expect(counts).toEqual([10, 4, 5]);
  expect(stripFrameCount(0, 44)).toBe(0);
  expect(stripTimes(10_000, 4)).toEqual([1.25, 3.75, 6.25, 8.75]);
  expect(stripTimes(10_000, 0)).toEqual([]);
});
