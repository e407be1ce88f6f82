/*
 * Checks that points and geohash cells turn into each other, up to the corners of the world, and
 * that bad input gives null.
 */
import { expect, it } from 'vitest';
import { cellCentre, encodeCell } from './placeCells';

it.each<[lat: number, lng: number, cell: string | null]>([
  [57.64911, 10.40744, 'u4pruy'], // the published example
  [-33.8688, 151.2093, 'r3gx2f'],
  [90, 180, 'zzzzzz'],
  [-90, -180, '000000'],
  [91, 0, null],
  [Number.NaN, 0, null],
  [0, Infinity, null],
])('the place %s, %s lies in the cell %s', (lat, lng, cell) => {
  expect(encodeCell(lat, lng)).toBe(cell);
});

it('finds the middle of a cell, and of nothing else', () => {
  // Upper case is accepted here, while `encodeCell` answers in lower case.
  const centre = cellCentre('U4PRUY');
  expect(centre?.lat).toBeCloseTo(57.648, 3);
  expect(centre?.lng).toBeCloseTo(10.41, 2);
  expect(encodeCell(centre?.lat ?? 0, centre?.lng ?? 0)).toBe('u4pruy');
  // The geohash alphabet has no "a".
  expect([null, '', 'u4apru'].map(cellCentre)).toEqual([null, null, null]);
});
