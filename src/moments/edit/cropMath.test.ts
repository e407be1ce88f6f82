/*
 * Checks the geometry of cropping in two ways: long chains of random drags that must keep the
 * frame in the picture, and single cases with exact results. The random numbers are seeded, so a
 * failure comes back on the next run.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '@/seededRandom';
import {
  containBox,
  croppedView,
  type CropCorner,
  type LayoutRect,
  moveFrame,
  placeIn,
  resizeFrame,
  startFrame,
  toFractions,
} from './cropMath';

/**
 * Leeway for rounding in fractions, which adds up as each drag starts from the result of the one
 * before.
 */
const HAIR = 1e-9;
const CORNERS: readonly CropCorner[] = ['tl', 'tr', 'bl', 'br'];
const rect = (x: number, y: number, width: number, height: number): LayoutRect => ({ x, y, width, height });
const right = ({ x, width }: LayoutRect) => x + width;
const bottom = ({ y, height }: LayoutRect) => y + height;

it('keeps the frame in the picture, however it is dragged', () => {
  const random = seededRandom(3);
  const strays: object[] = [];
  const between = (from: number, to: number) => from + random() * (to - from);
  for (let picture = 0; picture < 100; picture++) {
    const bounds = containBox(between(100, 400), between(100, 800), between(1, 4_000), between(1, 4_000));
    const aspect = random() < 0.5 ? 'free' : 'square';
    let frame = startFrame(bounds, aspect);
    for (let touch = 0; touch < 20; touch++) {
      const [dx, dy] = [between(-500, 500), between(-500, 500)];
      // The index runs from 0 to 4 and there are four corners, so 4 gives undefined and moves the
      // whole frame instead.
      const corner = CORNERS[Math.floor(random() * 5)];
      frame = corner ? resizeFrame(frame, corner, dx, dy, bounds, aspect) : moveFrame(frame, dx, dy, bounds);

      const part = toFractions(frame, bounds);
      const isInside =
        Math.min(frame.x - bounds.x, frame.y - bounds.y, frame.width, frame.height) > -HAIR &&
        Math.min(right(bounds) - right(frame), bottom(bounds) - bottom(frame)) > -HAIR &&
        Math.max(part.x + part.width, part.y + part.height) < 1 + HAIR;
      const isShaped = aspect === 'free' || Math.abs(frame.width - frame.height) < HAIR;
      // Gathered rather than asserted here, so a failure lists each stray with the input that led
      // to it.
      if (!isInside || !isShaped) strays.push({ bounds, aspect, corner, frame });
    }
  }
  expect(strays).toEqual([]);
});

/**
 * Begins at y = 100, so a sum that leaves out the offset of the bounds gives a wrong result.
 */
const picture = rect(0, 100, 400, 200);

// In the second case only 20 is left below y = 280, so the least side drops from 48 to 20 for the
// width too. In the last, both sides want 400, but the height has room for 200 and the square
// takes that.
it.each<[string, LayoutRect, CropCorner, [number, number], 'free' | 'square', LayoutRect]>([
  ['never crosses the opposite corner', picture, 'br', [-900, -900], 'free', rect(0, 100, 48, 48)],
  ['is smaller where there is no room', rect(0, 280, 400, 20), 'br', [-900, -900], 'free', rect(0, 280, 20, 20)],
  ['grows to the left and up', rect(200, 200, 100, 100), 'tl', [-50, -20], 'free', rect(150, 180, 150, 120)],
  ['stays square by its longer side', rect(0, 100, 100, 100), 'br', [-60, 0], 'square', rect(0, 100, 100, 100)],
  ['grows square to the nearer edge', rect(0, 100, 100, 100), 'br', [300, 300], 'square', rect(0, 100, 200, 200)],
])('a dragged corner %s', (_, start, corner, [dx, dy], aspect, result) => {
  expect(resizeFrame(start, corner, dx, dy, picture, aspect)).toEqual(result);
});

it('answers the whole picture before anything is laid out, and the middle of no area', () => {
  expect(toFractions(rect(0, 0, 0, 0), rect(0, 0, 0, 0))).toEqual(rect(0, 0, 1, 1));
  expect(placeIn(7, 7, 0, 0)).toEqual({ x: 0.5, y: 0.5 });
  expect(placeIn(-7, 90, 100, 100)).toEqual({ x: 0, y: 0.9 });
});

it('shows a part of a picture with the rest of it around the window', () => {
  // The right half of the picture is 1,000 by 1,000 and fills the 300 window, so the whole is 600
  // wide and shifted left by 300. The -0 is meant: `toEqual` tells it from 0, and negating a crop
  // offset of 0 gives -0.
  expect(croppedView(300, 300, 2_000, 1_000, rect(0.5, 0, 0.5, 1))).toEqual({
    window: rect(0, 0, 300, 300),
    media: rect(-300, -0, 600, 300),
  });
});
