/*
 * Checks the wording of file sizes and recording lengths, one table for each formatter.
 */
import { expect, it } from 'vitest';
import { formatBytes, formatDuration } from './sizes';

// 10189 bytes are 9.95 KB, still below ten, so rounding to one decimal gives 10.
it.each<[number, string]>([
  [-1, ''],
  [0, '0 B'],
  [1_023, '1023 B'],
  [1_536, '1.5 KB'],
  [10_189, '10 KB'],
  [1_048_576, '1 MB'],
  [5 * 2 ** 40, '5120 GB'],
])('%d bytes read "%s"', (size, words) => {
  expect(formatBytes(size)).toBe(words);
});

it.each<[number | null, string]>([
  [null, ''],
  [0, '0:00'],
  [59_999, '1:00'],
  [61_000, '1:01'],
  [3_661_000, '1:01:01'],
])('%s ms read "%s"', (ms, words) => {
  expect(formatDuration(ms)).toBe(words);
});
