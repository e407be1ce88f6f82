import { expect, it } from 'vitest';
import { evenSize } from './evenSize';

it.each([
  [1080, 2412, 1280, 1278], // 572 × 1278, where 1280 would make 573
  [1920, 1080, 1280, 1280],
  [1080, 1920, 1280, 1280],
  [640, 480, 1280, 640], // smaller than asked for: as it is
  [573, 1280, 1280, 1278],
  [101, 99, 1280, 100],
  [0, 0, 1280, 1280], // unknown
])('a video of %i × %i may have %i at most, and gets %i', (width, height, longest, size) => {
  expect(evenSize(width, height, longest)).toBe(size);
});
