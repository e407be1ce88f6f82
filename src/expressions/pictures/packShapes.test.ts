/*
 * Pins down how words are split and sized for a speech bubble, and where the corners of a star
 * lie.
 */
import { expect, it } from 'vitest';
import { starPath, wordLines } from './packShapes';

// "Leaving my light on" has 19 characters, so the space at 10 is nearest the middle. Its longest
// line has 10, which gives 92 / (0.58 × 10) = 15.86.
it.each([
  ['Leaving my light on', ['Leaving my', 'light on'], 15.86],
  ['Good morning', ['Good', 'morning'], 18],
  ['Here for you', ['Here', 'for you'], 18],
  ['Home safe', ['Home safe'], 17.62],
  ['Call me?', ['Call me?'], 19.83],
  ['Elevenchars', ['Elevenchars'], 14.42],
])('writes "%s" on the lines where it fits best', (words, lines, size) => {
  expect(wordLines(words)).toEqual({ lines, size: expect.closeTo(size, 2) });
});

it('draws a star with its first point at the top', () => {
  // Outer corners have even indexes, the inner ones odd.
  const points = starPath(60, 62, 42).slice(1, -1).split('L');
  expect(points).toHaveLength(10);
  expect([points[0], points[4], points[6]]).toEqual(['60.00 20.00', '84.69 95.98', '35.31 95.98']);
});
