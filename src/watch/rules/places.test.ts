/*
 * Checks where a saved session stands at a fixed moment, so no real clock is involved.
 */
import { expect, it } from 'vitest';
import { sessionAt } from './places';

const NOW = 100_000_000;
const session = { position: 100, paused: false, duration: null, updatedAt: NOW - 90_000 };

// 90 seconds have passed since position 100, hence 190; a length of 150 caps that, and unusable
// times give 100.
it.each<[string, Partial<Record<keyof typeof session, unknown>>, number]>([
  ['still plays', {}, 190],
  ['was paused', { paused: true }, 100],
  ['has come to its end', { duration: 150 }, 150],
  ['was left running for hours', { updatedAt: NOW - 21_600_001 }, 100],
  ['was saved by a clock that is ahead', { updatedAt: NOW + 10_000 }, 100],
  ['was saved at no time', { updatedAt: Number.NaN }, 100],
])('finds the place of a film that %s', (_, more, at) => {
  expect(sessionAt({ ...session, ...more } as typeof session, NOW)).toBe(at);
});
