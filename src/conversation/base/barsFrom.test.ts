/*
 * Checks that levels become 22 bar heights, and that a recording with nothing audible gets the
 * common shape.
 */
import { expect, it } from 'vitest';
import { barsFrom } from './barsFrom';

const common = [7, 10, 13, 9, 15, 11, 17, 12, 8, 14, 18, 14, 10, 15, 12, 12, 13, 16, 10, 9, 7, 7];

// In "one loud moment", 0.08 just reaches the limit and scales to 1, so the halves become 4 and
// 18.
it.each<[string, readonly number[], readonly number[]]>([
  ['no levels', [], common],
  ['a recording too quiet to see', [0, 0.07], common],
  ['levels that are no numbers', [NaN, Infinity, '1' as unknown as number], common],
  ['an even recording', [0.08, 0.08], Array(22).fill(18)],
  ['one loud moment', [0, 0.08], [...Array(11).fill(4), ...Array(11).fill(18)]],
  ['levels below nothing', [-1, 0.5], [...Array(11).fill(4), ...Array(11).fill(18)]],
])('draws %s', (_, peaks, bars) => {
  expect(barsFrom(peaks)).toEqual(bars);
});
