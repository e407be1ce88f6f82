import type { Point } from '@/rooms/ledger/motion';

const ALPHABET = '0123456789bcdefghjkmnpqrstuvwxyz';
const BITS = [16, 8, 4, 2, 1];

type Range = [low: number, high: number];
const middle = ([low, high]: Range): number => (low + high) / 2;

/** Longitude and latitude take turns at each bit, longitude first. */
const world = (): [Range, Range] => [
  [-180, 180],
  [-90, 90],
];

/** The geohash cell of about one kilometre around a point; null for what is no point. */
export function encodeCell(lat: number, lng: number): string | null {
  if (!(Math.abs(lat) <= 90 && Math.abs(lng) <= 180)) return null;
  let [current, other] = world();
  let [value, next] = [lng, lat];
  let cell = '';
  while (cell.length < 6) {
    let index = 0;
    for (const bit of BITS) {
      const half = middle(current);
      if (value >= half) index += bit;
      current[value >= half ? 0 : 1] = half;
      [current, other] = [other, current];
      [value, next] = [next, value];
    }
    cell += ALPHABET[index];
  }
  return cell;
}

/** The middle of a geohash cell; null for what is no cell. */
export function cellCentre(cell: string | null | undefined): Point | null {
  if (!cell) return null;
  const [lng, lat] = world();
  let [current, other] = [lng, lat];
  for (const letter of cell.toLowerCase()) {
    const index = ALPHABET.indexOf(letter);
    if (index < 0) return null;
    for (const bit of BITS) {
      current[index & bit ? 0 : 1] = middle(current);
      [current, other] = [other, current];
    }
  }
  return { lat: middle(lat), lng: middle(lng) };
}
