/*
 * Checks the limits on scale and movement, then the pinch and the double tap that build on them.
 * Points are offsets from the page's centre, so a page of 400 by 800 reaches 200 and 400 either
 * way.
 */
import { expect, it } from 'vitest';
import { clampPan, clampPoint, clampScale, doubleTapTo, fromCentre, pinchTo } from './zoomMaths';

const centre = { x: 0, y: 0 };

it.each([
  [0.5, 1],
  [3, 3],
  [5, 4],
])('enlarges by %s as by %s', (wanted, given) => {
  expect(clampScale(wanted)).toBe(given);
});

it.each([
  [50, 1, 0],
  [250, 2, 200],
  [-250, 2, -200],
  [150, 2, 150],
])('moves a page of 400 by %s at scale %s as by %s', (wanted, scale, given) => {
  // At scale 2 the page has grown to 800, which leaves (800 - 400) / 2 = 200 of room on either
  // side. At scale 1 there is none.
  expect(clampPan(wanted, 400, scale)).toBeCloseTo(given);
});

it('keeps what the fingers hold under them, until the page ends', () => {
  const [from, to, before] = [
    { x: 40, y: -60 },
    { x: 55, y: -20 },
    { x: 10, y: 5 },
  ];
  const moved = pinchTo(from, to, 1.5, before, 3);
  // Undoes the old move and scale to find the spot on the photo itself: (40 - 10) / 1.5 = 20
  // across. Three times that, plus the new move of -5, is the finger's 55.
  const held = { x: (from.x - before.x) / 1.5, y: (from.y - before.y) / 1.5 };
  expect({ x: moved.x + 3 * held.x, y: moved.y + 3 * held.y }).toEqual(to);
  expect(pinchTo(from, from, 2, before, 2)).toEqual(before);
  expect(clampPoint({ x: 900, y: -900 }, 400, 800, 2)).toEqual({ x: 200, y: -400 });
});

it('enlarges what was tapped twice, and takes even a little zoom back', () => {
  const tap = fromCentre(300, 400, 400, 800);
  expect(doubleTapTo(tap, 1, centre, 400, 800)).toEqual({ scale: 2.5, t: { x: -150, y: expect.closeTo(0) } });
  // A tap in the corner lies at 200, 400, and 200 - 2.5 * 200 = -300 is just as far as the page
  // may go.
  expect(doubleTapTo(fromCentre(400, 800, 400, 800), 1, centre, 400, 800).t).toEqual({ x: -300, y: -600 });
  expect(doubleTapTo(tap, 1.01, { x: 1, y: 1 }, 400, 800)).toEqual({ scale: 1, t: centre });
});
