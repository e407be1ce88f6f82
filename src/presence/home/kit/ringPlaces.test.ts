/*
 * Checks how distances become radii, and how people are placed around the user without touching,
 * in a field 346 wide and by default 300 high.
 */
import { expect, it } from 'vitest';
import { fieldHeight, placeRing, radiusFor } from './ringPlaces';

const person = (n: number, km: number | null = n / 2) => ({
  id: `person ${n}`,
  km,
  label: `Person ${n}`,
  small: false,
});

it('widens the rings with the distance', () => {
  // Between two rings the radius grows evenly: 3 km is halfway from 1 to 5, so 58 + 37 / 2 = 76.5.
  // Unknown distances go to the outer ring.
  expect([0, 1, 3, 5, 7.5, 10, 400, null, Number.NaN].map(radiusFor)).toEqual([
    58, 58, 76.5, 95, 117.5, 140, 140, 140, 140,
  ]);
});

it('lets nobody stand on anybody else, and grows for those who find no place', () => {
  const crowd = Array.from({ length: 40 }, (_, n) => person(n));
  const places = placeRing(crowd, 346);
  const boxes = [...places, { id: 'me', x: 173, y: 150, w: 60, h: 66 }];
  const touching = boxes.filter((a) =>
    boxes.some((b) => a !== b && Math.abs(a.x - b.x) < (a.w + b.w) / 2 && Math.abs(a.y - b.y) < (a.h + b.h) / 2),
  );
  expect(touching).toEqual([]);
  // Places tried around the rings are held inside the 300, so a centre below that can only come
  // from the row underneath.
  expect(places.some(({ y }) => y > 300)).toBe(true);
  expect(fieldHeight(places)).toBe(Math.max(...places.map(({ y, h }) => y + h / 2)));
  expect(fieldHeight([])).toBe(300);
});

it('gives a person the same place whatever the order, on the ring of their distance', () => {
  const [near, far] = [person(1, 5), person(2, null)];
  const places = placeRing([far, near], 346);
  expect(places).toEqual(placeRing([near, far], 346));
  expect(places.map(({ id }) => id)).toEqual([near.id, far.id]);
  const [{ x, y, h, hexH } = { x: 0, y: 0, h: 0, hexH: 0 }] = places;
  // The box also holds the label, so its centre lies below the hexagon's by half of what the label
  // adds.
  expect(Math.hypot(x - 173, y - (h - hexH) / 2 - 150)).toBeCloseTo(95);
});
