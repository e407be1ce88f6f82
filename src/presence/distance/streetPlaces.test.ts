/*
 * Checks how people are laid out on a field of 340 by 380, and the distances and directions that
 * decide it.
 */
import { expect, it } from 'vitest';
import { encodeCell } from '../beacon/placeCells';
import { bandFraction, bandKm, cellBearing, idBearing, placeStreet } from './streetPlaces';

/**
 * 96 by 69 leaves 340 / 2 - 48 - 2 = 120 to move sideways and 380 / 2 - 34.5 - 2 = 153.5 up and
 * down.
 */
const box = (id: string, km: number | null, bearing: number | null = 0) => ({
  id,
  km,
  bearing,
  w: 96,
  h: 69,
  hexH: 38,
});

// At 3 km the share is 0.36 + (2 / 4) * 0.26 = 0.49, at 25 km it is 0.92. `a` and `b` are equally
// near, so the id decides, and no distance sorts as 99.
it('sets people in their direction and at their distance, the nearest first', () => {
  const spots = placeStreet([box('far', 25, 90), box('b', 3, 180), box('a', 3, 270), box('none', null)], 340, 380);
  expect(spots.map(({ id }) => id)).toEqual(['a', 'b', 'far', 'none']);
  const [west, south, east] = spots;
  expect(west).toMatchObject({ x: 170 - 120 * 0.49, top: 190 - 69 / 2 });
  expect(south).toMatchObject({ x: 170, y: 190 + 153.5 * 0.49 - 69 / 2 + 19 });
  expect(east?.x).toBe(170 + 120 * 0.92);
});

// All six ask for the same spot to the north, so they part by turning and by changing their band.
it('keeps people off one another and off what else stands there, as long as there is room', () => {
  const centre = { left: 140, top: 160, w: 60, h: 60 };
  const spots = placeStreet(
    Array.from({ length: 6 }, (_, i) => box(`${i}`, 0.5)),
    340,
    380,
    [centre],
  );
  const all = [centre, ...spots];
  // Each pair is compared once, and 4 is the gap that the placing keeps between boxes.
  const meet = all.flatMap((a, i) =>
    all
      .slice(i + 1)
      .filter(
        (b) =>
          a.left < b.left + b.w + 4 && b.left < a.left + a.w + 4 && a.top < b.top + b.h + 4 && b.top < a.top + a.h + 4,
      ),
  );
  expect(meet).toEqual([]);
  // Thirty boxes cover more than the whole field, so some must overlap; what still has to hold is
  // that none leaves it.
  const crowd = placeStreet(
    Array.from({ length: 30 }, (_, i) => box(`${i}`, 0.5)),
    340,
    380,
  );
  for (const { left, top, w, h } of crowd) {
    expect(Math.min(left, top, 340 - left - w, 380 - top - h)).toBeGreaterThanOrEqual(0);
  }
});

// The metres are first made as coarse as the words for them: 1490 becomes 1.5, which gives 0.36 +
// (0.5 / 4) * 0.26 = 0.3925.
it.each<[number | null, number | null, number]>([
  [null, null, 0.36],
  [249, 0.5, 0.36],
  [1490, 1.5, 0.3925],
  [5000, 5, 0.62],
  [20_000, 20, 0.86],
  [24_000, 25, 0.92],
])('%s metres are %s km on the field, at %s of its half', (metres, km, fraction) => {
  expect(bandKm(metres)).toBe(km);
  expect(bandFraction(km)).toBeCloseTo(fraction, 10);
});

// The way back is not exactly 180 degrees more, because north turns a little between the two
// longitudes. The same cell in capitals counts as the same, and text that is no cell has no
// direction.
it('knows the direction of another cell, and has one for people in the same', () => {
  const [lisbon, porto] = [encodeCell(38.71, -9.13), encodeCell(41.15, -8.61)];
  expect(cellBearing(lisbon, porto)).toBeCloseTo(9.1, 0);
  expect(cellBearing(porto, lisbon)).toBeCloseTo(189.4, 0);
  for (const other of [lisbon?.toUpperCase() ?? '', null, '', 'no!']) expect(cellBearing(lisbon, other)).toBeNull();
  expect([idBearing(''), idBearing('a')]).toEqual([61, 340]);
});
